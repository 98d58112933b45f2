using System.IO.MemoryMappedFiles;
using System.Runtime.InteropServices;

namespace Lexora.Engine;

/// <summary>
/// A sound file, packed or plain. It is mapped, not read, and unpacked as it plays: so even music takes hardly any memory.
/// </summary>
public sealed unsafe class SoundClip : IDisposable
{
    private const int WavHeaderSize = 44;

    /// <summary>Plain samples that are taken at a time.</summary>
    private const int WavBlockLength = 4096;

    private readonly MemoryMappedViewAccessor view;
    private readonly byte* file;
    private readonly int length;
    private readonly bool isFlac;

    /// <exception cref="IOException">The file can't be read.</exception>
    /// <exception cref="InvalidDataException">It is no 16-bit stereo file of the mixer's rate.</exception>
    public SoundClip(string path)
    {
        using var stream = File.OpenRead(path);
        length = (int)Math.Min(stream.Length, int.MaxValue);
        if (length <= WavHeaderSize)
        {
            throw new InvalidDataException($"{path} holds no sound");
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
        if (FlacDecoder.Open(Bytes) is { } packed)
        {
            (Frames, MaxBlockLength, Start) = (packed.Frames, 2 * packed.Block, packed.Start);
            isFlac = true;
            return;
        }

        var numbers = MemoryMarshal.Cast<byte, int>(Bytes[..WavHeaderSize]);
        (Frames, MaxBlockLength, Start) = (
            Math.Min(numbers[10], length - WavHeaderSize) / 4,
            WavBlockLength,
            WavHeaderSize
        );
        if (!Bytes[36..40].SequenceEqual("data"u8) || numbers[6] != Mixer.Rate || Bytes[32] != 4 || Frames <= 0)
        {
            Dispose();
            throw new InvalidDataException($"{path} is no 16-bit stereo sound of {Mixer.Rate} Hz");
        }
    }

    /// <summary>Length in frames of the mixer, each a sample for the left and one for the right.</summary>
    public int Frames { get; }

    /// <summary>The most samples that come at a time.</summary>
    internal int MaxBlockLength { get; }

    /// <summary>Where the sound begins in the file.</summary>
    internal int Start { get; }

    private ReadOnlySpan<byte> Bytes => new(file, length);

    /// <summary>Lets go of the file. No mixer may play it any more.</summary>
    public void Dispose()
    {
        if (!view.SafeMemoryMappedViewHandle.IsClosed)
        {
            view.SafeMemoryMappedViewHandle.ReleasePointer();
            view.Dispose();
        }
    }

    /// <summary>Reads the samples at a place of the file, left and right in turn, and goes on to the next ones.</summary>
    /// <returns>How many there were; 0 at the end.</returns>
    internal int Read(ref int place, Span<short> into)
    {
        if (isFlac)
        {
            return FlacDecoder.Read(Bytes, ref place, into);
        }

        var samples = MemoryMarshal.Cast<byte, short>(Bytes[place..(Start + 4 * Frames)]);
        samples = samples[..Math.Min(samples.Length, into.Length)];
        samples.CopyTo(into);
        place += 2 * samples.Length;
        return samples.Length;
    }
}
