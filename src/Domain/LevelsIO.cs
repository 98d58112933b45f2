using System.Buffers.Binary;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

/// <summary>Compresses and decompresses level collections, and computes the hash of a level's words.</summary>
public static class LevelsIO
{
    /// <summary>
    /// The maximum size of an uncompressed collection, in bytes. Ten thousand levels need far less, so a larger file is
    /// damaged or malicious.
    /// </summary>
    public const int MaxUnpackedSize = 64 * 1024 * 1024;

    /// <summary>
    /// A complete gzip file without content: header, empty block, checksum and size. GZipStream doesn't write any of
    /// this if there is no input.
    /// </summary>
    private static ReadOnlySpan<byte> EmptyGzip => [0x1F, 0x8B, 8, 0, 0, 0, 0, 0, 0, 255, 3, 0, 0, 0, 0, 0, 0, 0, 0, 0];

    /// <summary>
    /// Decompresses gzip data. Throws an <see cref="InvalidDataException"/> if it is invalid, truncated or too large.
    /// </summary>
    public static byte[] DecompressGzip(byte[] gzBytes, int maxUnpackedSize = MaxUnpackedSize)
    {
        // The last bytes of a gzip file contain the uncompressed size. Without checking it, GZipStream would accept a
        // truncated file.
        if (gzBytes.Length <= sizeof(uint))
        {
            throw new InvalidDataException("The compressed levels are truncated");
        }

        var size = BinaryPrimitives.ReadUInt32LittleEndian(gzBytes.AsSpan(^sizeof(uint)..));
        if (size > maxUnpackedSize)
        {
            throw new InvalidDataException($"The uncompressed levels are larger than {maxUnpackedSize} bytes");
        }

        var unpacked = new byte[size];
        using var gzip = new GZipStream(new MemoryStream(gzBytes), CompressionMode.Decompress);
        return
            gzip.ReadAtLeast(unpacked, unpacked.Length, throwOnEndOfStream: false) == unpacked.Length
            && gzip.ReadByte() < 0
            ? unpacked
            : throw new InvalidDataException("The uncompressed levels don't have the expected size");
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

    /// <summary>Returns the hash by which a saved board is matched with its level's words.</summary>
    public static string ComputeLevelWordsSHA(string? wordsRaw) =>
        string.IsNullOrEmpty(wordsRaw) ? "" : Sha256Hex(Encoding.UTF8.GetBytes(wordsRaw));
}
