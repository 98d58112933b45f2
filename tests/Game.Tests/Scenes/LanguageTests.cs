namespace Lexora.Game.Tests.Scenes;

public sealed class LanguageTests : IDisposable
{
    private readonly OwnFiles files = new();

    [Theory]
    [InlineData("en-US", "Group the words")]
    [InlineData("es-MX", "Agrupa las palabras")]
    [InlineData("de-AT", "Ordne die Wörter")]
    [InlineData("fr-CA", "Groupez les mots")]
    [InlineData("ar-EG", "اجمع الكلمات")]
    [InlineData("hi-IN", "शब्द साथ लाएँ")]
    public void The_game_speaks_the_language_of_the_device(string device, string title)
    {
        CultureInfo.CurrentUICulture = new(device);
        using var game = new PlayedGame();
        Assert.Contains(title, game.Screen.Texts);
        Assert.Empty(game.Errors);
    }

    public void Dispose() => files.Dispose();
}
