using System.Buffers.Binary;
using System.Numerics;

namespace Lexora.Engine;

/// <summary>Unpacks sounds in the FLAC format, as far as 16-bit stereo needs it, one block after another.</summary>
internal static class FlacDecoder
{
    /// <summary>Where the first block can begin.</summary>
    private const int HeaderSize = 42;

    private const int MaxPredictorOrder = 32;

    /// <summary>The longest block that players of streams must know.</summary>
    private const int MaxBlockLength = 16384;

    /// <summary>No block takes more bytes for a sample: plain ones have two. What is read of a block ends there, so a short one is quick.</summary>
    private const int MaxBytesPerSample = 4;

    /// <summary>How the samples before lead to the next, the last one first.</summary>
    private static readonly int[][] FixedPredictors =
    [
        [],
        [1],
        [2, -1],
        [3, -3, 1],
        [4, -6, 4, -1],
    ];

    /// <summary>The length of the sound, of its longest block, and where the first one begins; none when it is no 16-bit stereo sound of the mixer's rate.</summary>
    public static (int Frames, int Block, int Start)? Open(ReadOnlySpan<byte> file)
    {
        if (file.Length < HeaderSize || !file.StartsWith("fLaC"u8) || (file[4] & 0x7F) != 0)
        {
            return null;
        }

        var kind = BinaryPrimitives.ReadUInt64BigEndian(file[18..]);
        var (rate, channels, width, frames) = (
            kind >> 44,
            (kind >> 41 & 7) + 1,
            (kind >> 36 & 31) + 1,
            kind & 0xF_FFFF_FFFF
        );
        var block = BinaryPrimitives.ReadUInt16BigEndian(file[10..]);
        if (
            rate != Mixer.Rate
            || channels != 2
            || width != 16
            || frames is 0 or > int.MaxValue / 2
            || block > MaxBlockLength
        )
        {
            return null;
        }

        var start = 4;
        for (var isLast = false; !isLast && start + 4 <= file.Length; )
        {
            isLast = (file[start] & 0x80) != 0;
            start += 4 + (BinaryPrimitives.ReadInt32BigEndian(file[start..]) & 0xFF_FFFF);
        }

        return ((int)frames, block, start);
    }

    /// <summary>Unpacks the block at a place of the file, and goes on to the next.</summary>
    /// <returns>How many samples it gave; 0 at the end, or where the file is damaged.</returns>
    public static int Read(ReadOnlySpan<byte> file, ref int place, Span<short> into)
    {
        try
        {
            var bits = new BitReader(file[Math.Min(place, file.Length)..]);
            if (bits.IsAtEnd || bits.Read(15) != 0x7FFC)
            {
                return 0;
            }

            bits.Read(1);
            var (sizeKind, rateKind, channels) = (bits.Read(4), bits.Read(4), bits.Read(4));
            bits.Read(4);
            for (var more = BitOperations.LeadingZeroCount(~((uint)bits.Read(8) << 24)); more > 1; more--)
            {
                bits.Read(8);
            }

            var length = sizeKind switch
            {
                1 => 192,
                <= 5 => 576 << (sizeKind - 2),
                6 => bits.Read(8) + 1,
                7 => bits.Read(16) + 1,
                _ => 256 << (sizeKind - 8),
            };
            bits.Read(
                rateKind switch
                {
                    12 => 8,
                    13 or 14 => 16,
                    _ => 0,
                }
            );
            bits.Read(8);
            if (2 * length > into.Length)
            {
                return 0;
            }

            bits.Truncate(HeaderSize + MaxBytesPerSample * 2 * length);
            Span<int> first = stackalloc int[length],
                second = stackalloc int[length];
            ReadChannel(ref bits, first, channels == 9 ? 17 : 16);
            ReadChannel(ref bits, second, channels is 8 or 10 ? 17 : 16);
            for (var n = 0; n < length; n++)
            {
                var (one, other) = (first[n], second[n]);
                (into[2 * n], into[2 * n + 1]) = channels switch
                {
                    8 => ((short)one, (short)(one - other)),
                    9 => ((short)(one + other), (short)other),
                    10 => (
                        (short)((2 * one + (other & 1) + other) >> 1),
                        (short)((2 * one + (other & 1) - other) >> 1)
                    ),
                    _ => ((short)one, (short)other),
                };
            }

            place += bits.Bytes + 2;
            return 2 * length;
        }
        catch (Exception exception) when (exception is ArgumentException or IndexOutOfRangeException)
        {
            return 0;
        }
    }

    private static void ReadChannel(ref BitReader bits, scoped Span<int> samples, int width)
    {
        var kind = bits.Read(8) >> 1;
        switch (kind)
        {
            case 0:
                samples.Fill(bits.ReadSigned(width));
                break;
            case 1:
                ReadVerbatim(ref bits, samples, width);
                break;
            case >= 8 and <= 12:
                ReadVerbatim(ref bits, samples[..(kind - 8)], width);
                ReadResidual(ref bits, samples, kind - 8);
                Restore(samples, FixedPredictors[kind - 8], 0);
                break;
            case >= 32:
                var order = kind - 31;
                ReadVerbatim(ref bits, samples[..order], width);
                var precision = bits.Read(4) + 1;
                var shift = bits.ReadSigned(5);
                Span<int> factors = stackalloc int[MaxPredictorOrder];
                ReadVerbatim(ref bits, factors[..order], precision);
                ReadResidual(ref bits, samples, order);
                Restore(samples, factors[..order], shift);
                break;
            default:
                throw new ArgumentException("There is no such kind of block.");
        }
    }

    private static void ReadVerbatim(ref BitReader bits, scoped Span<int> values, int width)
    {
        foreach (ref var value in values)
        {
            value = bits.ReadSigned(width);
        }
    }

    private static void Restore(Span<int> samples, ReadOnlySpan<int> factors, int shift)
    {
        for (var n = factors.Length; n < samples.Length; n++)
        {
            var led = 0L;
            for (var before = 0; before < factors.Length; before++)
            {
                led += (long)factors[before] * samples[n - 1 - before];
            }

            samples[n] += (int)(led >> shift);
        }
    }

    /// <summary>Reads how far the samples lie from where those before lead.</summary>
    private static void ReadResidual(ref BitReader bits, scoped Span<int> samples, int order)
    {
        var parameterWidth = bits.Read(2) == 0 ? 4 : 5;
        var split = bits.Read(4);
        var (place, length) = (order, samples.Length >> split);
        if (length == 0)
        {
            throw new ArgumentException("The parts of a block are empty.");
        }

        for (var end = length; end <= samples.Length; end += length)
        {
            var parameter = bits.Read(parameterWidth);
            if (parameter == (1 << parameterWidth) - 1)
            {
                var width = bits.Read(5);
                for (; place < end; place++)
                {
                    samples[place] = width > 0 ? bits.ReadSigned(width) : 0;
                }
            }

            for (; place < end; place++)
            {
                var folded = (uint)bits.ReadUnary() << parameter | (uint)bits.Read(parameter);
                samples[place] = (int)(folded >> 1) ^ -(int)(folded & 1);
            }
        }
    }

    private ref struct BitReader(ReadOnlySpan<byte> bytes)
    {
        private ReadOnlySpan<byte> bytes = bytes;
        private int place;

        public readonly bool IsAtEnd => place >> 3 >= bytes.Length;

        /// <summary>The bytes that were begun.</summary>
        public readonly int Bytes => (place + 7) >> 3;

        /// <summary>Leaves out what lies behind so many bytes.</summary>
        public void Truncate(int length) => bytes = bytes[..Math.Min(bytes.Length, length)];

        /// <param name="width">At most 31.</param>
        public int Read(int width)
        {
            var value = (int)(Next() >> 32 >> (32 - width));
            place += width;
            return value;
        }

        public int ReadSigned(int width) => Read(width) << (32 - width) >> (32 - width);

        public int ReadUnary()
        {
            var count = 0;
            while (Next() is var next)
            {
                // Only the bits of whole bytes are known.
                var zeros = Math.Min(BitOperations.LeadingZeroCount(next), 56);
                (count, place) = (count + zeros, place + zeros);
                if (zeros < 56)
                {
                    break;
                }
            }

            place++;
            return count;
        }

        private readonly ulong Next()
        {
            var start = place >> 3;
            if (start >= bytes.Length)
            {
                throw new ArgumentException("The file ends too early.");
            }

            var rest = bytes[start..];
            if (rest.Length >= 8)
            {
                return BinaryPrimitives.ReadUInt64BigEndian(rest) << (place & 7);
            }

            Span<byte> last = stackalloc byte[8];
            rest.CopyTo(last);
            return BinaryPrimitives.ReadUInt64BigEndian(last) << (place & 7);
        }
    }
}
