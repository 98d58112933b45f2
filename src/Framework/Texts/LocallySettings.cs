namespace Vex.Locally.Settings;

/// <summary>The languages that the game can speak.</summary>
public sealed class LocallySettings : LocallyLanguages
{
    /// <summary>Languages whose letters lose their shape in bold type.</summary>
    public List<string> NonBoldLanguagesList { get; init; } = [];

    public bool CanShowBold(string id) => !NonBoldLanguagesList.Contains(id);
}
