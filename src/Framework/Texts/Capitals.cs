namespace Vex.Locally;

public static class Capitals
{
    /// <summary>The text in capitals, by the rules of the language that the game is played in.</summary>
    public static string InCapitals(this string text) => text.ToUpper(CultureInfo.GetCultureInfo(Locally.SelectedLanguage));
}
