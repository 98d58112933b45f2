namespace Lexora.Configs;

/// <summary>A language that players can choose.</summary>
public sealed class LanguageData
{
    public string name = "";
    public string code = "";

    /// <summary>The emoji of its flag.</summary>
    public string flag = "";
}
