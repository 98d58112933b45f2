using System.Buffers.Binary;
using System.Numerics;

namespace Lexora.Engine;

/// <summary>Decodes 16-bit stereo sounds in the FLAC format, one block after another.</summary>
internal static class FlacDecoder
{
    /// <summary>Smallest offset at which the first block can start.</summary>
    private const int HeaderSize = 42;

    private const int MaxPredictorOrder = 32;

    /// <summary>Maximum number of samples in a block of a streamable FLAC file.</summary>
    private const int MaxBlockLength = 16384;

    /// <summary>
    /// Maximum number of bytes to read for each sample. An uncompressed sample has two bytes. With this limit, decoding
    /// damaged data takes no longer than decoding valid data.
    /// </summary>
    private const int MaxBytesPerSample = 4;

    /// <summary>Coefficients that predict a sample from the previous ones, starting with the latest.</summary>
    private static readonly int[][] FixedPredictors =
    [
        [],
        [1],
        [2, -1],
        [3, -3, 1],
        [4, -6, 4, -1],
    ];

    /// <summary>
    /// Returns the number of frames, the maximum length of a block and the offset of the first block. Null if the file
    /// is not a 16-bit stereo sound at the mixer's sample rate.
    /// </summary>
    public static (int Frames, int Block, int Start)? Open(ReadOnlySpan<byte> file)
    {
        if (file.Length < HeaderSize || !file.StartsWith("fLaC"u8) || (file[4] & 0x7F) != 0)
        {
            return null;
        }

        var info = BinaryPrimitives.ReadUInt64BigEndian(file[18..]);
        var rate = info >> 44;
        var channels = (info >> 41 & 7) + 1;
        var width = (info >> 36 & 31) + 1;
        var frames = info & 0xF_FFFF_FFFF;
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

    /// <summary>Decodes the block at an offset of the file and advances the offset to the next block.</summary>
    /// <returns>Number of decoded samples; 0 at the end or if the file is damaged.</returns>
    public static int Read(ReadOnlySpan<byte> file, ref int position, Span<short> into)
    {
        try
        {
            var bits = new BitReader(file[Math.Min(position, file.Length)..]);
            if (bits.IsAtEnd || bits.Read(15) != 0x7FFC)
            {
                return 0;
            }

            bits.Read(1);
            var sizeKind = bits.Read(4);
            var rateKind = bits.Read(4);
            var channels = bits.Read(4);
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
                var one = first[n];
                var other = second[n];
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

            position += bits.Bytes + 2;
            return 2 * length;
        }
        catch (Exception exception) when (exception is ArgumentException or IndexOutOfRangeException)
        {
            return 0;
        }
    }

    private static void ReadChannel(ref BitReader bits, scoped Span<int> samples, int width)
    {
        var type = bits.Read(7);
        // The number of lowest bits that are 0 in all samples and aren't stored.
        var emptyBits = bits.Read(1) == 0 ? 0 : bits.ReadUnary() + 1;
        width -= emptyBits;
        if (width <= 0)
        {
            throw new ArgumentException("The samples have no bits.");
        }

        switch (type)
        {
            case 0:
                samples.Fill(bits.ReadSigned(width));
                break;
            case 1:
                ReadVerbatim(ref bits, samples, width);
                break;
            case >= 8 and <= 12:
                ReadVerbatim(ref bits, samples[..(type - 8)], width);
                ReadResidual(ref bits, samples, type - 8);
                Restore(samples, FixedPredictors[type - 8]);
                break;
            case >= 32:
                var order = type - 31;
                ReadVerbatim(ref bits, samples[..order], width);
                var precision = bits.Read(4) + 1;
                var shift = bits.ReadSigned(5);
                Span<int> factors = stackalloc int[MaxPredictorOrder];
                ReadVerbatim(ref bits, factors[..order], precision);
                ReadResidual(ref bits, samples, order);
                Restore(samples, factors[..order], shift);
                break;
            default:
                throw new ArgumentException("Unknown type of subframe.");
        }

        foreach (ref var sample in emptyBits > 0 ? samples : [])
        {
            sample <<= emptyBits;
        }
    }

    private static void ReadVerbatim(ref BitReader bits, scoped Span<int> values, int width)
    {
        foreach (ref var value in values)
        {
            value = bits.ReadSigned(width);
        }
    }

    /// <summary>
    /// Adds the predictions of a predictor with at most four factors. This is most of the work while music plays, so it
    /// keeps the previous samples in local variables.
    /// </summary>
    private static void Restore(Span<int> samples, ReadOnlySpan<int> factors)
    {
        Span<int> allFactors = stackalloc int[4];
        Span<int> previous = stackalloc int[4];
        factors.CopyTo(allFactors);
        samples[..factors.Length].CopyTo(previous);
        previous[..factors.Length].Reverse();
        var (factor1, factor2, factor3, factor4) = (allFactors[0], allFactors[1], allFactors[2], allFactors[3]);
        var (first, second, third, fourth) = (previous[0], previous[1], previous[2], previous[3]);
        foreach (ref var sample in samples[factors.Length..])
        {
            sample += factor1 * first + factor2 * second + factor3 * third + factor4 * fourth;
            fourth = third;
            third = second;
            second = first;
            first = sample;
        }
    }

    private static void Restore(Span<int> samples, ReadOnlySpan<int> factors, int shift)
    {
        for (var n = factors.Length; n < samples.Length; n++)
        {
            var prediction = 0L;
            for (var before = 0; before < factors.Length; before++)
            {
                prediction += (long)factors[before] * samples[n - 1 - before];
            }

            samples[n] += (int)(prediction >> shift);
        }
    }

    /// <summary>Reads the differences between the samples and their predictions.</summary>
    private static void ReadResidual(ref BitReader bits, scoped Span<int> samples, int order)
    {
        var parameterWidth = bits.Read(2) == 0 ? 4 : 5;
        var split = bits.Read(4);
        var position = order;
        var length = samples.Length >> split;
        if (length == 0)
        {
            throw new ArgumentException("The partitions of a block are empty.");
        }

        for (var end = length; end <= samples.Length; end += length)
        {
            var parameter = bits.Read(parameterWidth);
            if (parameter == (1 << parameterWidth) - 1)
            {
                var width = bits.Read(5);
                for (; position < end; position++)
                {
                    samples[position] = width > 0 ? bits.ReadSigned(width) : 0;
                }
            }

            for (; position < end; position++)
            {
                var zigzag = bits.ReadRice(parameter);
                samples[position] = (int)(zigzag >> 1) ^ -(int)(zigzag & 1);
            }
        }
    }

    private ref struct BitReader(ReadOnlySpan<byte> bytes)
    {
        private ReadOnlySpan<byte> bytes = bytes;
        private int position;

        public readonly bool IsAtEnd => position >> 3 >= bytes.Length;

        /// <summary>Number of bytes that were read at least partly.</summary>
        public readonly int Bytes => (position + 7) >> 3;

        /// <summary>Ignores everything after this number of bytes.</summary>
        public void Truncate(int length) => bytes = bytes[..Math.Min(bytes.Length, length)];

        /// <param name="width">Number of bits, at most 31.</param>
        public int Read(int width)
        {
            var value = (int)(Next() >> 32 >> (32 - width));
            position += width;
            return value;
        }

        public int ReadSigned(int width) => Read(width) << (32 - width) >> (32 - width);

        /// <summary>Reads a number whose upper bits are in unary notation.</summary>
        /// <param name="parameter">Number of lower bits.</param>
        public uint ReadRice(int parameter)
        {
            var next = Next();
            var zeros = BitOperations.LeadingZeroCount(next);
            if (zeros + 1 + parameter > 56)
            {
                return (uint)ReadUnary() << parameter | (uint)Read(parameter);
            }

            // Usually the whole number is within the next 56 bits, which are always valid.
            position += zeros + 1 + parameter;
            return (uint)zeros << parameter | (uint)(next << zeros << 1 >> 1 >> (63 - parameter));
        }

        public int ReadUnary()
        {
            var count = 0;
            while (Next() is var next)
            {
                // Next() returns 64 bits, but only the first 56 of them are always valid. So count at most 56 zeros at
                // a time.
                var zeros = Math.Min(BitOperations.LeadingZeroCount(next), 56);
                count += zeros;
                position += zeros;
                if (zeros < 56)
                {
                    break;
                }
            }

            position++;
            return count;
        }

        private readonly ulong Next()
        {
            var start = position >> 3;
            if (start >= bytes.Length)
            {
                throw new ArgumentException("The file ends too early.");
            }

            var rest = bytes[start..];
            if (rest.Length >= 8)
            {
                return BinaryPrimitives.ReadUInt64BigEndian(rest) << (position & 7);
            }

            Span<byte> last = stackalloc byte[8];
            rest.CopyTo(last);
            return BinaryPrimitives.ReadUInt64BigEndian(last) << (position & 7);
        }
    }
}
