namespace Lexora.Configs;

/// <summary>The colour that a category was given on a colour level.</summary>
public sealed class CategoryColorState
{
    public string category = "";
    public int index;
}
