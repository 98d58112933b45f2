using System.Globalization;

namespace Lexora.SoundMaker;

/// <summary>
/// A note or chord of an instrument. The step is counted from the start of the sound, and the level is from 0 to 1.
/// </summary>
public sealed record Stroke(string Instrument, int Step, double[] Hertz, double Level);

/// <summary>Parses the notes of a melody, written as text in the sound recipes.</summary>
public static class Score
{
    /// <summary>
    /// Each line has an instrument and what it plays at each step: a note ("F#4"), a chord ("D4+A4") or a rest (".").
    /// Notes and chords can have a level from 1 to 9 ("D4:3"). The default is 7. Bar lines ("|") are ignored. An
    /// instrument's next line continues where its last one ended.
    /// </summary>
    public static (List<Stroke> Strokes, int Steps) Read(string[] lines)
    {
        var strokes = new List<Stroke>();
        var ends = new Dictionary<string, int>();
        foreach (var line in lines)
        {
            var words = line.Split([' ', '|'], StringSplitOptions.RemoveEmptyEntries);
            var step = ends.GetValueOrDefault(words[0]);
            foreach (var word in words.Skip(1))
            {
                if (word != ".")
                {
                    var (notes, level) = word.Split(':') is [var left, var right]
                        ? (left, double.Parse(right, CultureInfo.InvariantCulture) / 9)
                        : (word, 7 / 9.0);
                    strokes.Add(new(words[0], step, [.. notes.Split('+').Select(Hertz)], level));
                }

                step++;
            }

            ends[words[0]] = step;
        }

        return (strokes, ends.Values.Max());
    }

    private static double Hertz(string note)
    {
        var semitone = "C D EF G A B".IndexOf(note[0], StringComparison.Ordinal) + (note[1] == '#' ? 1 : 0);
        var octave = note[^1] - '0';
        if (semitone < 0 || octave is < 0 or > 9)
        {
            throw new FormatException($"Invalid note \"{note}\"");
        }

        return 440 * Math.Pow(2, octave - 4 + (semitone - 9) / 12.0);
    }
}
