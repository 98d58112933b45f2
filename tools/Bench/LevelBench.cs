using System.Diagnostics;
using Lexora.LevelCompiler;

namespace Lexora.Bench;

/// <summary>How long all levels of the game take to be made from their words, checked and played.</summary>
internal static class LevelBench
{
    public static void Run()
    {
        var watch = Stopwatch.StartNew();
        var packs = Pack.MakeAll(Directory.GetDirectories("content/words"));
        var refused = packs.Sum(pack => pack.Refusals().Count);
        Figure.Print($"{packs.Sum(pack => pack.Levels.Count)} levels made, checked and played in all arrangements, {refused} refused", watch.Elapsed.TotalSeconds, "s", 20);
    }
}
