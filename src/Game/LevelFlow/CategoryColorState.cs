namespace Lexora.Configs;

/// <summary>The color assigned to a category in a color level.</summary>
public sealed class CategoryColorState
{
    public string category = "";
    public int index;
}
