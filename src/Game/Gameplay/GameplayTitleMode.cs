namespace Lexora.UI;

/// <summary>What the title of the gameplay screen says.</summary>
public enum GameplayTitleMode
{
    None,
    Title,
    SeasonLevel,
}
