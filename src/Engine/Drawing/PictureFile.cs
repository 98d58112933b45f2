using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Decodes picture files that may be invalid, such as downloaded ones.</summary>
public static class PictureFile
{
    /// <summary>
    /// Maximum number of pixels, several times that of the largest atlas. A file of a few bytes can claim to be of any
    /// size, and decoding it would use up the memory.
    /// </summary>
    private const long MaxPixels = 4096 * 4096;

    /// <summary>Decodes a picture. This is slow, so call it on a worker thread.</summary>
    /// <exception cref="InvalidDataException">The file is not a picture, too large or truncated.</exception>
    public static SKBitmap Read(byte[] file)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data) ?? throw new InvalidDataException("The file is not a picture");
        var width = codec.Info.Width;
        var height = codec.Info.Height;
        if ((long)width * height > MaxPixels)
        {
            throw new InvalidDataException($"A picture of {width} x {height} pixels is too large");
        }

        // Check the result code, because for a truncated picture Skia still returns the upper part.
        var picture = new SKBitmap(new SKImageInfo(width, height));
        if (codec.GetPixels(picture.Info, picture.GetPixels()) is not SKCodecResult.Success and var result)
        {
            picture.Dispose();
            throw new InvalidDataException($"The picture is incomplete: {result}");
        }

        picture.SetImmutable();
        return picture;
    }
}
