namespace Vex.Locally.Settings;

/// <summary>The languages that the game supports.</summary>
public sealed class LocallySettings : LocallyLanguages
{
    /// <summary>
    /// Languages whose letters are hard to read in bold. Empty, because the bold fonts of all shipped languages are easy
    /// to read.
    /// </summary>
    public List<string> NonBoldLanguagesList { get; init; } = [];

    public bool CanShowBold(string id) => !NonBoldLanguagesList.Contains(id);
}
