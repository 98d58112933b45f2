using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Unpacks pictures that came from outside.</summary>
public static class PictureFile
{
    /// <summary>Several times the largest atlas. A few bytes can say that they are a picture of any size.</summary>
    private const long MaxPixels = 4096 * 4096;

    /// <summary>It takes its time, so it is for another thread than the game's.</summary>
    /// <exception cref="InvalidDataException">The file is no picture, is too large, or isn't whole.</exception>
    public static SKBitmap Read(byte[] file)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data) ?? throw new InvalidDataException("The file is no picture");
        var (width, height) = (codec.Info.Width, codec.Info.Height);
        if ((long)width * height > MaxPixels)
        {
            throw new InvalidDataException($"A picture of {width} x {height} pixels is too large");
        }

        // Of a picture that was cut off there would be the upper part, without a word of the rest.
        var whole = new SKBitmap(new SKImageInfo(width, height));
        if (codec.GetPixels(whole.Info, whole.GetPixels()) is not SKCodecResult.Success and var result)
        {
            whole.Dispose();
            throw new InvalidDataException($"The picture isn't whole: {result}");
        }

        whole.SetImmutable();
        return whole;
    }
}
