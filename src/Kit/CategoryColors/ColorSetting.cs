namespace Lexora.Configs;

/// <summary>What a named colour is for.</summary>
public enum ColorSetting
{
    NormalTile,
    ExtraTile,
    ExtraCategory,
    WordTextColor,
    CategoryTextColor,
    RevealedWordTextColor,
}
