namespace Lexora.Kit;

/// <summary>Builds a label that shows the remaining time next to a clock icon.</summary>
public static class TimeLeft
{
    /// <param name="timer">A <see cref="VexTimer"/> or <see cref="VexCountdownTimer"/>. The caller starts it.</param>
    public static SceneObject Build(Box box, Component timer, float size, SKColor color)
    {
        var style = TextStyles.Button(SurfaceStyle.Porcelain, 100) with
        {
            Size = size,
            Fill = color,
            Align = SKTextAlign.Left,
        };
        var text = Caption.Build(Box.Square(0), "", style);
        return new("Time left")
        {
            box,
            new Line
            {
                Text = text,
                Spacing = 0.25f * size,
                HasFixedDigitWidth = true,
            },
            new VexMultipleTextLocally { Texts = [text.Get<Caption>()!] },
            timer,
            new SceneObject("Clock") { Box.Square(1.1f * size), new Picture("clock", color) },
            text,
        };
    }
}
