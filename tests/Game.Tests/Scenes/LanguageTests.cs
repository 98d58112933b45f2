/*
 * Starts the game once per device culture and checks that a title in that language is on screen
 * and that no error was recorded.
 */
namespace Lexora.Game.Tests.Scenes;

public sealed class LanguageTests : IDisposable
{
    private readonly TestFiles files = new();

    [Theory]
    [InlineData("en-US", "One category in each row")]
    [InlineData("es-MX", "Una categoría en cada fila")]
    [InlineData("de-AT", "Jede Reihe eine Kategorie")]
    [InlineData("fr-CA", "Une catégorie par ligne")]
    [InlineData("ar-EG", "فئة واحدة في كل صف")]
    [InlineData("hi-IN", "हर पंक्ति में एक श्रेणी")]
    public void Game_uses_the_language_of_the_device(string device, string title)
    {
        // Set before the game is built, so that startup already runs under this culture.
        CultureInfo.CurrentUICulture = new(device);
        using var game = new TestGame();
        Assert.Contains(title, game.Screen.Texts);
        Assert.Empty(game.Errors);
    }

    public void Dispose() => files.Dispose();
}
