namespace Lexora.Engine;

/// <summary>
/// Font sizes to try until a text fits its box, largest first. At each size, the letters are also narrowed, down to the
/// fraction <paramref name="Squeeze"/> of their width, before the next size is tried.
/// </summary>
public sealed record FontSizeSteps(float Squeeze, params float[] Sizes);
