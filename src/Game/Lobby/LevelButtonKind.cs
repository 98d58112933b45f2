namespace Lexora.UI;

/// <summary>The appearance of a locked level on the lobby's path, which depends on the level's type.</summary>
public enum LevelButtonKind
{
    Normal,
    Hard,
    Emoji,
    Color,
    GiftMilestone,
}
