namespace Lexora.Engine;

/// <summary>
/// Sizes that are tried in turn until a text fits its box, largest first. Before a text goes down to the next size it is
/// squeezed to <paramref name="Squeeze"/> of its width at most.
/// </summary>
public sealed record FontSizeSteps(float Squeeze, params float[] Sizes);
