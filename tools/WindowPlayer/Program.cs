using Lexora.WindowPlayer;

// Starts the real game on virtual screens, once drawn by the graphics card (or a driver that imitates one) and once in memory.
// Plays there with the mouse, from the first start through the lobby to the third level, keeps pictures and sees to it that they agree.
// Usage: WindowPlayer GAME PICTURES
// Or only the first level of season events, as many days from now: WindowPlayer GAME PICTURES season LANGUAGE DAYS…
var (game, pictures) = (args[0], args[1]);
Directory.CreateDirectory(pictures);
var folder = Directory.CreateTempSubdirectory("lexora").FullName;
try
{
    if (args is [_, _, "season", var language, .. var shifts])
    {
        Array.ForEach(shifts, days => SeasonLevel.Win(game, pictures, language, int.Parse(days)));
        return 0;
    }

    using var card = new GameWindow(game, DrawnBy.Card, folder);
    using var memory = new GameWindow(game, DrawnBy.Memory, folder);
    new FirstLevels([card, memory], pictures).Win();
    Console.WriteLine($"The first levels were won in the real window with the mouse, and the lobby led on, drawn by the graphics card and in memory; pictures are in {pictures}.");
    return 0;
}
catch (TimeoutException failure)
{
    Console.Error.WriteLine($"The real window could not be played: {failure.Message}");
    return 1;
}
finally
{
    Directory.Delete(folder, recursive: true);
}
