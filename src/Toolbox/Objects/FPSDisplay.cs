namespace Vex.Extensions;

/// <summary>
/// Shows the frame rate in the top right corner. It is low while the game is idle, because an idle game renders only a
/// few frames.
/// </summary>
public sealed class FPSDisplay : Component, IUpdated
{
    private const float Height = Stage.CanvasHeight / 50;

    private static readonly SKColor Yellow = new(255, 235, 4);

    private readonly Label label = new("", new TextStyle { Size = Height, Align = SKTextAlign.Right });
    private float deltaTime;

    protected override void OnCreated() =>
        Object.Add(new SceneObject("Text") { Box.Sized(Stage.CanvasWidth, Height, Anchor.TopRight), label });

    void IUpdated.OnUpdate()
    {
        deltaTime += (Clock.UnscaledDelta - deltaTime) / 10;
        var rate = 1 / deltaTime;
        label.Text = $"({rate:0} fps)";
        label.Style = label.Style with
        {
            Fill =
                rate < 10 ? SKColors.Red
                : rate < 30 ? Yellow
                : SKColors.Lime,
        };
    }
}
