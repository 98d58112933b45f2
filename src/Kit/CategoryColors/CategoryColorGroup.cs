namespace Lexora.Configs;

/// <summary>A colour scheme: the looks that its plain and its picture categories take.</summary>
public sealed class CategoryColorGroup
{
    // Without the settings the game is dull, but it can be played.
    public List<CategoryColorInfoSO> categoryColorInfo = [CategoryColorInfoSO.Of(SKColors.Silver)];
    public List<CategoryColorInfoSO> picCategoryColorInfo = [CategoryColorInfoSO.Of(SKColors.Silver)];
}
