using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// One path of a picture in a box of 100 around 0,0: filled, or drawn as a round line where <paramref name="Line"/> is
/// given, or both. Without a colour it takes the tint.
/// </summary>
public sealed record PicturePart(string Path, float Line = 0, bool Filled = false, SKColor? Colour = null);
