namespace Lexora.Configs;

/// <summary>A language that players can choose.</summary>
public sealed class LanguageData
{
    public string name = "";
    public string code = "";

    /// <summary>The flag as an emoji.</summary>
    public string flag = "";
}
