using Lexora.WindowPlayer;

// Starts the real game on virtual screens, once drawn by the graphics card (or a driver that imitates one) and once in memory.
// Plays there with the mouse, from the first start through the lobby to the third level, keeps pictures and sees to it that they agree.
// Usage: WindowPlayer GAME PICTURES
// Or only the first level of season events, as many days from now: WindowPlayer GAME PICTURES season LANGUAGE DAYS…
// Or ten levels with adverts, from the network (2) or the advertising module (3), while one operation after the other goes wrong:
// WindowPlayer GAME PICTURES adverts [2|3 [fails|refuses|throws|silent]]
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

    if (args is [_, _, "adverts", .. var chosen])
    {
        int[] behaviours = chosen.Length > 0 ? [int.Parse(chosen[0])] : [2, 3];
        string[] ways = chosen.Length > 1 ? [chosen[1]] : AdvertLevels.Ways;
        foreach (var (behaviour, way) in behaviours.SelectMany(behaviour => ways.Select(way => (behaviour, way))))
        {
            using var levels = new AdvertLevels(game, pictures, behaviour, way);
            levels.Win();
        }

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
