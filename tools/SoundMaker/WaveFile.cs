namespace Lexora.SoundMaker;

/// <summary>Writes 16-bit stereo files.</summary>
public static class WaveFile
{
    /// <summary>Below this a tail is cut; the last hundredth of a second fades to nothing.</summary>
    private const double Silence = 0.0005;

    /// <summary>Writes beside the old file and renames over it: another build may be copying it.</summary>
    public static void Write(string path, Stereo sound)
    {
        var end = sound.Loops ? sound.Length : Heard(sound);
        var unfinished = $"{path}.{Environment.ProcessId}";
        using (var file = new BinaryWriter(File.Create(unfinished)))
        {
            file.Write("RIFF"u8);
            file.Write(36 + end * 4);
            file.Write("WAVEfmt "u8);
            file.Write(16);
            file.Write((short)1);
            file.Write((short)2);
            file.Write(Stereo.Rate);
            file.Write(Stereo.Rate * 4);
            file.Write((short)4);
            file.Write((short)16);
            file.Write("data"u8);
            file.Write(end * 4);
            for (var n = 0; n < end; n++)
            {
                var level = short.MaxValue * (sound.Loops ? 1 : Math.Min(1, (end - 1f - n) / Stereo.Frames(0.01)));
                file.Write((short)MathF.Round(sound.Left[n] * level));
                file.Write((short)MathF.Round(sound.Right[n] * level));
            }
        }

        File.Move(unfinished, path, overwrite: true);
    }

    private static int Heard(Stereo sound)
    {
        var end = sound.Length;
        while (end > 1 && Math.Abs(sound.Left[end - 1]) < Silence && Math.Abs(sound.Right[end - 1]) < Silence)
        {
            end--;
        }

        return end;
    }
}
