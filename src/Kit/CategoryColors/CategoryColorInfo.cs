namespace Lexora.Configs;

/// <summary>The colors of one category.</summary>
public sealed class CategoryColorInfo
{
    /// <summary>Index of the color in the current level.</summary>
    [Unused]
    public int categoryIndex;

    public ColorInfo color = new();

    /// <summary>Color name for the category's tiles.</summary>
    public string tile = "";

    /// <summary>Color name for the category's completed row.</summary>
    public string category = "";
}
