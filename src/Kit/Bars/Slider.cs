namespace Lexora.Kit;

/// <summary>A bar that is filled from one end.</summary>
public sealed class Slider : Graphic
{
    public enum End
    {
        Left,
        Right,
        Bottom,
        Top,

        /// <summary>The left end, or the right end in right-to-left languages.</summary>
        Reading,
    }

    /// <summary>Width of the line around the filled part, as a fraction of the bar's thickness.</summary>
    private const float EdgeWidth = 0.11f;

    private float part;
    private Fill fill = Palette.Moves;
    private Fill track = Mode.Normal.BarTrack;

    /// <summary>The end at which the filled part starts.</summary>
    public End From
    {
        get =>
            field != End.Reading ? field
            : Locally.IsRightToLeft ? End.Right
            : End.Left;
        init;
    }

    /// <summary>The filled part, 0 to 1.</summary>
    public float Value
    {
        get => part;
        set => Set(ref part, value);
    }

    public Fill Fill
    {
        get => fill;
        set => Set(ref fill, value);
    }

    public Fill Track
    {
        get => track;
        set => Set(ref track, value);
    }

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        Bodies.Flat(track).Draw(canvas, box);
        if (part <= 0)
        {
            return;
        }

        // Clip the filled part to the bar's rounded shape, because a short fill is a circle that extends beyond the end
        // of the bar.
        using var round = new SKRoundRect(box, Math.Min(box.Width, box.Height) / 2);
        canvas.Save();
        canvas.ClipRoundRect(round, antialias: true);
        (Bodies.Flat(fill) with { InnerBorder = GetEdge(box) }).Draw(canvas, GetFillRect(box, Math.Min(part, 1)));
        canvas.Restore();
    }

    /// <summary>Returns a dark line around the filled part, if it has too little contrast with the track.</summary>
    private Edge GetEdge(SKRect box) =>
        fill.From.ContrastWith(track.From) < 3
            ? new(EdgeWidth * Math.Min(box.Width, box.Height), fill.From.Mix(SKColors.Black, 0.36f))
            : default;

    private SKRect GetFillRect(SKRect box, float filled)
    {
        var across = Along(filled * box.Width, box.Height);
        var down = Along(filled * box.Height, box.Width);
        return From switch
        {
            End.Left => box with
            {
                Left = Math.Min(box.Left, box.Left + across - box.Height),
                Right = box.Left + across,
            },
            End.Right => box with
            {
                Left = box.Right - across,
                Right = Math.Max(box.Right, box.Right - across + box.Height),
            },
            End.Bottom => box with
            {
                Top = box.Bottom - down,
                Bottom = Math.Max(box.Bottom, box.Bottom - down + box.Width),
            },
            _ => box with { Top = Math.Min(box.Top, box.Top + down - box.Width), Bottom = box.Top + down },
        };

        // Draw a very short fill up to four times as long, until it is a full circle. A narrow sliver would look like a
        // rendering error.
        static float Along(float length, float dot) => Math.Max(length, Math.Min(4 * length, dot));
    }
}
