namespace Lexora.Configs;

/// <summary>The color that a category got in a color level.</summary>
public sealed class CategoryColorState
{
    public string category = "";
    public int index;
}
