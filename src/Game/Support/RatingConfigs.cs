namespace Lexora.Configs;

/// <summary>The settings of the rating request, which so far needs none of its own.</summary>
public sealed class RatingConfigs : AbstractConfig;
