using System.Text.Json;

namespace Lexora.SoundMaker;

/// <summary>
/// Prints how loud the player hears each sound, and all sounds of a won level together. All values include the volumes
/// from the game's settings.
/// </summary>
public static class Report
{
    /// <summary>Frequency in hertz below which the speakers of laptops play hardly anything.</summary>
    private const double LaptopCutoff = 350;

    /// <summary>Seconds after the start of the fanfare at which the card appears and the first coin is counted.</summary>
    private const double CardTime = 1.8,
        CountingTime = 2.3;

    /// <summary>Average seconds between two counted coins.</summary>
    private const double CoinInterval = 0.12;

    /// <param name="sounds">The sounds by the names of their files.</param>
    /// <param name="settings">The path of AudioConfigs.json.</param>
    public static void Print(IReadOnlyDictionary<string, Stereo> sounds, string settings)
    {
        ApplyVolumes(sounds, settings);
        Console.WriteLine($"{"", -40}{"LUFS", 8}{"on a laptop", 14}{"peak in dB", 13}");
        foreach (var (name, sound) in sounds.OrderByDescending(static sound => Mastering.Loudness(sound.Value)))
        {
            Print(name, sound);
        }

        foreach (var fanfare in (string[])["level_complete_appear", "emoji_level_complete", "color_level_complete"])
        {
            Console.WriteLine($"\nWon level with {fanfare}");
            Print("  before the card appears", sounds[fanfare].Cut(0, CardTime));
            Print("  card", sounds[fanfare].Cut(CardTime, CountingTime));
            foreach (var moves in (int[])[8, 20])
            {
                var win = MixWin(sounds, fanfare, moves);
                Print($"  counting coins, {moves} moves left", win.Cut(CountingTime, win.Seconds));
            }
        }
    }

    private static void ApplyVolumes(IReadOnlyDictionary<string, Stereo> sounds, string settings)
    {
        using var json = JsonDocument.Parse(
            File.ReadAllText(settings),
            new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true }
        );
        foreach (var entry in json.RootElement.EnumerateObject().SelectMany(static list => list.Value.EnumerateArray()))
        {
            if (entry.TryGetProperty("Volume", out var volume))
            {
                var file = Path.GetFileNameWithoutExtension(entry.GetProperty("Path").GetString()!);
                sounds[file].Scale(volume.GetSingle());
            }
        }
    }

    private static void Print(string name, Stereo sound)
    {
        var laptop = sound.Cut(0, sound.Seconds);
        foreach (var side in new[] { laptop.Left, laptop.Right })
        {
            // Two filters in a row, for a steeper cutoff.
            var first = new Filter().High(LaptopCutoff, 0.541);
            var second = new Filter().High(LaptopCutoff, 1.307);
            for (var n = 0; n < side.Length; n++)
            {
                side[n] = (float)second.Apply(first.Apply(side[n]));
            }
        }

        Console.WriteLine(
            $"{name, -40}{Mastering.Loudness(sound), 8:0.0}{Mastering.Loudness(laptop), 14:0.0}{Mastering.Peak(sound), 13:0.0}"
        );
    }

    /// <summary>Mixes the sounds of the popup after a won level, in which the remaining moves turn into coins.</summary>
    private static Stereo MixWin(IReadOnlyDictionary<string, Stereo> sounds, string fanfare, int moves)
    {
        var win = new Stereo(Stereo.Frames(CountingTime + moves * CoinInterval + 1));
        win.Add(sounds[fanfare]);
        for (var move = 1; move <= moves; move++)
        {
            var note = Math.Max(1, 10 * move / Math.Max(10, moves));
            win.Add(sounds[$"move_to_coin_{note}"], CountingTime + (move - 1) * CoinInterval);
        }

        win.Add(sounds["extra_coins"], CountingTime + moves * CoinInterval);
        return win;
    }
}
