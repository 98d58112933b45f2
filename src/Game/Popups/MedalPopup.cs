namespace Lexora.Popups;

/// <summary>
/// Base class of popups for good news: a large medal on a dark background instead of a card. A click anywhere closes
/// the popup.
/// </summary>
public abstract class MedalPopup : PopUp
{
    protected const float PictureSide = 1.2f * Radius;

    private const float Radius = 236;

    private static readonly TextStyle Title = TextStyles.Result with { Fill = Palette.Paper };

    /// <summary>Color of the dimmer behind good news. Darker than behind other popups.</summary>
    internal static readonly SKColor Darkness = Palette.Dim.WithAlpha(235);

    protected override SKColor DimmerColor => Darkness;

    /// <summary>Closes the popup after a click anywhere.</summary>
    public override void OnPointerClick(PointerEvent press) => CloseClicked();

    protected SceneObject WithMedal(string picture, string title, params SceneObject[] parts) =>
        WithMedal(
            new SceneObject("Picture") { Box.Square(PictureSide), new Picture(picture, Palette.SunText) },
            title,
            parts
        );

    /// <param name="sign">The picture on the medal.</param>
    protected SceneObject WithMedal(SceneObject sign, string title, params SceneObject[] parts) =>
        WithMedal(
            Emblem.Medal(Box.At((Stage.CanvasWidth / 2) - Radius, 390, 2 * Radius, 2 * Radius), 20, 360, sign),
            title,
            116,
            parts
        );

    /// <param name="titleTop">Top of the title on the canvas.</param>
    protected SceneObject WithMedal(SceneObject medal, string title, float titleTop, params SceneObject[] parts)
    {
        var canvas = new SceneObject("Canvas")
        {
            Box.Canvas(),
            Caption.Build(Box.At(60, titleTop, 960, 120), title, Title),
            medal,
            TapToContinueLabel.Build(1600),
        };
        Array.ForEach(parts, canvas.Add);
        return BuildTree(canvas);
    }
}
