namespace Lexora.Kit;

/// <summary>
/// A static landscape for the background of screens and popups: a sky and several ridges. A ridge is a layer of hills
/// that covers the lower part of the layers behind it. The landscape adapts to any window and is rendered to an opaque
/// bitmap when its size or colors change, because such a bitmap is the cheapest background to draw.
/// </summary>
public sealed class Landscape(Mode mode, Horizon horizon) : Graphic
{
    private const int Stars = 45;
    private const float TallestTree = 130;

    /// <summary>Scale of the sun and the arch in wide windows.</summary>
    private const float WideArchScale = 1.5f;

    /// <summary>Height of the bright line along the crest of each ridge.</summary>
    private const float EdgeWidth = 6;
    private static readonly float[] Depths = [0, 0.283f, 0.549f, 0.797f, 1];
    private static readonly SKColor Sunlight = 0xFFFFEFC2;
    private static readonly SKColor Night = 0xFF0E2129;

    /// <summary>Radius and opacity of the sun and the rings of light around it.</summary>
    private static readonly (float Radius, float Opacity)[] SunRings =
    [
        (330, 0.17f),
        (230, 0.17f),
        (150, 0.19f),
        (96, 1),
    ];

    /// <summary>Further rings around a sun with an arch. They fill the sky of wide windows.</summary>
    private static readonly (float Radius, float Opacity)[] WideRings = [(1160, 0.07f), (820, 0.08f), (540, 0.1f)];

    /// <summary>Colors of the arch's tiles, from left to right. Both ends are mostly hidden by the ridge.</summary>
    private static readonly ColorShades[] ArchColors =
    [
        ShadePalette.Clay,
        ShadePalette.Coral,
        ShadePalette.Apricot,
        ShadePalette.Honey,
        ShadePalette.Fern,
        ShadePalette.Lagoon,
        ShadePalette.Sky,
        ShadePalette.Iris,
        ShadePalette.Orchid,
        ShadePalette.Rose,
        ShadePalette.Clay,
    ];

    private SKImage? picture;

    /// <summary>Colors of the sky and the ridges.</summary>
    public Mode Mode
    {
        get => mode;
        set
        {
            if (mode != value)
            {
                mode = value;
                ReleasePicture();
                OnChanged();
            }
        }
    }

    /// <summary>
    /// Factor by which the land is stretched vertically, because the window can be taller than the canvas.
    /// </summary>
    private float stretch = 1;

    /// <summary>The lowest point of the nearest ridge's crest.</summary>
    internal float NearestValley => Height(Nearest) + Amplitude(Nearest) + EdgeWidth;

    /// <summary>The highest point that the nearest ridge and its trees can reach.</summary>
    internal float NearestPeak => Height(Nearest) - Amplitude(Nearest) - TallestTree;

    private int Nearest => mode.Ridges.Length - 1;

    /// <summary>Adapts the ridges to a window, given in canvas units.</summary>
    internal void FitTo(SKRect window) =>
        stretch = Math.Max(1, (window.Bottom - horizon.Height) / (Stage.CanvasHeight - horizon.Height));

    /// <summary>Paints only the nearest ridge, which covers the screen during transitions.</summary>
    internal void PaintNearestRidge(SKCanvas canvas, Mode destination)
    {
        using var paint = new SKPaint { IsAntialias = true };
        if (destination.HasGroves)
        {
            PaintRidge(canvas, canvas.LocalClipBounds, paint, Nearest, destination.Cover);
        }
        else
        {
            PaintRidge(
                canvas,
                canvas.LocalClipBounds,
                paint,
                Nearest,
                GetCrestColor(destination),
                GetSlopeColor(destination)
            );
        }
    }

    /// <summary>
    /// Paints the hills of a season event from `top` down to the bottom of the window, with pale flakes if the event
    /// has dark colors. Does nothing for other landscapes.
    /// </summary>
    internal void PaintDrifts(SKCanvas canvas, float top)
    {
        const int Flakes = 150;
        if (mode.HasGroves)
        {
            return;
        }

        using var paint = new SKPaint { IsAntialias = true };
        var window = canvas.LocalClipBounds;
        var position = top;
        for (var drift = 1; position < window.Bottom; drift++)
        {
            // Increase the distance between the hills toward the bottom, so that the lower hills look closer.
            position += 110 + 90 * drift;
            var ridge = Nearest - 1 - drift % (Nearest - 1);
            canvas.Save();
            canvas.Translate(0, position - Height(ridge));
            PaintRidge(canvas, canvas.LocalClipBounds, paint, ridge, GetCrestColor(mode), GetSlopeColor(mode));
            canvas.Restore();
        }

        for (var flake = 0; mode.IsDark && flake < Flakes; flake++)
        {
            paint.Color = Palette.Moonlight.Fade(0.2f + 0.6f * StableRandom(flake, 5));
            canvas.DrawCircle(
                window.Left + window.Width * StableRandom(flake, 6),
                top + Stage.CanvasHeight * StableRandom(flake, 7),
                2 + 10 * StableRandom(flake, 8) * StableRandom(flake, 9),
                paint
            );
        }
    }

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        // Ignore rounding errors of the matrix. They would make the picture a pixel too large, or shift it by a pixel.
        const float Tolerance = 0.01f;
        var area = canvas.TotalMatrix.MapRect(box);
        var width = (int)MathF.Ceiling(area.Width - Tolerance);
        var height = (int)MathF.Ceiling(area.Height - Tolerance);
        if (picture?.Width != width || picture.Height != height)
        {
            picture?.Dispose();
            using var surface = SKSurface.Create(
                new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Opaque)
            );
            surface.Canvas.Scale(width / box.Width);
            surface.Canvas.Translate((box.Width - Stage.CanvasWidth) / 2, (box.Height - Stage.CanvasHeight) / 2);
            Paint(surface.Canvas);
            picture = surface.Snapshot();
        }
        canvas.Save();
        canvas.ResetMatrix();
        canvas.DrawImage(
            picture,
            MathF.Floor(area.Left + Tolerance),
            MathF.Floor(area.Top + Tolerance),
            new SKSamplingOptions()
        );
        canvas.Restore();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        ReleasePicture();
    }

    /// <summary>Color of the crest of a hill that rises during the transition to a season event.</summary>
    private static SKColor GetCrestColor(Mode mode) => mode.Cover.Mix(mode.Ridges[1], 0.4f);

    private static SKColor GetSlopeColor(Mode mode) => mode.Cover.Mix(mode.Tray, 0.5f);

    private void ReleasePicture()
    {
        picture?.Dispose();
        picture = null;
    }

    /// <summary>Paints the whole landscape, in canvas units.</summary>
    private void Paint(SKCanvas canvas)
    {
        var window = canvas.LocalClipBounds;
        FitTo(window);
        using var paint = new SKPaint { IsAntialias = true };
        var zenith = Math.Min(0, window.Top);
        var middle = zenith + 0.55f * (horizon.Height + 150 - zenith);
        PaintSky(mode.Sky[0], mode.Sky[1], zenith, middle);
        PaintSky(mode.Sky[1], mode.Sky[2], middle, horizon.Height + 150);

        if (horizon.Sun is { } sun)
        {
            canvas.Save();
            canvas.Translate(Stage.CanvasWidth / 2, sun);
            canvas.Scale(horizon.HasArch && window.Width >= Horizon.MinWideWidth ? WideArchScale : 1);
            foreach (var (radius, opacity) in horizon.HasArch ? [.. WideRings, .. SunRings] : SunRings)
            {
                paint.Color = Sunlight.Fade(opacity);
                canvas.DrawCircle(0, 0, radius, paint);
            }

            if (horizon.HasArch)
            {
                PaintArch(canvas);
            }

            canvas.Restore();
        }
        for (var star = 0; mode.IsDark && star < Stars; star++)
        {
            paint.Color = Palette.Moonlight.Fade(0.25f + 0.7f * StableRandom(star, 1));
            var x = window.Left + window.Width * StableRandom(star, 2);
            var y = window.Top + (horizon.Height - window.Top) * StableRandom(star, 3);
            canvas.DrawCircle(x, y, 1 + 2 * StableRandom(star, 4), paint);
        }
        for (var ridge = 0; ridge < mode.Ridges.Length; ridge++)
        {
            PaintRidge(canvas, window, paint, ridge, mode.Ridges[ridge]);
        }

        void PaintSky(SKColor from, SKColor to, float top, float bottom)
        {
            var stretch = new SKRect(window.Left, top, window.Right, bottom);
            new Fill(from, to).Apply(paint, stretch);
            canvas.DrawRect(stretch with { Bottom = window.Bottom }, paint);
            paint.Shader = null;
        }
    }

    /// <summary>Paints an arch of tiles around the sun, slightly hazy because it is far away.</summary>
    private void PaintArch(SKCanvas canvas)
    {
        const float Turn = 20;
        const float Haze = 0.15f;
        var top = SKRect.Create(-29, -205, 58, 67);
        canvas.RotateDegrees(-Turn * (ArchColors.Length - 1) / 2);
        foreach (var color in ArchColors)
        {
            var style = SurfaceStyle.Colored(new(color.Medium.Mix(mode.Sky[^1], Haze))) with { Rim = 0.3f };
            (Bodies.Slab(style, 14, 7) with { Shadow = default }).Draw(canvas, top);
            canvas.RotateDegrees(Turn);
        }
    }

    /// <param name="depth">
    /// Color of the lower part of the ridge. By default it is derived from the ridge's color.
    /// </param>
    private void PaintRidge(
        SKCanvas canvas,
        SKRect window,
        SKPaint paint,
        int ridge,
        SKColor color,
        SKColor? depth = null
    )
    {
        const float Step = 4;
        const float Seam = 8;
        if (ridge >= 2 && mode.HasGroves)
        {
            PaintGroves(canvas, window, paint, ridge, color);
        }

        // Draw the land below `foot` in a single color, because that is cheaper than a gradient. Let both overlap, so
        // that no gap is visible.
        var foot = Height(ridge) + 300;
        var crest = new float[(int)MathF.Ceiling(window.Width / Step) + 1];
        for (var i = 0; i < crest.Length; i++)
        {
            crest[i] = Crest(ridge, window.Left + i * Step);
        }

        var haze = depth
            ?? (
                ridge == Nearest
                    ? color.Mix(Night, mode.SunsetShade)
                    : color.Mix(mode.Sky[^1], mode.IsDark ? 0.08f : 0.24f)
            );
        var top = Height(ridge) - Amplitude(ridge);
        new Fill(color, haze).Apply(paint, new(window.Left, top, window.Right, foot));
        using var land = new SKPathBuilder();
        land.MoveTo(window.Left, foot);
        AddCrest(land);
        land.LineTo(window.Left + (crest.Length - 1) * Step, foot);
        using var landArea = land.Detach();
        canvas.DrawPath(landArea, paint);

        paint.Shader = null;
        paint.Color = color.Mix(SKColors.White, mode.IsDark ? 0.12f : 0.18f);
        using var edge = new SKPathBuilder();
        edge.MoveTo(window.Left, crest[0] + EdgeWidth);
        AddCrest(edge);
        for (var i = crest.Length - 1; i > 0; i--)
        {
            edge.LineTo(window.Left + i * Step, crest[i] + EdgeWidth);
        }

        using var edgeArea = edge.Detach();
        canvas.DrawPath(edgeArea, paint);

        paint.Color = haze;
        canvas.DrawRect(new(window.Left, foot - Seam, window.Right, Math.Max(foot, window.Bottom)), paint);

        void AddCrest(SKPathBuilder path)
        {
            for (var i = 0; i < crest.Length; i++)
            {
                path.LineTo(window.Left + i * Step, crest[i]);
            }
        }
    }

    /// <summary>Paints small groups of oval trees.</summary>
    private void PaintGroves(SKCanvas canvas, SKRect window, SKPaint paint, int ridge, SKColor color)
    {
        const float Stretch = 380;
        var width = 10 + 7.5f * ridge;
        SKColor[] shades = [color.Mix(mode.Ridges[ridge - 1], 0.75f), color, color.Mix(Night, 0.2f)];
        using var light = SKShader.CreateRadialGradient(
            new(-0.15f, -0.25f),
            0.75f,
            shades,
            [0, 0.55f, 1],
            SKShaderTileMode.Clamp
        );
        paint.Shader = light;
        for (var position = (int)MathF.Floor(window.Left / Stretch) - 2; position * Stretch < window.Right; position++)
        {
            var key = position * 5 + ridge;
            var trees = 2 + (int)(3 * StableRandom(key, 5));
            for (var tree = 0; tree < trees; tree++)
            {
                var x = (position + 0.35f * ridge + 0.3f * StableRandom(key, 6)) * Stretch + 1.08f * width * tree;
                var height = width * (1.1f + 1.5f * StableRandom(key, 7 + tree));
                canvas.Save();
                canvas.Translate(x, Crest(ridge, x) + 6 - height / 2);
                canvas.Scale(width, height);
                canvas.DrawCircle(0, 0, 0.5f, paint);
                canvas.Restore();
            }
        }

        paint.Shader = null;
    }

    private float Height(int ridge) => horizon.Height + stretch * horizon.Depth * Depths[ridge];

    private float Amplitude(int ridge) => mode.Swell * (34 + 13 * ridge);

    private float Crest(int ridge, float x)
    {
        var along = MathF.Tau * x / Stage.CanvasWidth;
        var shift = 1.7f * mode.Seed + 2.3f * ridge;
        return Height(ridge)
            + Amplitude(ridge)
                * (
                    0.55f * MathF.Sin(0.8f * along + shift)
                    + 0.30f * MathF.Sin(1.7f * along + 1.9f * shift)
                    + 0.15f * MathF.Sin(3.1f * along + 0.7f * shift)
                );
    }

    /// <summary>Returns a number from 0 to 1 that is always the same for the same arguments.</summary>
    private float StableRandom(int item, int property)
    {
        var number = (uint)(item * 73856093 ^ property * 19349663 ^ mode.Seed * 83492791);
        number = (number ^ (number >> 15)) * 0x2C1B3C6D;
        number = (number ^ (number >> 12)) * 0x297A2D39;
        return (number ^ (number >> 15)) / (float)uint.MaxValue;
    }
}
