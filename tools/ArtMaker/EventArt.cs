namespace Lexora.ArtMaker;

/// <summary>
/// The sprites of a season event, drawn at the size in which the game shows them, without text and shadows.
/// </summary>
internal static class EventArt
{
    /// <summary>Width of the small landscapes on cards.</summary>
    private const float SmallWidth = 940;

    public static IReadOnlyList<ArtPack.Drawing> Draw(Theme theme) =>
        [
            Sprite("SE_Near", 1080, 560, theme.Near),
            Sprite("SE_Far", 1080, 300, theme.Far),
            Sprite("SE_Near_Side", 1080, 560, theme.NearSide),
            Sprite("SE_Far_Side", 1080, 300, theme.FarSide),
            Sprite("SE_Header", 940, 420, brush => Header(brush, theme)),
            Sprite("SE_Badge", 104, 104, brush => brush.At(52, 52, 1, () => theme.Sign(brush))),
            Sprite("SE_Medal", 512, 530, brush => Medal(brush, theme, 256, 256, 256)),
            Sprite("SE_Card", 1016, 264, brush =>
                Bodies.Card(theme.Colors.ToMode(), 44).WithoutShadow().Draw(brush.Canvas, new(0, 0, 1016, 264))
            ),
            Sprite("SE_Tile_Done", 140, 140, brush => Tile(brush, SurfaceStyle.Colored(theme.Shades))),
            Sprite("SE_Tile_Locked", 140, 140, brush => Tile(brush, SurfaceStyle.Of(theme.Colors.ToMode()))),
            Sprite("SE_Tile_Next", 206, 206, static brush =>
            {
                brush.Bar(0, 0, 206, 206, 0xFFFFF6E2, 62);
                Bodies.Slab(SurfaceStyle.Sun, 52, 12).WithoutShadow().Draw(brush.Canvas, new(11, 11, 195, 195));
            }),
            Sprite("SE_Gift_Small", 88, 88, brush => Gift(brush, theme, 88)),
            Sprite("SE_Gift_Large", 168, 168, brush => Gift(brush, theme, 168)),
            Sprite("SE_Gift_Marker", 66, 66, static brush => brush.Picture("gift", 33, 33, 58)),
            Sprite("SE_Deco_Ongoing", 1080, 600, theme.Drift),
            Sprite("SE_Deco_Complete", 1080, 600, brush =>
            {
                Halo(brush, 540, 300, Palette.Sun.Fade(0.2f));
                theme.Drift(brush);
                Rays(brush, 540, 300, 178);
            }),
            Sprite("SE_Unlock_Image", 724, 724, brush => Postcard(brush, theme)),
            Sprite("SE_Failed_Image", 264, 273, static brush =>
            {
                brush.Disc(132, 141, 132, Palette.ClaySide);
                brush.Disc(132, 132, 132, Palette.Paper);
                brush.Disc(132, 132, 110, Palette.Panel);
                brush.Picture("clock", 132, 132, 150, 0xFFC9553A);
            }),
        ];

    public static ArtPack.Drawing Sprite(string name, int width, int height, Action<Brush> draw) =>
        new(name, width, height, canvas => draw(new(canvas)));

    /// <summary>Draws a medal: a colored rim around a pale disc with the event's sign.</summary>
    public static void Medal(Brush brush, Theme theme, float x, float y, float radius)
    {
        brush.Disc(x, y + radius * 0.07f, radius, theme.Shades.Dark);
        brush.Disc(x, y, radius, theme.Shades.Medium);
        brush.Disc(x, y, 0.84f * radius, theme.Shades.Light.Mix(SKColors.White, 0.45f));
        brush.At(x, y, radius / 87, () => theme.Sign(brush));
    }

    private static Body WithoutShadow(this Body body) => body with { Shadow = default, Glow = default };

    private static void Tile(Brush brush, SurfaceStyle style) =>
        Bodies.Slab(style, 44, 11).WithoutShadow().Draw(brush.Canvas, new(0, 0, 140, 140));

    private static void Gift(Brush brush, Theme theme, float size)
    {
        var isDark = theme.Colors.card != Palette.Paper;
        brush.Disc(
            size / 2,
            size / 2,
            size / 2,
            isDark ? theme.Colors.card.Mix(SKColors.White, 0.16f) : Palette.Butter
        );
        brush.Picture("gift", size / 2, size / 2, 0.76f * size);
    }

    private static void Halo(Brush brush, float x, float y, SKColor light)
    {
        foreach (var radius in new[] { 296, 230 })
        {
            brush.Disc(x, y, radius, light);
        }
    }

    private static void Rays(Brush brush, float x, float y, float radius)
    {
        for (var ray = 0; ray < 20; ray++)
        {
            var from = -radius * 1.15f - 16;
            var to = -radius * 1.15f - (ray % 2 == 0 ? 62 : 40);
            brush.At(
                x,
                y,
                1,
                () => brush.Path(FormattableString.Invariant($"M0 {from}L0 {to}"), Palette.Sun, 14),
                18 * ray
            );
        }
    }

    /// <summary>
    /// Draws a picture of the event's landscape with its sign in the sky, for the announcement. It has no medal and no
    /// rays, because the player hasn't achieved anything yet.
    /// </summary>
    private static void Postcard(Brush brush, Theme theme)
    {
        const float Corner = 72;
        const float Frame = 14;
        const float Horizon = 330;
        var card = SKRect.Create(0, 92, 724, 540);
        var picture = SKRect.Inflate(card, -Frame, -Frame);
        brush.Bar(card.Left, card.Top, card.Width, card.Height, Palette.Paper, Corner);
        brush.Canvas.Save();
        using var window = new SKRoundRect(picture, Corner - Frame);
        brush.Canvas.ClipRoundRect(window, antialias: true);
        brush.At(picture.Left, picture.Top, picture.Width / SmallWidth, () =>
        {
            const float Scale = SmallWidth / 1080;
            DrawSky(brush, theme.Colors, Horizon, bottom: 700);
            brush.At(0, 0, Scale, () => theme.Drift(brush));
            brush.Disc(470, 172, 146, SKColors.White.Fade(0.13f));
            brush.Disc(470, 172, 112, theme.Shades.Light.Mix(SKColors.White, 0.45f));
            brush.At(470, 172, 1.5f, () => theme.Sign(brush));
            brush.At(0, Horizon - 232, Scale, () => theme.Far(brush));
            foreach (var (ridge, color) in theme.Colors.ridges.Index())
            {
                DrawRidge(brush, Horizon + (76 * ridge), color, bottom: 700);
            }

            brush.At(0, 220, Scale, () => theme.Near(brush));
        });
        brush.Canvas.Restore();
    }

    /// <summary>Draws a small version of the event's landscape with its medal in front.</summary>
    private static void Header(Brush brush, Theme theme)
    {
        const float Bottom = 420;
        DrawSky(brush, theme.Colors, 330, Bottom);
        Halo(brush, 470, 196, SKColors.White.Fade(0.13f));
        brush.At(-70, 96, 1, () => theme.Far(brush));
        foreach (var (place, ridge) in new[] { (300, 1), (336, 2), (374, 4) })
        {
            DrawRidge(brush, place, theme.Colors.ridges[ridge], Bottom);
        }

        Medal(brush, theme, 470, 196, 130);
    }

    /// <param name="horizon">Position at which the sky reaches its last color.</param>
    public static void DrawSky(Brush brush, ArtColors colors, float horizon, float bottom)
    {
        using var paint = new SKPaint();
        new Fill(colors.sky[0], colors.sky[2]).Apply(paint, new(0, 0, SmallWidth, horizon));
        brush.Canvas.DrawRect(0, 0, SmallWidth, bottom, paint);
    }

    public static void DrawRidge(Brush brush, float place, SKColor color, float bottom) =>
        brush.Path(
            FormattableString.Invariant(
                $"M0 {place + 14}C180 {place - 24} 320 {place + 30} 480 {place + 6}C640 {place - 20} 800 {place + 26} 940 {place - 4}L940 {bottom}L0 {bottom}Z"
            ),
            color
        );
}
