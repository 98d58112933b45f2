namespace Lexora.Engine;

/// <summary>Sizes that are tried in turn until a text fits, each at full width and then squeezed.</summary>
public sealed record TextSteps(float Squeeze, params float[] Sizes);
