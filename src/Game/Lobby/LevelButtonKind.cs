namespace Lexora.UI;

/// <summary>Appearance of a locked level on the path.</summary>
public enum LevelButtonKind
{
    Normal,
    Hard,
    Emoji,
    Color,
    GiftMilestone,
}
