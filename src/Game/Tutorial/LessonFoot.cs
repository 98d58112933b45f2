namespace Lexora.FTUE;

/// <summary>Says that a press leads on: at the foot of the window, or beside the board where that reaches down to it.</summary>
public sealed class LessonFoot : Component
{
    private const float Top = 1750;

    public static SceneObject Build() => new("Foot") { Box.Canvas(), Card.TapToContinue(Top), new LessonFoot() };

    protected override void OnEnabled()
    {
        Object.Stage!.Resized += Arrange;
        Arrange();
    }

    protected override void OnDisabled() => Object.Stage!.Resized -= Arrange;

    private void Arrange()
    {
        var board = WordManager.Instance.Grid.Box.CanvasRect;
        var window = Object.Stage!.VisibleRect;
        Box.Position = new(board.Bottom > Top ? ((window.Left + board.Left) / 2) - window.MidX : 0, 0);
    }
}
