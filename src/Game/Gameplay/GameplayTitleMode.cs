namespace Lexora.UI;

/// <summary>Content of the title above the board.</summary>
public enum GameplayTitleMode
{
    None,
    Title,
    SeasonLevel,
}
