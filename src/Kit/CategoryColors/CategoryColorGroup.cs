namespace Lexora.Configs;

/// <summary>A color scheme with the colors of word categories and of picture categories.</summary>
public sealed class CategoryColorGroup
{
    // Gray tiles as a fallback, so that the game can be played without the settings.
    public List<CategoryColorInfoSO> categoryColorInfo = [CategoryColorInfoSO.Of(SKColors.Silver)];
    public List<CategoryColorInfoSO> picCategoryColorInfo = [CategoryColorInfoSO.Of(SKColors.Silver)];
}
