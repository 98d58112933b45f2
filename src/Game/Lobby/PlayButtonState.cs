namespace Lexora.UI;

/// <summary>What kind of level the play button leads to.</summary>
public enum PlayButtonState
{
    Normal,
    Hard,
    Emoji,
    Color,
    SuperHard,
    Bonus,
}
