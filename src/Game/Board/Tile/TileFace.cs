namespace Lexora.Gameplay;

/// <summary>The porcelain of a tile. A new look spreads over the old one like glaze.</summary>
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

    /// <summary>How far the look has spread over the former one.</summary>
    public float Spread
    {
        get => spread;
        set => Set(ref spread, value);
    }

    /// <summary>How far the tile looks shut, since planks lie over its word.</summary>
    public float Boarded
    {
        get => boarded;
        set => Set(ref boarded, value);
    }

    /// <summary>How clearly the tile says that a carried one may be dropped on it.</summary>
    public float DropHighlight
    {
        get => dropHighlight;
        set => Set(ref dropHighlight, value);
    }

    /// <summary>How clearly it says that it stays where it is.</summary>
    public float Refusal
    {
        get => refusal;
        set => Set(ref refusal, value);
    }

    /// <summary>How many waves have run outwards from the ring, the last one included as far as it has come.</summary>
    public float Pulse
    {
        get => pulse;
        set => Set(ref pulse, value);
    }

    /// <summary>Changes the look. It shows at once, unless a clip lets it spread from a point of the face.</summary>
    public void SetLook(TileLook newLook, SKPoint start = default)
    {
        (previousLook, look, spreadStart) = (look, newLook, start);
        if (previousLook != look)
        {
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

        // It sets off below the tile, and never crosses the sign on its corner.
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
