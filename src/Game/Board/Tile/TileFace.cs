namespace Lexora.Gameplay;

/// <summary>
/// Draws the surface of a tile. When its look changes, the new look can spread from a point over the previous one.
/// </summary>
internal sealed partial class TileFace : Graphic
{
    private const float WaveReach = 12;

    private TileLook previousLook = TileLook.Normal;
    private TileLook look = TileLook.Normal;
    private SKPoint spreadStart;
    private float spread = 1;
    private float boarded;
    private float dropHighlight;
    private float refusal;
    private float pulse;

    /// <summary>How far the new look has spread over the previous one, from 0 to 1.</summary>
    public float Spread
    {
        get => spread;
        set => Set(ref spread, value);
    }

    /// <summary>Opacity of the look for tiles covered by planks.</summary>
    public float Boarded
    {
        get => boarded;
        set => Set(ref boarded, value);
    }

    /// <summary>Opacity of the highlight that marks a valid drop target.</summary>
    public float DropHighlight
    {
        get => dropHighlight;
        set => Set(ref dropHighlight, value);
    }

    /// <summary>Opacity of the icon that marks an invalid move.</summary>
    public float Refusal
    {
        get => refusal;
        set => Set(ref refusal, value);
    }

    /// <summary>Number of outline pulses played so far. The fraction is the progress of the current one.</summary>
    public float Pulse
    {
        get => pulse;
        set => Set(ref pulse, value);
    }

    /// <summary>Whether the tile is highlighted by a hint.</summary>
    public bool IsHinted => look.Badge.Length > 0;

    /// <summary>
    /// Sets a new look. It appears immediately, or spreads gradually if an animation of <see cref="Spread"/> follows.
    /// </summary>
    /// <param name="start">The point from which the look spreads, relative to the center.</param>
    public void SetLook(TileLook newLook, SKPoint start = default)
    {
        previousLook = look;
        look = newLook;
        spreadStart = start;
        if (previousLook != look)
        {
            if (IsAttached)
            {
                PlaceContents();
            }

            OnChanged();
        }
    }

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        DrawFaded(canvas, box, SlabAlpha, DrawTile);
        DrawChip(canvas, box);
    }

    protected override SKRect VisualBounds(SKRect box) =>
        SKRect.Union(Bodies.ShadowAt(Math.Max(0, ShadowLift)).Around(box), TileLook.Target.Body.Bounds(box));

    private void DrawTile(SKCanvas canvas, SKRect box)
    {
        DrawShadow(canvas, box);

        // Draw the pulse below the tile, so that it doesn't cover the symbol at the tile's corner.
        DrawPulse(canvas, box);
        if (spread < 1)
        {
            previousLook.Draw(canvas, box);
            var radius = spread * (spreadStart.Length + new SKPoint(box.Width, box.Height).Length / 2);
            using var circle = new SKRoundRect(
                SKRect.Inflate(SKRect.Create(spreadStart, default), radius, radius),
                radius
            );
            canvas.Save();
            canvas.ClipRoundRect(circle, antialias: true);
            look.Draw(canvas, box);
            canvas.Restore();
        }
        else
        {
            look.Draw(canvas, box);
        }

        DrawFaded(canvas, box, boarded, TileLook.Boarded.Draw);
        DrawGold(canvas, box);
        if (gold > 0 && boarded <= 0 && spread >= 1)
        {
            // Draw the symbols again, because the golden rim has crossed them.
            look.DrawSymbols(canvas, box);
        }

        DrawFaded(canvas, box, dropHighlight, (TileLook.Target with { Frame = look.Frame }).Draw);
        DrawFaded(canvas, box, refusal, (TileLook.Refused with { Frame = look.Frame }).Draw);
    }

    private void DrawPulse(SKCanvas canvas, SKRect box)
    {
        var part = pulse % 1;
        if (part > 0)
        {
            var ring = look.Body.Border;
            var wave = new Body
            {
                CornerRadius = TileLook.Corner(box),
                Border = ring with { Color = ring.Color.Fade(1 - part) },
            };
            wave.Draw(canvas, SKRect.Inflate(box, WaveReach * part, WaveReach * part));
        }
    }

    private static void DrawFaded(SKCanvas canvas, SKRect box, float opacity, Action<SKCanvas, SKRect> draw)
    {
        if (opacity >= 1)
        {
            draw(canvas, box);
        }
        else if (opacity > 0)
        {
            using var paint = new SKPaint { Color = SKColors.White.Fade(opacity) };
            canvas.SaveLayer(TileLook.Target.Body.Bounds(box), paint);
            draw(canvas, box);
            canvas.Restore();
        }
    }
}
