using System.Buffers.Binary;
using NAudio.SoundFont;
using NVorbis;

namespace Lexora.SoundMaker;

/// <summary>A General MIDI sound font in the SF3 format, which contains recorded notes of many instruments.</summary>
public sealed class SoundFontFile
{
    /// <summary>The font from the Debian package fluidr3mono-gm-soundfont.</summary>
    private const string DefaultPath = "/usr/share/sounds/sf3/FluidR3Mono_GM.sf3";

    private const int RiffHeaderSize = 12;
    private const int ChunkHeaderSize = 8;

    private readonly SoundFont font;

    private SoundFontFile(string path) => font = new(AddPadding(File.ReadAllBytes(path)));

    /// <summary>Opens the installed font. Returns null if its package is missing.</summary>
    public static SoundFontFile? Open() => File.Exists(DefaultPath) ? new(DefaultPath) : null;

    /// <summary>Finds the recording for a note of an instrument.</summary>
    /// <param name="preset">Name of the instrument in the font.</param>
    /// <param name="key">MIDI key: 69 for A4, or the number of a percussion instrument.</param>
    public SampledNote Find(string preset, int key)
    {
        // Presets have the same recordings for each range of velocities, and differ only in their filters.
        var (layer, zone) = (
            from presetZone in font.Presets.Single(candidate => candidate.Name == preset).Zones!
            from instrument in presetZone.Generators!
            where instrument.GeneratorType == GeneratorEnum.Instrument
            from instrumentZone in instrument.Instrument!.Zones!
            where Find(instrumentZone, GeneratorEnum.SampleID) != null
            let keys = Find(instrumentZone, GeneratorEnum.KeyRange)?.UInt16Amount ?? 127 << 8
            where key >= (keys & 0xFF) && key <= keys >> 8
            select (instrument.Instrument, instrumentZone)
        ).First();
        var header = Find(zone, GeneratorEnum.SampleID)!.SampleHeader!;
        var rootKey = Get(GeneratorEnum.OverridingRootKey, -1);
        var cents =
            100 * ((rootKey < 0 ? header.OriginalPitch : rootKey) - Get(GeneratorEnum.CoarseTune))
            - Get(GeneratorEnum.FineTune)
            - header.PitchCorrection;
        return new()
        {
            Hertz = 440 * Math.Pow(2, (cents / 100.0 - 69) / 12),
            Rate = (int)header.SampleRate,
            Samples = Decode(header),
            Loop = Get(GeneratorEnum.SampleModes) % 2 == 1 ? (int)header.StartLoop..(int)header.EndLoop : null,
            Hold = Seconds(Get(GeneratorEnum.HoldVolumeEnvelope, -12000)),
            Decay = Seconds(Get(GeneratorEnum.DecayVolumeEnvelope, -12000)),
            Sustain = -Get(GeneratorEnum.SustainVolumeEnvelope) / 10.0,
        };

        // The first zone of an instrument has the defaults of the others.
        int Get(GeneratorEnum type, int defaultValue = 0) =>
            (Find(zone, type) ?? Find(layer.Zones![0], type))?.Int16Amount ?? defaultValue;
    }

    private static Generator? Find(Zone zone, GeneratorEnum type) =>
        zone.Generators!.FirstOrDefault(setting => setting.GeneratorType == type);

    /// <summary>Converts the unit of time in sound fonts: 1200 for each doubling of one second.</summary>
    private static double Seconds(int timecents) => Math.Pow(2, timecents / 1200.0);

    private float[] Decode(SampleHeader header)
    {
        using var reader = new VorbisReader(
            new MemoryStream(font.SampleData!, (int)header.Start, (int)(header.End - header.Start))
        );
        var samples = new float[reader.TotalSamples];
        var count = 0;
        while (reader.ReadSamples(samples, count, samples.Length - count) is > 0 and var read)
        {
            count += read;
        }

        return samples;
    }

    /// <summary>
    /// Adds the padding byte that RIFF files must have after each chunk of odd length. The font lacks it.
    /// </summary>
    private static MemoryStream AddPadding(byte[] file)
    {
        var padded = new MemoryStream(file.Length + 1);
        padded.Write(file, 0, RiffHeaderSize);
        for (var start = RiffHeaderSize; start < file.Length; )
        {
            var length = ChunkHeaderSize + BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(start + 4));
            padded.Write(file, start, length);
            start += length;
            if (length % 2 == 1)
            {
                padded.WriteByte(0);
                start += start < file.Length && file[start] == 0 ? 1 : 0;
            }
        }

        padded.Position = 0;
        return padded;
    }
}
