namespace Lexora.Kit;

/// <summary>A bar that is filled from the left.</summary>
public sealed class Slider : Graphic
{
    private float part;
    private Fill fill = Palette.Moves;
    private Fill track = Mode.Normal.BarTrack;

    /// <summary>How much of the bar is filled, 0 to 1.</summary>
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
        var end = box.Left + Math.Clamp(part, 0, 1) * box.Width;
        if (end <= box.Left)
        {
            return;
        }

        // A filling shorter than its round ends comes out of the end of the track.
        using var round = new SKRoundRect(box, box.Height / 2);
        canvas.Save();
        canvas.ClipRoundRect(round, antialias: true);
        Bodies.Flat(fill).Draw(canvas, box with { Left = Math.Min(box.Left, end - box.Height), Right = end });
        canvas.Restore();
    }
}
