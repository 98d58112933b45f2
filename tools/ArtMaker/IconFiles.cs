using System.Buffers.Binary;
using System.Text;

namespace Lexora.ArtMaker;

/// <summary>Writes the game's icon in the file formats of Windows and macOS.</summary>
internal static class IconFiles
{
    private const int DefaultSize = 256;

    /// <summary>The sizes in an icon file for macOS, with the names that the format gives them.</summary>
    private static readonly (int Size, string Name)[] MacSizes =
    [
        (32, "ic11"),
        (64, "ic12"),
        (128, "ic07"),
        (256, "ic08"),
        (512, "ic09"),
        (1024, "ic10"),
    ];

    private static readonly int[] WindowsSizes = [16, 24, 32, 48, 64, 256];

    public static void Write(string content, string others)
    {
        Directory.CreateDirectory(content);
        Directory.CreateDirectory(others);
        File.WriteAllBytes(Path.Combine(content, "icon.png"), Draw(DefaultSize));
        WriteForWindows(Path.Combine(others, "Lexora.ico"));
        WriteForMac(Path.Combine(others, "Lexora.icns"));
    }

    private static byte[] Draw(int side)
    {
        using var surface = SKSurface.Create(new SKImageInfo(side, side, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Scale((float)side / AppIcon.Side);
        AppIcon.Draw(surface.Canvas);
        using var picture = surface.Snapshot().Encode(SKEncodedImageFormat.Png, 100);
        return picture.ToArray();
    }

    private static void WriteForWindows(string path)
    {
        var pictures = WindowsSizes.Select(static size => (Size: size, Bytes: Draw(size))).ToArray();
        using var file = new BinaryWriter(File.Create(path));
        file.Write([0, 0, 1, 0, (byte)pictures.Length, 0]);
        var place = 6 + 16 * pictures.Length;
        foreach (var (size, bytes) in pictures)
        {
            // The size has one byte. The format defines 0 as 256.
            file.Write([(byte)size, (byte)size, 0, 0, 1, 0, 32, 0]);
            file.Write(bytes.Length);
            file.Write(place);
            place += bytes.Length;
        }

        foreach (var (_, bytes) in pictures)
        {
            file.Write(bytes);
        }
    }

    private static void WriteForMac(string path)
    {
        var pictures = MacSizes.Select(static kind => (kind.Name, Bytes: Draw(kind.Size))).ToArray();
        using var file = new BinaryWriter(File.Create(path));
        Begin("icns", pictures.Sum(static picture => 8 + picture.Bytes.Length));
        foreach (var (name, bytes) in pictures)
        {
            Begin(name, bytes.Length);
            file.Write(bytes);
        }

        void Begin(string name, int length)
        {
            file.Write(Encoding.ASCII.GetBytes(name));
            file.Write(BinaryPrimitives.ReverseEndianness(8 + length));
        }
    }
}
