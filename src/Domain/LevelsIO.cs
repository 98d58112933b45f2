using System.Buffers.Binary;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

/// <summary>Level collections between packed bytes and text, and the stamp of a level's words.</summary>
public static class LevelsIO
{
    /// <summary>A collection of ten thousand levels stays well below this; a larger one is a broken or hostile file.</summary>
    public const int MaxUnpackedSize = 64 * 1024 * 1024;

    /// <summary>The head, an empty block, and the checksum and size of nothing: a stream that is given nothing writes none of it.</summary>
    private static ReadOnlySpan<byte> EmptyGzip => [0x1F, 0x8B, 8, 0, 0, 0, 0, 0, 0, 255, 3, 0, 0, 0, 0, 0, 0, 0, 0, 0];

    /// <summary>Unpacks gzip; an <see cref="InvalidDataException"/> for anything else, for a part of it, and for more than the limit.</summary>
    public static byte[] DecompressGzip(byte[] gzBytes, int maxUnpackedSize = MaxUnpackedSize)
    {
        // Whole ones say last how large they are unpacked. Without that, the stream would take the end of one that was cut off for its end.
        if (gzBytes.Length <= sizeof(uint))
        {
            throw new InvalidDataException("Packed levels are cut off");
        }

        var size = BinaryPrimitives.ReadUInt32LittleEndian(gzBytes.AsSpan(^sizeof(uint)..));
        if (size > maxUnpackedSize)
        {
            throw new InvalidDataException($"Unpacked levels are larger than {maxUnpackedSize} bytes");
        }

        var unpacked = new byte[size];
        using var gzip = new GZipStream(new MemoryStream(gzBytes), CompressionMode.Decompress);
        return
            gzip.ReadAtLeast(unpacked, unpacked.Length, throwOnEndOfStream: false) == unpacked.Length
            && gzip.ReadByte() < 0
            ? unpacked
            : throw new InvalidDataException("Packed levels don't have the size that they say");
    }

    public static byte[] CompressGzip(string? json)
    {
        if (string.IsNullOrEmpty(json))
        {
            return [.. EmptyGzip];
        }

        using var packed = new MemoryStream();
        using (var gzip = new GZipStream(packed, CompressionLevel.SmallestSize))
        {
            gzip.Write(Encoding.UTF8.GetBytes(json));
        }

        return packed.ToArray();
    }

    public static string Sha256Hex(byte[] data) => Convert.ToHexStringLower(SHA256.HashData(data));

    /// <summary>The stamp that tells a saved board whether its level still has the same words.</summary>
    public static string ComputeLevelWordsSHA(string? wordsRaw) =>
        string.IsNullOrEmpty(wordsRaw) ? "" : Sha256Hex(Encoding.UTF8.GetBytes(wordsRaw));
}
