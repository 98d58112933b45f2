namespace Lexora.UI;

/// <summary>How a level looks on the path before it is reached.</summary>
public enum LevelButtonKind
{
    Normal,
    Hard,
    Emoji,
    Color,
    GiftMilestone,
}
