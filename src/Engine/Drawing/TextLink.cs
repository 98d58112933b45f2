using SkiaSharp;

namespace Lexora.Engine;

/// <summary>A link in a text and its clickable areas, at least one for each line that it covers.</summary>
public sealed record TextLink(string Target, IReadOnlyList<SKRect> Areas);
