using Lexora.Configs;

namespace Lexora.Gameplay;

/// <summary>What a tile shows: a word, a picture or an emoji, and its colours.</summary>
public sealed partial class WordItem
{
    private ColorInfo? _colorInfo;
    private ColorInfo? _wordTextColor;

    /// <summary>The colours that the tile took when its category was revealed.</summary>
    public ColorInfo? GetColorInfo() => _colorInfo;

    public ColorInfo? GetWordTextColor() => _wordTextColor;

    public void SetupVisualContent(bool isPictureWord, ColorSettingInfo wordTextColor)
    {
    }

    public void SetupTextMode(ColorSettingInfo wordTextColor)
    {
    }

    public void SetupPictureMode()
    {
    }

    public void SetupEmojiMode()
    {
    }

    public void ApplyLanguageFont()
    {
    }

    public void ShowTooltip()
    {
    }

    public void HideTooltip()
    {
    }

    public void UpdateBackgroundColor(ColorInfo? colorInfo, bool useRevealedColors)
    {
    }

    public void UpdateBackgroundColor(ColorInfo? colorInfo) => UpdateBackgroundColor(colorInfo, IsRevealed);

    public void UpdateBackgroundColor(CategoryColorInfo? categoryColorInfo, bool useRevealedColors) =>
        UpdateBackgroundColor(categoryColorInfo?.color, useRevealedColors);

    public void UpdateBackgroundColor(CategoryColorInfo? categoryColorInfo) => UpdateBackgroundColor(categoryColorInfo, IsRevealed);

    public void UpdateTextColor(ColorInfo colorInfo)
    {
    }

    public void UpdateTextColorForReveal()
    {
    }

    public void UpdateTextColorToNormal()
    {
    }

    public void ShowColorsImages()
    {
    }

    public void HideColorsImages()
    {
    }

    public void UpdateColorForNewPictureTile(ColorInfo? colorInfo, ColorInfo wordTextColor)
    {
    }

    /// <summary>Shows that the tile's category was found: it takes its colour and never moves again.</summary>
    public void Reveal(ColorInfo? colorInfo, ColorInfo? wordTextColor, bool isMerge, bool isLastCategory)
    {
        (_colorInfo, _wordTextColor) = (colorInfo, wordTextColor);
        IsRevealed = true;
    }
}
