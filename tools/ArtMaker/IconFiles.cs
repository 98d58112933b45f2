using System.Buffers.Binary;
using System.Text;

namespace Lexora.ArtMaker;

/// <summary>Writes the game's icon as PNG, as ICO for Windows and as ICNS for macOS.</summary>
internal static class IconFiles
{
    private const int DefaultSize = 256;

    /// <summary>Sizes in pixels with their ICNS type codes.</summary>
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

    public static void Write(string content, string icons)
    {
        Directory.CreateDirectory(content);
        Directory.CreateDirectory(icons);
        File.WriteAllBytes(Path.Combine(content, "icon.png"), Draw(DefaultSize));
        WriteForWindows(Path.Combine(icons, "Lexora.ico"));
        WriteForMac(Path.Combine(icons, "Lexora.icns"));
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
        var offset = 6 + 16 * pictures.Length;
        foreach (var (size, bytes) in pictures)
        {
            // The size has one byte, in which 0 stands for 256.
            file.Write([(byte)size, (byte)size, 0, 0, 1, 0, 32, 0]);
            file.Write(bytes.Length);
            file.Write(offset);
            offset += bytes.Length;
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
        WriteHeader("icns", pictures.Sum(static picture => 8 + picture.Bytes.Length));
        foreach (var (name, bytes) in pictures)
        {
            WriteHeader(name, bytes.Length);
            file.Write(bytes);
        }

        void WriteHeader(string name, int length)
        {
            file.Write(Encoding.ASCII.GetBytes(name));
            file.Write(BinaryPrimitives.ReverseEndianness(8 + length));
        }
    }
}
