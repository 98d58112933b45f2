namespace Lexora.Popups;

/// <summary>Good news without a card: a medal shines in the dark, and the whole screen is the button that leads on.</summary>
public abstract class MedalPopup : PopUp
{
    protected const float PictureSide = 1.2f * Radius;

    private const float Radius = 236;

    private static readonly TextStyle Title = TextStyles.Result with { Fill = Palette.Paper };

    protected override SKColor DimmerColor => Palette.Dim.WithAlpha(235);

    /// <summary>A press anywhere.</summary>
    public override void OnPointerClick(PointerEvent press) => CloseClicked();

    protected SceneObject WithMedal(string picture, string title, params SceneObject[] parts) =>
        WithMedal(
            new SceneObject("Picture") { Box.Square(PictureSide), new Picture(picture, Palette.SunText) },
            title,
            parts
        );

    /// <param name="sign">Lies on the medal.</param>
    protected SceneObject WithMedal(SceneObject sign, string title, params SceneObject[] parts) =>
        WithMedal(
            Emblem.Medal(Box.At((Stage.CanvasWidth / 2) - Radius, 390, 2 * Radius, 2 * Radius), 20, 360, sign),
            title,
            116,
            parts
        );

    /// <param name="titleTop">Where on the canvas the title begins.</param>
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
