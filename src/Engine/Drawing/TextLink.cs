using SkiaSharp;

namespace Lexora.Engine;

/// <summary>A link inside a text and the areas that react to the pointer, one for each line it runs over.</summary>
public sealed record TextLink(string Target, IReadOnlyList<SKRect> Areas);
