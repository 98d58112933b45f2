namespace Lexora.Configs;

/// <summary>Elements of the board with a fixed color.</summary>
public enum ColorSetting
{
    NormalTile,
    ExtraTile,
    ExtraCategory,
    WordTextColor,
    CategoryTextColor,
    RevealedWordTextColor,
}
