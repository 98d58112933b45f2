using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>What an hour of play adds to the memory, one level after another, with all that comes between them.</summary>
internal static class HourBench
{
    private const int FirstLevel = 21;
    private const double Minute = 60;

    public static void Run()
    {
        Garbage.KeepLargeApart();
        using var files = new OwnFiles();
        using var game = new PlayedGame();
        game.Screen.IsDrawn = true;
        game.Open(FirstLevel);

        // Until then most of what is kept on purpose has been seen once.
        var before = Play(game, 10 * Minute);
        var after = Play(game, 60 * Minute);
        Figure.Print("memory that an hour of play adds", (after.All - before.All) / 1e6, "MB", 10);
        Figure.Print("of that, objects of the game", (after.Objects - before.Objects) / 1e6, "MB", 1);
    }

    private static (long All, long Objects) Play(PlayedGame game, double seconds)
    {
        var heard = new float[20 * Mixer.Rate];
        for (var end = Clock.Real + seconds; Clock.Real < end;)
        {
            game.Win();

            // Nobody listens here, and a sound ends only when it was heard.
            Mixer.Main.Mix(heard);
        }

        var objects = GC.GetTotalMemory(forceFullCollection: true);
        Garbage.GiveBack();
        return (Environment.WorkingSet, objects);
    }
}
