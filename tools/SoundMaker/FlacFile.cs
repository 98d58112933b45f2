using System.Buffers;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Security.Cryptography;

namespace Lexora.SoundMaker;

/// <summary>
/// Writes 16-bit stereo files in the FLAC format. It is lossless, needs a fifth of the space of plain samples, and
/// plays in browsers.
/// </summary>
public static class FlacFile
{
    /// <summary>Stereo samples per block.</summary>
    private const int Block = 4096;

    /// <summary>
    /// The level below which samples at the end of a sound are cut off. The last 10 ms of the remaining sound fade out.
    /// </summary>
    private const double Silence = 0.0005;

    /// <summary>
    /// The samples are rounded to multiples of this value, because nobody hears a smaller difference at the volume of the
    /// game. This saves a fifth of the space. Music has larger steps, because it never pauses.
    /// </summary>
    private const int Step = 4,
        MusicStep = 8;

    /// <summary>Writes a temporary file and renames it, because another build may be copying the old one.</summary>
    public static void Write(string path, Stereo sound)
    {
        var end = sound.Loops ? sound.Length : GetAudibleLength(sound);
        var samples = new short[2 * end];
        var step = sound.Loops ? MusicStep : Step;
        for (var n = 0; n < end; n++)
        {
            var level = short.MaxValue * (sound.Loops ? 1 : Math.Min(1, (end - 1f - n) / Stereo.Frames(0.01)));
            samples[2 * n] = (short)(step * MathF.Round(sound.Left[n] * level / step));
            samples[2 * n + 1] = (short)(step * MathF.Round(sound.Right[n] * level / step));
        }

        var unfinished = $"{path}.{Environment.ProcessId}";
        File.WriteAllBytes(unfinished, Pack(samples));
        File.Move(unfinished, path, overwrite: true);
    }

    /// <param name="samples">Samples of the left and right channel in turn.</param>
    public static byte[] Pack(ReadOnlySpan<short> samples)
    {
        var bits = new BitWriter();
        bits.Write("fLaC"u8);
        bits.Write(0x80, 8); // Marks the last metadata block, which is of the type STREAMINFO.
        bits.Write(34, 24);
        bits.Write(Block, 16);
        bits.Write(Block, 16);
        bits.Write(0, 48); // The minimum and maximum size of a frame are unknown.
        bits.Write(Stereo.Rate, 20);
        bits.Write(1, 3);
        bits.Write(15, 5);
        bits.Write(samples.Length / 2, 36);
        bits.Write(MD5.HashData(MemoryMarshal.AsBytes(samples)));
        var blocks = samples.ToArray().Chunk(Block * 2).AsParallel().AsOrdered().Select(PackBlock);
        return [.. bits.ToArray(), .. blocks.SelectMany(static block => block)];
    }

    private static byte[] PackBlock(short[] samples, int number)
    {
        var bits = new BitWriter();
        var length = samples.Length / 2;
        var left = new int[length];
        var right = new int[length];
        var middle = new int[length];
        var side = new int[length];
        for (var n = 0; n < length; n++)
        {
            left[n] = samples[2 * n];
            right[n] = samples[2 * n + 1];
            middle[n] = (left[n] + right[n]) >> 1;
            side[n] = left[n] - right[n];
        }

        var leftFrame = new Subframe(left, 16);
        var rightFrame = new Subframe(right, 16);
        var middleFrame = new Subframe(middle, 16);
        var sideFrame = new Subframe(side, 17);
        var (channels, first, second) = new (int Channels, Subframe First, Subframe Second)[]
        {
            (1, leftFrame, rightFrame),
            (8, leftFrame, sideFrame),
            (9, sideFrame, rightFrame),
            (10, middleFrame, sideFrame),
        }.MinBy(static pair => pair.First.Size + pair.Second.Size);

        bits.Write(0xFFF8, 16);
        bits.Write(0x78, 8); // The block size follows below, and the sample rate is 32 kHz.
        bits.Write(channels << 4 | 8, 8);
        WriteNumber(bits, number);
        bits.Write(length - 1, 16);
        bits.Write(Checksum(bits.Written, 0x07, 8), 8);
        first.Write(bits);
        second.Write(bits);
        bits.Align();
        bits.Write(Checksum(bits.Written, 0x8005, 16), 16);
        return bits.ToArray();
    }

    /// <summary>Writes a number in the encoding that UTF-8 uses for characters.</summary>
    private static void WriteNumber(BitWriter bits, int number)
    {
        if (number < 0x80)
        {
            bits.Write(number, 8);
        }
        else if (number < 0x800)
        {
            bits.Write(0xC0 | number >> 6, 8);
            bits.Write(0x80 | number & 0x3F, 8);
        }
        else
        {
            bits.Write(0xE0 | number >> 12, 8);
            bits.Write(0x80 | number >> 6 & 0x3F, 8);
            bits.Write(0x80 | number & 0x3F, 8);
        }
    }

    private static int Checksum(ReadOnlySpan<byte> bytes, int polynomial, int width)
    {
        var sum = 0;
        var highestBit = 1 << (width - 1);
        foreach (var value in bytes)
        {
            sum ^= value << (width - 8);
            for (var bit = 0; bit < 8; bit++)
            {
                sum = (sum & highestBit) != 0 ? sum << 1 ^ polynomial : sum << 1;
            }
        }

        return sum & (1 << width) - 1;
    }

    private static int GetAudibleLength(Stereo sound)
    {
        var end = sound.Length;
        while (end > 1 && Math.Abs(sound.Left[end - 1]) < Silence && Math.Abs(sound.Right[end - 1]) < Silence)
        {
            end--;
        }

        return end;
    }

    /// <summary>
    /// One channel of a block, stored as the differences between its samples and a prediction from the samples before
    /// them.
    /// </summary>
    private sealed class Subframe
    {
        private const int MaxOrder = 4;
        private const int MaxPartitionOrder = 6;

        private readonly int[] samples;
        private readonly int width;
        private readonly int order;

        /// <summary>The number of lowest bits that are 0 in all samples and aren't stored.</summary>
        private readonly int emptyBits;

        /// <summary>
        /// The differences from the prediction, starting with the first predicted sample. Positive and negative values
        /// alternate: 0, -1, 1, -2, 2…
        /// </summary>
        private readonly uint[] residual = [];

        /// <summary>The number of partitions is 2 to the power of this value.</summary>
        private readonly int split;

        /// <summary>The Rice parameter of each partition. Empty if all samples are equal.</summary>
        private readonly int[] parameters = [];

        public Subframe(int[] samples, int width)
        {
            emptyBits = BitOperations.TrailingZeroCount(
                samples.Aggregate(1 << (width - 1), static (all, value) => all | value)
            );
            this.samples = samples = [.. samples.Select(value => value >> emptyBits)];
            this.width = width -= emptyBits;
            if (!samples.AsSpan().ContainsAnyExcept(samples[0]))
            {
                Size = width;
                return;
            }

            // Use the prediction order with the smallest residual. The residual of each order consists of the
            // differences between neighboring values in the residual of the previous order.
            var differences = (int[])samples.Clone();
            var smallestSum = Sum(differences);
            residual = Fold(differences);
            for (var next = 1; next <= Math.Min(MaxOrder, samples.Length - 1); next++)
            {
                for (var n = samples.Length - 1; n >= next; n--)
                {
                    differences[n] -= differences[n - 1];
                }

                if (Sum(differences.AsSpan(next)) is var sum && sum < smallestSum)
                {
                    smallestSum = sum;
                    order = next;
                    residual = Fold(differences.AsSpan(next));
                }
            }

            Size = long.MaxValue;
            for (
                var next = 0;
                next <= MaxPartitionOrder && samples.Length % (1 << next) == 0 && samples.Length >> next > order;
                next++
            )
            {
                var found = new int[1 << next];
                var size = 0L;
                for (var part = 0; part < found.Length; part++)
                {
                    (found[part], var bits) = FindRiceParameter(GetPart(next, part));
                    size += bits;
                }

                if (size < Size)
                {
                    Size = size;
                    split = next;
                    parameters = found;
                }
            }

            Size += order * width;
        }

        /// <summary>The approximate number of bits.</summary>
        public long Size { get; }

        public void Write(BitWriter bits)
        {
            if (parameters.Length == 0)
            {
                WriteType(bits, 0);
                bits.Write(samples[0], width);
                return;
            }

            WriteType(bits, 8 | order);
            for (var n = 0; n < order; n++)
            {
                bits.Write(samples[n], width);
            }

            bits.Write(1, 2); // Rice coding with parameters of 5 bits.
            bits.Write(split, 4);
            for (var part = 0; part < parameters.Length; part++)
            {
                var parameter = parameters[part];
                bits.Write(parameter, 5);
                foreach (var value in GetPart(split, part))
                {
                    bits.Write(0, (int)(value >> parameter));
                    bits.Write(1L << parameter | value & (1L << parameter) - 1, parameter + 1);
                }
            }
        }

        private void WriteType(BitWriter bits, int type)
        {
            bits.Write(type, 7);
            bits.Write(emptyBits > 0 ? 1 : 0, 1);
            bits.Write(emptyBits > 0 ? 1 : 0, emptyBits);
        }

        private static long Sum(ReadOnlySpan<int> values)
        {
            var sum = 0L;
            foreach (var value in values)
            {
                sum += Math.Abs(value);
            }

            return sum;
        }

        private static uint[] Fold(ReadOnlySpan<int> values)
        {
            var folded = new uint[values.Length];
            for (var n = 0; n < values.Length; n++)
            {
                folded[n] = (uint)(values[n] << 1 ^ values[n] >> 31);
            }

            return folded;
        }

        /// <summary>Finds the parameter with the smallest size from the average of the values.</summary>
        private static (int Parameter, long Size) FindRiceParameter(ReadOnlySpan<uint> part)
        {
            var sum = 0L;
            foreach (var value in part)
            {
                sum += value;
            }

            var best = (Parameter: 0, Size: long.MaxValue);
            var guess = (int)Math.Log2(Math.Max(1, sum / part.Length));
            for (var parameter = Math.Max(0, guess - 1); parameter <= guess + 1; parameter++)
            {
                // Half of the remainders' range is lost on average.
                var size =
                    5
                    + part.Length * (parameter + 1L)
                    + Math.Max(0, sum - (part.Length * ((1L << parameter) - 1) >> 1) >> parameter);
                best = size < best.Size ? (parameter, size) : best;
            }

            return best;
        }

        /// <summary>
        /// Returns a partition of the residual. The first one is shorter, because the samples that start the prediction
        /// are stored unchanged.
        /// </summary>
        private ReadOnlySpan<uint> GetPart(int split, int part)
        {
            var length = samples.Length >> split;
            return residual.AsSpan(Math.Max(0, part * length - order)..((part + 1) * length - order));
        }
    }

    private sealed class BitWriter
    {
        private readonly ArrayBufferWriter<byte> bytes = new(Block);
        private ulong open;
        private int count;

        public ReadOnlySpan<byte> Written => bytes.WrittenSpan;

        public void Write(ReadOnlySpan<byte> values) => bytes.Write(values);

        /// <summary>Writes the lowest bits of a value, with the most significant bit first.</summary>
        public void Write(long value, int width)
        {
            for (; width > 32; width -= 32)
            {
                Write(value >> (width - 32), 32);
            }

            open = open << width | (ulong)value & (1ul << width) - 1;
            count += width;
            if (count < 8)
            {
                return;
            }

            var target = bytes.GetSpan(8);
            var written = 0;
            for (; count >= 8; count -= 8)
            {
                target[written++] = (byte)(open >> (count - 8));
            }

            bytes.Advance(written);
        }

        /// <summary>Adds zero bits up to the next whole byte.</summary>
        public void Align() => Write(0, (8 - count) % 8);

        public byte[] ToArray() => bytes.WrittenSpan.ToArray();
    }
}
