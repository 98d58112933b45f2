namespace Lexora.UI;

/// <summary>The type of the level that the play button starts.</summary>
public enum PlayButtonState
{
    Normal,
    Hard,
    Emoji,
    Color,
    SuperHard,
    Bonus,
}
