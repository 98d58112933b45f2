namespace Lexora.Popups;

/// <summary>
/// Base class of popups for good news: a large medal on a dark background instead of a card. A click anywhere closes
/// the popup.
/// </summary>
public abstract class MedalPopup : PopUp
{
    private static readonly TextStyle Title = TextStyles.Result with { Fill = Palette.Paper };

    /// <summary>Color of the dimmer behind good news. Darker than behind other popups.</summary>
    internal static readonly SKColor Darkness = Palette.Dim.WithAlpha(235);

    protected override SKColor DimmerColor => Darkness;

    /// <summary>Closes the popup after a click anywhere.</summary>
    public override void OnPointerClick(PointerEvent press) => CloseClicked();

    /// <summary>
    /// Builds a large picture with a title, for popups without a card. The parts are placed on the canvas.
    /// </summary>
    /// <param name="titleTop">Top of the title on the canvas.</param>
    internal static SceneObject BuildStage(
        SceneObject medal,
        string title,
        float titleTop,
        params IEnumerable<SceneObject> parts
    )
    {
        var canvas = new SceneObject("Canvas")
        {
            Box.Canvas(),
            Caption.Build(Box.At(60, titleTop, 960, 120), title, Title),
            medal,
        };
        foreach (var part in parts)
        {
            canvas.Add(part);
        }

        return canvas;
    }

    /// <inheritdoc cref="BuildStage"/>
    protected SceneObject WithMedal(SceneObject medal, string title, float titleTop, params SceneObject[] parts) =>
        BuildTree(BuildStage(medal, title, titleTop, [TapToContinueLabel.Build(1600), .. parts]));
}
