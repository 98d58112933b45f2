using Lexora.Engine;

namespace Lexora.Gameplay;

/// <summary>Spends a hint, or offers a way to one when there are none left.</summary>
public sealed partial class HintButton : Component
{
    /// <summary>The button, for the row below the board.</summary>
    public static SceneObject Build() => new("Hint") { Box.Sized(360, 136), new HintButton() };

    /// <summary>Shows what the button offers now.</summary>
    public void UpdateUI()
    {
    }

    public void UpdateState(HintButtonState state)
    {
    }
}
