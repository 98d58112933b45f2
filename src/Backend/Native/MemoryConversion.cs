/*
 * Copies bytes, texts and numbers out of native memory into managed arrays, so the results stay
 * valid after the caller frees its memory.
 */
using System.Runtime.InteropServices;
using Skyloom.Memory;

namespace Skyloom.Proto;

/// <summary>Copies data from native callers. A length that is too large for an array causes an exception.</summary>
public static class MemoryConversion
{
    public static byte[] DecodeFromBytes(nint address, nuint size)
    {
        // The checked cast throws for sizes above 2,147,483,647 instead of wrapping to a wrong
        // length.
        var bytes = new byte[checked((int)size)];
        Marshal.Copy(address, bytes, 0, bytes.Length);
        return bytes;
    }

    public static T DecodeFromBytes<T>(MessageParser<T> parser, nint address, nuint size)
        where T : IMessage<T> => parser.ParseFrom(DecodeFromBytes(address, size));

    /// <summary>
    /// Reads an array of pointers: with 8-byte pointers, entry 2 is at offset 16. A null entry
    /// becomes an empty text.
    /// </summary>
    public static string[] ReadUtf8StringArray(nint address, int count) =>
        address == 0
            ? []
            :
            [
                .. Enumerable
                    .Range(0, count)
                    .Select(i => Interop.PtrToStringUtf8(Marshal.ReadIntPtr(address, i * nint.Size))),
            ];

    public static long[] ReadInt64Array(nint address, int count)
    {
        var numbers = new long[address == 0 ? 0 : count];
        // Marshal.Copy rejects a null address, so an absent array must skip it.
        if (numbers.Length > 0)
        {
            Marshal.Copy(address, numbers, 0, count);
        }

        return numbers;
    }
}
