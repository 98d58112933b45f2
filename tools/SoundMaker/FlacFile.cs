using System.Runtime.InteropServices;
using System.Security.Cryptography;

namespace Lexora.SoundMaker;

/// <summary>
/// Writes 16-bit stereo files in the FLAC format: a fifth as large as the plain samples, none of which is lost, and
/// browsers play them too.
/// </summary>
public static class FlacFile
{
    /// <summary>Frames that are packed together.</summary>
    private const int Block = 4096;

    /// <summary>Below this a tail is cut; the last hundredth of a second fades to nothing.</summary>
    private const double Silence = 0.0005;

    /// <summary>Writes beside the old file and renames over it: another build may be copying it.</summary>
    public static void Write(string path, Stereo sound)
    {
        var end = sound.Loops ? sound.Length : GetAudibleLength(sound);
        var samples = new short[2 * end];
        for (var n = 0; n < end; n++)
        {
            var level = short.MaxValue * (sound.Loops ? 1 : Math.Min(1, (end - 1f - n) / Stereo.Frames(0.01)));
            samples[2 * n] = (short)MathF.Round(sound.Left[n] * level);
            samples[2 * n + 1] = (short)MathF.Round(sound.Right[n] * level);
        }

        var unfinished = $"{path}.{Environment.ProcessId}";
        File.WriteAllBytes(unfinished, Pack(samples));
        File.Move(unfinished, path, overwrite: true);
    }

    /// <param name="samples">Left and right in turn.</param>
    public static byte[] Pack(ReadOnlySpan<short> samples)
    {
        var bits = new BitWriter();
        bits.Write("fLaC"u8);
        bits.Write(0x80, 8); // The only description, and of the sound itself.
        bits.Write(34, 24);
        bits.Write(Block, 16);
        bits.Write(Block, 16);
        bits.Write(0, 48); // The sizes of blocks are not told.
        bits.Write(Stereo.Rate, 20);
        bits.Write(1, 3);
        bits.Write(15, 5);
        bits.Write(samples.Length / 2, 36);
        bits.Write(MD5.HashData(MemoryMarshal.AsBytes(samples)));
        for (var number = 0; number * Block * 2 < samples.Length; number++)
        {
            var rest = samples[(number * Block * 2)..];
            Write(bits, number, rest[..Math.Min(rest.Length, Block * 2)]);
        }

        return bits.ToArray();
    }

    private static void Write(BitWriter bits, int number, ReadOnlySpan<short> samples)
    {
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

        var l = new Subframe(left, 16);
        var r = new Subframe(right, 16);
        var m = new Subframe(middle, 16);
        var s = new Subframe(side, 17);
        var (kind, first, second) = new[] { (1, l, r), (8, l, s), (9, s, r), (10, m, s) }.MinBy(static pair =>
            pair.Item2.Size + pair.Item3.Size
        );

        var start = bits.Length;
        bits.Write(0xFFF8, 16);
        bits.Write(0x78, 8); // The length follows, and the rate is 32 kHz.
        bits.Write(kind << 4 | 8, 8);
        WriteNumber(bits, number);
        bits.Write(length - 1, 16);
        bits.Write(Checksum(bits.From(start), 0x07, 8), 8);
        first.Write(bits);
        second.Write(bits);
        bits.Fill();
        bits.Write(Checksum(bits.From(start), 0x8005, 16), 16);
    }

    /// <summary>As UTF-8 writes a character.</summary>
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
        var top = 1 << (width - 1);
        foreach (var value in bytes)
        {
            sum ^= value << (width - 8);
            for (var bit = 0; bit < 8; bit++)
            {
                sum = (sum & top) != 0 ? sum << 1 ^ polynomial : sum << 1;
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
    /// One channel of a block: how far each sample lies from where those before it lead, in as few bits as that takes.
    /// </summary>
    private sealed class Subframe
    {
        private const int MaxOrder = 4;
        private const int MaxPartitionOrder = 6;

        private readonly int[] samples;
        private readonly int width;
        private readonly int order;
        private readonly int[] residual;
        private readonly int split;
        private readonly int[] parameters = [];

        public Subframe(int[] samples, int width)
        {
            (this.samples, this.width, residual) = (samples, width, samples);
            if (Array.TrueForAll(samples, value => value == samples[0]))
            {
                Size = width;
                return;
            }

            // Each order predicts the differences of the one before.
            var best = Sum(samples);
            var differences = samples;
            for (var next = 1; next <= Math.Min(MaxOrder, samples.Length - 1); next++)
            {
                differences = [.. differences.Skip(1).Zip(differences, static (value, before) => value - before)];
                if (Sum(differences) is var sum && sum < best)
                {
                    best = sum;
                    order = next;
                    residual = differences;
                }
            }

            Size = long.MaxValue;
            for (
                var next = 0;
                next <= MaxPartitionOrder && samples.Length % (1 << next) == 0 && samples.Length >> next > order;
                next++
            )
            {
                var found = Parts(next).Select(static part => FindRiceParameter(part)).ToArray();
                if (found.Sum(static part => part.Size) is var size && size < Size)
                {
                    Size = size;
                    split = next;
                    parameters = [.. found.Select(static part => part.Parameter)];
                }
            }

            Size += order * width;
        }

        public long Size { get; }

        public void Write(BitWriter bits)
        {
            if (parameters.Length == 0)
            {
                bits.Write(0, 8);
                bits.Write(samples[0], width);
                return;
            }

            bits.Write((8 | order) << 1, 8);
            for (var n = 0; n < order; n++)
            {
                bits.Write(samples[n], width);
            }

            bits.Write(1, 2); // Parameters of five bits.
            bits.Write(split, 4);
            foreach (var (parameter, part) in parameters.Zip(Parts(split)))
            {
                bits.Write(parameter, 5);
                foreach (var value in part)
                {
                    var folded = ZigZag(value);
                    bits.Write(0, (int)(folded >> parameter));
                    bits.Write(1, 1);
                    bits.Write(folded, parameter);
                }
            }
        }

        private static long Sum(int[] values) => values.Sum(static value => (long)Math.Abs(value));

        private static uint ZigZag(int value) => (uint)(value << 1 ^ value >> 31);

        private static (int Parameter, long Size) FindRiceParameter(ArraySegment<int> part)
        {
            var middle = Math.Max(1, part.Sum(static value => (long)ZigZag(value)) / Math.Max(1, part.Count));
            var guess = (int)Math.Log2(middle);
            return new[] { Math.Max(0, guess - 1), guess, guess + 1 }
                .Select(parameter => (parameter, 5 + part.Sum(value => (ZigZag(value) >> parameter) + 1 + parameter)))
                .MinBy(static found => found.Item2);
        }

        /// <summary>The first part lacks the samples that are written as they are.</summary>
        private IEnumerable<ArraySegment<int>> Parts(int split)
        {
            var length = samples.Length >> split;
            return Enumerable
                .Range(0, 1 << split)
                .Select(part =>
                    part == 0
                        ? new ArraySegment<int>(residual, 0, length - order)
                        : new ArraySegment<int>(residual, part * length - order, length)
                );
        }
    }

    private sealed class BitWriter
    {
        private readonly List<byte> bytes = [];
        private ulong open;
        private int count;

        public int Length => bytes.Count;

        public ReadOnlySpan<byte> From(int start) => CollectionsMarshal.AsSpan(bytes)[start..];

        public void Write(ReadOnlySpan<byte> values)
        {
            foreach (var value in values)
            {
                Write(value, 8);
            }
        }

        /// <summary>Writes the lowest bits of a value, the highest of them first.</summary>
        public void Write(long value, int width)
        {
            for (; width > 32; width -= 32)
            {
                Write(value >> (width - 32), 32);
            }

            open = open << width | (ulong)value & (1ul << width) - 1;
            for (count += width; count >= 8; count -= 8)
            {
                bytes.Add((byte)(open >> (count - 8)));
            }
        }

        /// <summary>Goes on with a whole byte.</summary>
        public void Fill() => Write(0, (8 - count) % 8);

        public byte[] ToArray() => [.. bytes];
    }
}
