/*
 * Lays out buttons with short and long labels on a stage and checks that the label begins at least
 * 30 units inside the button.
 */
namespace Lexora.Game.Tests.Kit;

public sealed class ButtonTests : StageTest
{
    [Theory]
    [InlineData("", "OK", 400)]
    [InlineData("play", "Continuer à jouer", 400)]
    [InlineData("", "Meine Daten nicht verkaufen oder weitergeben", 820)]
    public void A_label_stays_on_its_button_in_every_language(string icon, string text, float width)
    {
        var button = Button.Build("Button", Box.Sized(width, 150), Coat.Sun, icon, text, null);
        Stage.Open(new Scene("Buttons") { button });
        Run(0.1);

        var label = button.FindAll<Label>().Single();
        Assert.InRange(label.Box.CanvasRect.Left, button.Box.CanvasRect.Left + 30, button.Box.CanvasRect.MidX);
        // The text may exceed its box by 1 unit for rounding, and must not shrink below 20.
        Assert.InRange(label.TextSize.Width, 20, label.Box.Width + 1);
    }
}
