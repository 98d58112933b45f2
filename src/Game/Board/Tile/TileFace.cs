namespace Lexora.Gameplay;

/// <summary>The porcelain of a tile. A new look spreads over the old one like glaze.</summary>
internal sealed partial class TileFace : Graphic
{
    private const float WaveReach = 12;

    private TileLook former = TileLook.Porcelain;
    private TileLook look = TileLook.Porcelain;
    private SKPoint spreadStart;
    private float spread = 1;
    private float boarded;
    private float answer;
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
    public float Answer
    {
        get => answer;
        set => Set(ref answer, value);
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
    public void Wear(TileLook newLook, SKPoint start = default)
    {
        (former, look, spreadStart) = (look, newLook, start);
        if (former != look)
        {
            Changed();
        }
    }

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        DrawFaded(canvas, box, SlabAlpha, DrawTile);
        DrawChip(canvas, box);
    }

    protected override SKRect Ink(SKRect box) =>
        SKRect.Union(Bodies.ShadowAt(Math.Max(0, lift)).Around(box), TileLook.Target.Body.Bounds(box));

    private void DrawTile(SKCanvas canvas, SKRect box)
    {
        DrawShadow(canvas, box);

        // It sets off below the tile, and never crosses the sign on its corner.
        DrawPulse(canvas, box);
        if (spread < 1)
        {
            former.Draw(canvas, box);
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
        DrawFaded(canvas, box, answer, (TileLook.Target with { Frame = look.Frame }).Draw);
        DrawFaded(canvas, box, refusal, (TileLook.Refused with { Frame = look.Frame }).Draw);
    }

    private void DrawPulse(SKCanvas canvas, SKRect box)
    {
        var part = pulse % 1;
        if (part > 0)
        {
            var ring = look.Body.Ring;
            var wave = new Body
            {
                Corner = TileLook.Corner(box),
                Ring = ring with { Colour = ring.Colour.Fade(1 - part) },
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
