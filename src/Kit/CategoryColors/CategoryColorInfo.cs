namespace Lexora.Configs;

/// <summary>The look of one category.</summary>
public sealed class CategoryColorInfo
{
    /// <summary>Index of the color in the current level.</summary>
    [Unused]
    public int categoryIndex;

    public ColorInfo color = new();

    /// <summary>The name of the glaze on the category's tiles.</summary>
    public string tile = "";

    /// <summary>The name of the glaze on the category's strip.</summary>
    public string category = "";
}
