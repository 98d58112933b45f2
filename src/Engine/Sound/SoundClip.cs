using System.IO.MemoryMappedFiles;
using System.Runtime.InteropServices;

namespace Lexora.Engine;

/// <summary>A sound file. It is mapped, not read: the system brings its parts from the disk as they play, so music streams.</summary>
public sealed unsafe class SoundClip
{
    private const int HeaderSize = 44;

    private readonly MemoryMappedViewAccessor view;
    private readonly short* samples;

    /// <exception cref="IOException">The file can't be read.</exception>
    /// <exception cref="InvalidDataException">It is no 16-bit stereo file of the mixer's rate.</exception>
    public SoundClip(string path)
    {
        Span<byte> header = stackalloc byte[HeaderSize];
        using var stream = File.OpenRead(path);
        stream.ReadAtLeast(header, HeaderSize, throwOnEndOfStream: false);
        var numbers = MemoryMarshal.Cast<byte, int>(header);
        Frames = (int)Math.Min(numbers[10], stream.Length - HeaderSize) / 4;
        if (!header[36..40].SequenceEqual("data"u8) || numbers[6] != Mixer.Rate || header[32] != 4 || Frames <= 0)
        {
            throw new InvalidDataException($"{path} is no 16-bit stereo sound of {Mixer.Rate} Hz");
        }

        using var file = MemoryMappedFile.CreateFromFile(
            stream, null, 0, MemoryMappedFileAccess.Read, HandleInheritability.None, leaveOpen: false);
        view = file.CreateViewAccessor(0, 0, MemoryMappedFileAccess.Read);
        byte* start = null;
        view.SafeMemoryMappedViewHandle.AcquirePointer(ref start);
        samples = (short*)(start + HeaderSize);
    }

    /// <summary>Length in frames of the mixer, each a sample for the left and one for the right.</summary>
    public int Frames { get; }

    internal ReadOnlySpan<short> Samples => new(samples, Frames * 2);
}
