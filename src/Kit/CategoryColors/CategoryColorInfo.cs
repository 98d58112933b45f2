namespace Lexora.Configs;

/// <summary>The look of one category.</summary>
public sealed class CategoryColorInfo
{
    /// <summary>The place that the colour has in the level that was set up last. Nobody reads it.</summary>
    public int categoryIndex;

    public ColorInfo color = new();

    /// <summary>The name of the glaze on the category's tiles.</summary>
    public string tile = "";

    /// <summary>The name of the glaze on the category's strip.</summary>
    public string category = "";
}
