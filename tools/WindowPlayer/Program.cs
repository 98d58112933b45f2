using System.Runtime.CompilerServices;
using Lexora.Game.Tests;
using Lexora.WindowPlayer;

// Starts the real game on virtual screens, once drawn by the graphics card (or a driver that imitates one) and once in memory.
// Plays there with the mouse, from the first start through the lobby to the third level, keeps pictures and sees to it that they agree.
// Usage: WindowPlayer GAME PICTURES
// Or only the first level of season events, as many days from now: WindowPlayer GAME PICTURES season LANGUAGE DAYS…
// Or a new player's way up to a level, in one window: WindowPlayer GAME PICTURES first LANGUAGE LEVEL
// Or what else there is in the game, each once: WindowPlayer GAME PICTURES ways LANGUAGE [daily purchase small-game event level]
// Or ten levels with adverts, from the network (2) or the advertising module (3), while one operation after the other goes wrong:
// WindowPlayer GAME PICTURES adverts [2|3 [fails|refuses|throws|silent]]
// Or the adverts that only one segment of players has, each once: WindowPlayer GAME PICTURES segment LANGUAGE
var (game, pictures) = (args[0], args[1]);
Directory.CreateDirectory(pictures);
var folder = Directory.CreateTempSubdirectory("lexora").FullName;
try
{
    Console.WriteLine($"{Play()}; pictures are in {pictures}.");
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

string Play()
{
    switch (args[2..])
    {
        case ["season", var language, .. var shifts]:
            return string.Join("; ", shifts.Select(days => SeasonLevel.Win(game, pictures, language, int.Parse(days))));

        case ["first", var language, var last]:
            // What holds for the twin, no adverts above all, must hold for the window too.
            RuntimeHelpers.RunClassConstructor(typeof(PlayedGame).TypeHandle);
            using (var window = new GameWindow(game, RenderBackend.Memory, folder))
            {
                new FirstLevels([window], pictures).Win(language, int.Parse(last));
                window.CheckErrors();
            }

            return $"A new player came to level {last} in the real window with the mouse, in \"{language}\"";

        case ["ways", var language, .. var ways]:
            FullPlaythrough.Run(game, pictures, language, ways);
            return $"These ways were gone in the real window with the mouse, in \"{language}\": {(ways.Length > 0 ? string.Join(", ", ways) : "all")}";

        case ["segment", var language]:
            AdSegment.Run(game, pictures, language);
            return $"A link led to a break, a banner and an advert after Play in the real window, in \"{language}\"";

        case ["adverts", .. var chosen]:
            int[] behaviors = chosen.Length > 0 ? [int.Parse(chosen[0])] : [2, 3];
            string[] faults = chosen.Length > 1 ? [chosen[1]] : AdFailureLevels.FailureModes;
            foreach (
                var (behavior, fault) in behaviors.SelectMany(behavior => faults.Select(fault => (behavior, fault)))
            )
            {
                using var levels = new AdFailureLevels(game, pictures, behavior, fault);
                levels.Win();
            }

            return "The levels with adverts were won in the real window with the mouse";

        default:
            using (
                GameWindow card = new(game, RenderBackend.Card, folder),
                    memory = new(game, RenderBackend.Memory, folder)
            )
            {
                new FirstLevels([card, memory], pictures).Win();
            }

            return "The first levels were won in the real window with the mouse, and the lobby led on, drawn by the graphics card and in memory";
    }
}
