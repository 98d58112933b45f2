using System.IO.MemoryMappedFiles;
using System.Runtime.InteropServices;

namespace Lexora.Engine;

/// <summary>
/// A sound file in the FLAC or WAV format. It is memory-mapped and decoded while it plays, so that even music takes
/// hardly any memory.
/// </summary>
public sealed unsafe class SoundClip : IDisposable
{
    private const int WavHeaderSize = 44;

    /// <summary>Number of samples that are read at a time from a WAV file.</summary>
    private const int WavBlockLength = 4096;

    private readonly MemoryMappedViewAccessor view;
    private readonly byte* file;
    private readonly int length;
    private readonly bool isFlac;

    /// <exception cref="IOException">The file can't be read.</exception>
    /// <exception cref="InvalidDataException">The file isn't a 16-bit stereo sound at the mixer's rate.</exception>
    public SoundClip(string path)
    {
        using var stream = File.OpenRead(path);
        length = (int)Math.Min(stream.Length, int.MaxValue);
        if (length <= WavHeaderSize)
        {
            throw new InvalidDataException($"{path} contains no sound");
        }

        using var mapped = MemoryMappedFile.CreateFromFile(
            stream,
            null,
            0,
            MemoryMappedFileAccess.Read,
            HandleInheritability.None,
            leaveOpen: false
        );
        view = mapped.CreateViewAccessor(0, 0, MemoryMappedFileAccess.Read);
        view.SafeMemoryMappedViewHandle.AcquirePointer(ref file);
        if (FlacDecoder.Open(Bytes) is { } flac)
        {
            Frames = flac.Frames;
            MaxBlockLength = 2 * flac.Block;
            Start = flac.Start;
            isFlac = true;
            return;
        }

        var numbers = MemoryMarshal.Cast<byte, int>(Bytes[..WavHeaderSize]);
        Frames = Math.Min(numbers[10], length - WavHeaderSize) / 4;
        MaxBlockLength = WavBlockLength;
        Start = WavHeaderSize;
        if (!Bytes[36..40].SequenceEqual("data"u8) || numbers[6] != Mixer.Rate || Bytes[32] != 4 || Frames <= 0)
        {
            Dispose();
            throw new InvalidDataException($"{path} is not a 16-bit stereo sound at {Mixer.Rate} Hz");
        }
    }

    /// <summary>Length in frames. Each frame has a sample for the left and one for the right.</summary>
    public int Frames { get; }

    /// <summary>Maximum number of samples that are read at a time.</summary>
    internal int MaxBlockLength { get; }

    /// <summary>Offset at which the sound starts in the file.</summary>
    internal int Start { get; }

    private ReadOnlySpan<byte> Bytes => new(file, length);

    /// <summary>Closes the file. The clip must not be playing in any mixer.</summary>
    public void Dispose()
    {
        if (!view.SafeMemoryMappedViewHandle.IsClosed)
        {
            view.SafeMemoryMappedViewHandle.ReleasePointer();
            view.Dispose();
        }
    }

    /// <summary>
    /// Reads the samples at an offset of the file and advances the offset. Samples of the left and the right channel
    /// alternate.
    /// </summary>
    /// <returns>Number of samples; 0 at the end.</returns>
    internal int Read(ref int position, Span<short> into)
    {
        if (isFlac)
        {
            return FlacDecoder.Read(Bytes, ref position, into);
        }

        var samples = MemoryMarshal.Cast<byte, short>(Bytes[position..(Start + 4 * Frames)]);
        samples = samples[..Math.Min(samples.Length, into.Length)];
        samples.CopyTo(into);
        position += 2 * samples.Length;
        return samples.Length;
    }
}
