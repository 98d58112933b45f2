namespace Lexora.FTUE;

/// <summary>
/// Base class of full-screen popups that introduce the game or a new kind of level with a landscape and a short text.
/// </summary>
public abstract class SceneryPopup : PopUp
{
    public override bool FillsScreen => true;

    protected override SKColor DimmerColor => SKColors.Transparent;

    protected override AnimationStateMachine Clips => SceneryClips;

    /// <param name="top">Distance from the top of the canvas to the center of the title.</param>
    /// <param name="parts">Illustrations and buttons.</param>
    protected SceneObject WithScenery(
        Mode mode,
        Horizon horizon,
        string title,
        string text,
        float top,
        params SceneObject[] parts
    )
    {
        var canvas = new SceneObject(CANVAS)
        {
            Box.Canvas(),
            Caption.Build(
                Box.At(40, top - 75, 1000, 150),
                title,
                TextStyles.Result with
                {
                    Size = 116,
                    Fill = mode.Text,
                }
            ),
            Caption.Build(
                Box.At(150, top + 92, 780, 130),
                text,
                TextStyles.Paragraph with
                {
                    Size = 50,
                    Fill = mode.Text,
                    MaxLines = 2,
                }
            ),
        };
        Array.ForEach(parts, canvas.Add);
        return BuildTree(new SceneObject("Scenery") { new Landscape(mode, horizon) }, canvas);
    }
}
