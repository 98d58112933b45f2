namespace Lexora.Configs;

/// <summary>A colour scheme: the looks that its plain and its picture categories take.</summary>
public sealed class CategoryColorGroup
{
    public List<CategoryColorInfoSO> categoryColorInfo = [];
    public List<CategoryColorInfoSO> picCategoryColorInfo = [];
}
