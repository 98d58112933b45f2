namespace Lexora.ArtMaker;

/// <summary>
/// The sprites of a season's offer. The lobby button's sprites are layers of the same size. The popup's sprites are the
/// landscape, the gift, and objects of the season around the gift.
/// </summary>
internal static class OfferArt
{
    private const int ButtonSize = 140;

    public static IReadOnlyList<ArtPack.Drawing> Draw(Theme theme) =>
        [
            Layer("HO_Button_Shadow", brush => brush.Oval(70, 128, 44, 8, Palette.Ink.Fade(0.12f))),
            Layer("HO_Button_BG", brush => brush.Disc(70, 66, 58, theme.Shades.Light)),
            Layer("HO_Button_BG_Elem", brush => brush.Disc(70, 66, 44, SKColors.White.Fade(0.45f))),
            Layer("HO_Button_Bottom", brush =>
                brush.Path(
                    "M22 98C50 88 90 88 118 98C106 116 88 124 70 124C52 124 34 116 22 98Z",
                    theme.Shades.Medium.Fade(0.55f)
                )
            ),
            Layer("HO_Button_Key_Elem", Discount),
            Layer("HO_Button_GoldFrame", static brush => brush.Path("M70 6A60 60 0 1 1 69.9 6Z", Palette.Gold, 5)),
            Layer("HO_Button_OutFrame_Elm_01", static brush => Spark(brush, 122, 22)),
            Layer("HO_Button_OutFrame_Elm_02", brush => brush.At(112, 110, 0.45f, () => theme.Offer.First(brush))),
            EventArt.Sprite("HO_Popup_Image", 940, 560, brush => Scenery(brush, theme)),
            EventArt.Sprite("HO_Popup_Gold_Image", 320, 320, static brush => brush.Picture("gift", 160, 160, 300)),
            Thing("HO_Popup_Image_Elm_01", theme.Offer.First, 150, -8),
            Thing("HO_Popup_Image_Elm_02", theme.Offer.Second, 130),
            EventArt.Sprite("HO_Popup_Discount_Badge", 196, 196, static brush =>
            {
                brush.Disc(98, 98, 98, SKColors.White);
                brush.Disc(98, 98, 90, Palette.Berry);
            }),
            EventArt.Sprite("HO_Popup_OutFrame_Elm_01", 60, 60, static brush => Spark(brush, 30, 30)),
            EventArt.Sprite("HO_Popup_OutFrame_Elm_02", 60, 60, static brush => Spark(brush, 30, 30, 0.7f)),
            Thing("HO_Popup_OutFrame_Elm_03", theme.Offer.Second, 90),
        ];

    private static ArtPack.Drawing Layer(string name, Action<Brush> draw) =>
        EventArt.Sprite(name, ButtonSize, ButtonSize, draw);

    private static ArtPack.Drawing Thing(string name, Action<Brush> draw, int size, float turn = 0) =>
        EventArt.Sprite(name, size, size, brush =>
            brush.At(size / 2f, size / 2f, 0.0086f * size, () => draw(brush), turn)
        );

    /// <summary>
    /// Draws a percent sign on the offer's lobby button. A seasonal picture would make it look like the season event's
    /// button next to it.
    /// </summary>
    private static void Discount(Brush brush)
    {
        brush.Disc(70, 66, 46, SKColors.White);
        brush.Disc(70, 66, 40, Palette.Berry);
        brush.Path(
            "M84 46L56 86M64 53A8 8 0 1 1 48 53A8 8 0 1 1 64 53M92 79A8 8 0 1 1 76 79A8 8 0 1 1 92 79",
            SKColors.White,
            7
        );
    }

    private static void Spark(Brush brush, float x, float y, float size = 1) =>
        brush.At(x, y, size, () => brush.Path("M0-16L4-4L16 0L4 4L0 16L-4 4L-16 0L-4-4Z", Palette.Sun));

    private static void Scenery(Brush brush, Theme theme)
    {
        const float Bottom = 560;
        EventArt.DrawSky(brush, theme.Colors, 420, Bottom);
        foreach (var radius in new[] { 330, 230 })
        {
            brush.Disc(470, 250, radius, SKColors.White.Fade(0.12f));
        }

        brush.At(-70, 130, 1, () => theme.Far(brush));
        foreach (var (place, ridge) in new[] { (380, 0), (420, 1), (458, 2), (500, 4) })
        {
            EventArt.DrawRidge(brush, place, theme.Colors.ridges[ridge], Bottom);
        }
    }
}
