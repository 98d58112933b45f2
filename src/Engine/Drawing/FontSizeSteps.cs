namespace Lexora.Engine;

/// <summary>
/// Font sizes that are tried in turn until a text fits its box, largest first. Before the next smaller size is tried,
/// the letters are narrowed down to <paramref name="Squeeze"/> of their width.
/// </summary>
public sealed record FontSizeSteps(float Squeeze, params float[] Sizes);
