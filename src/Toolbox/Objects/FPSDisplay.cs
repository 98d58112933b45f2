namespace Vex.Extensions;

/// <summary>Shows how many frames a second the game makes, in the top right corner. At rest these are few on purpose.</summary>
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
