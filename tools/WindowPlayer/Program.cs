using System.Runtime.CompilerServices;
using Lexora.Game.Tests;
using Lexora.WindowPlayer;

// Plays the real game with the mouse, on virtual screens, and saves screenshots. GAME is the program, PICTURES a
// folder.
//
// WindowPlayer GAME PICTURES
//   Plays from the first start to the third level in two windows, one drawn by the graphics card and one in memory, and
//   checks that they look the same.
// WindowPlayer GAME PICTURES first LANGUAGE LEVEL
//   Plays from the first start up to a level, in one window.
// WindowPlayer GAME PICTURES ways LANGUAGE [daily purchase small-game event level]
//   Plays the other parts of the game once, or only the given ones.
// WindowPlayer GAME PICTURES season LANGUAGE DAYS…
//   Plays the first level of the season event that is active in the given number of days.
// WindowPlayer GAME PICTURES adverts [2|3 [fails|refuses|throws|silent]]
//   Plays ten levels with ads from the ad network (2) or the ad module (3), with a failing operation in each.
// WindowPlayer GAME PICTURES segment LANGUAGE
//   Watches the ads that only one segment of players gets: a break within a level, a banner, and an ad after Play.
var game = args[0];
var pictures = args[1];
Directory.CreateDirectory(pictures);
var folder = Directory.CreateTempSubdirectory("lexora").FullName;
try
{
    Console.WriteLine($"{Play()}. Screenshots are in {pictures}.");
    return 0;
}
catch (TimeoutException exception)
{
    Console.Error.WriteLine($"Playing in the real window failed: {exception.Message}");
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
        case ["season", var language, .. var dayShifts]:
            return string.Join(
                "; ",
                dayShifts.Select(days => SeasonLevel.Win(game, pictures, language, int.Parse(days)))
            );

        case ["first", var language, var last]:
            // Run the static constructor of TestGame. It sets environment variables that the window must inherit, for
            // example to switch off ads.
            RuntimeHelpers.RunClassConstructor(typeof(TestGame).TypeHandle);
            using (var window = new GameWindow(game, RenderBackend.Memory, folder))
            {
                new FirstLevels([window], pictures).Win(language, int.Parse(last));
                window.CheckErrors();
            }

            return $"A new player reached level {last} in \"{language}\"";

        case ["ways", var language, .. var ways]:
            FullPlaythrough.Run(game, pictures, language, ways);
            return $"Played in \"{language}\": {(ways.Length > 0 ? string.Join(", ", ways) : "all parts of the game")}";

        case ["segment", var language]:
            AdSegment.Run(game, pictures, language);
            return $"Watched an ad break, a banner and an ad after Play in \"{language}\"";

        case ["adverts", .. var options]:
            int[] behaviors = options.Length > 0 ? [int.Parse(options[0])] : [2, 3];
            string[] failureModes = options.Length > 1 ? [options[1]] : AdFailureLevels.FailureModes;
            foreach (var behavior in behaviors)
            {
                foreach (var failureMode in failureModes)
                {
                    using var levels = new AdFailureLevels(game, pictures, behavior, failureMode);
                    levels.Win();
                }
            }

            return "Won all levels with failing ads";

        default:
            using (
                GameWindow card = new(game, RenderBackend.Card, folder),
                    memory = new(game, RenderBackend.Memory, folder)
            )
            {
                new FirstLevels([card, memory], pictures).Win();
            }

            return "Won the first levels in two windows that look the same";
    }
}
