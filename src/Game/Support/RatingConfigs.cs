namespace Lexora.Configs;

/// <summary>Settings of the rating request. Empty so far: <see cref="GameplaySettings"/> contains its levels.</summary>
public sealed class RatingConfigs : AbstractConfig;
