using System.Text.Json;
using NAudio.Dsp;

namespace Lexora.SoundMaker;

/// <summary>
/// Prints how loud and how bright the player hears each sound, and all sounds of a won level together. All values include
/// the volumes from the game's settings and from the mini-games.
/// </summary>
public static class Report
{
    /// <summary>Frequency in hertz below which the speakers of laptops play hardly anything.</summary>
    private const double LaptopCutoff = 350;

    /// <summary>Frequency in hertz above which a sound counts as bright.</summary>
    private const double BrightFrequency = 1000;

    /// <summary>
    /// Decibels below the loudness of the whole track at which music counts as silent, and the seconds over which the
    /// level is measured.
    /// </summary>
    private const double GapLevel = -20,
        GapWindow = 0.1;

    /// <summary>Seconds after the start of the fanfare at which the card appears and the first coin is counted.</summary>
    private const double CardTime = 1.8,
        CountingTime = 2.3;

    /// <summary>Average seconds between two counted coins.</summary>
    private const double CoinInterval = 0.12;

    /// <param name="files">The sounds by the names of their files.</param>
    /// <param name="content">The folder with the game's settings and mini-games.</param>
    public static void Print(IReadOnlyDictionary<string, Stereo> files, string content)
    {
        var sounds = ApplyVolumes(files, content);
        Console.WriteLine(
            $"{"", -40}{"LUFS", 8}{"on a laptop", 14}{"peak in dB", 13}{"above 1 kHz", 14}{"longest gap", 14}"
        );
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

    /// <summary>Returns the sounds of the game by the names of their files, and those of the mini-games.</summary>
    private static Dictionary<string, Stereo> ApplyVolumes(IReadOnlyDictionary<string, Stereo> files, string content)
    {
        using var settings = Read("settings/AudioConfigs.json");
        using var miniGames = Read("bonus-levels/games.json");
        return settings
            .RootElement.EnumerateObject()
            .SelectMany(static list => list.Value.EnumerateArray())
            .Select(static entry =>
            {
                var file = Path.GetFileNameWithoutExtension(entry.GetProperty("Path").GetString()!);
                return (Name: file, File: file, Volume: GetVolume(entry, "Volume"));
            })
            .Concat(
                miniGames
                    .RootElement.GetProperty("sounds")
                    .EnumerateObject()
                    .Select(static sound =>
                        (
                            Name: $"mini-games: {sound.Name}",
                            File: sound.Value.GetProperty("file").GetString()!,
                            Volume: GetVolume(sound.Value, "volume")
                        )
                    )
            )
            .ToDictionary(
                static sound => sound.Name,
                sound =>
                {
                    var heard = files[sound.File].Cut(0, files[sound.File].Seconds);
                    heard.Scale(sound.Volume);
                    return heard;
                }
            );

        JsonDocument Read(string file) =>
            JsonDocument.Parse(
                File.ReadAllText(Path.Combine(content, file)),
                new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true }
            );
        static float GetVolume(JsonElement sound, string property) =>
            sound.TryGetProperty(property, out var volume) ? volume.GetSingle() : 1;
    }

    private static void Print(string name, Stereo sound)
    {
        var laptop = HighPass(sound, LaptopCutoff);
        Console.WriteLine(
            $"{name, -40}{Mastering.Loudness(sound), 8:0.0}{Mastering.Loudness(laptop), 14:0.0}{Mastering.Peak(sound), 13:0.0}{GetBrightness(sound), 14:0.0 %}"
                + (sound.Loops ? $"{FindLongestGap(sound), 12:0.0} s" : "")
        );
    }

    private static Stereo HighPass(Stereo sound, double hertz)
    {
        var result = sound.Cut(0, sound.Seconds);
        foreach (var side in new[] { result.Left, result.Right })
        {
            // Two filters in a row, for a steeper cutoff.
            var first = new Filter().High(hertz, 0.541);
            var second = new Filter().High(hertz, 1.307);
            for (var n = 0; n < side.Length; n++)
            {
                side[n] = (float)second.Apply(first.Apply(side[n]));
            }
        }

        return result;
    }

    /// <summary>Returns the share of the energy above <see cref="BrightFrequency"/>.</summary>
    private static double GetBrightness(Stereo sound)
    {
        const int LengthExponent = 12;
        var spectrum = new Complex[1 << LengthExponent];
        var firstBright = (int)(BrightFrequency * spectrum.Length / Stereo.Rate);
        var all = 0.0;
        var bright = 0.0;
        foreach (var side in new[] { sound.Left, sound.Right })
        {
            for (var start = 0; start < side.Length; start += spectrum.Length / 2)
            {
                for (var n = 0; n < spectrum.Length; n++)
                {
                    var value = start + n < side.Length ? side[start + n] : 0;
                    spectrum[n] = new() { X = (float)(value * FastFourierTransform.HannWindow(n, spectrum.Length)) };
                }

                FastFourierTransform.FFT(true, LengthExponent, spectrum);
                for (var n = 0; n < spectrum.Length / 2; n++)
                {
                    var energy = spectrum[n].X * spectrum[n].X + spectrum[n].Y * spectrum[n].Y;
                    all += energy;
                    bright += n >= firstBright ? energy : 0;
                }
            }
        }

        return bright / all;
    }

    /// <summary>Returns the longest time in seconds in which music can hardly be heard.</summary>
    private static double FindLongestGap(Stereo music)
    {
        var silence = music.Energy / music.Seconds * GapWindow * Math.Pow(10, GapLevel / 10);
        var gap = 0.0;
        var longest = 0.0;
        for (var time = 0.0; time < music.Seconds - GapWindow; time += GapWindow)
        {
            gap = music.Cut(time, time + GapWindow).Energy < silence ? gap + GapWindow : 0;
            longest = Math.Max(longest, gap);
        }

        return longest;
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
