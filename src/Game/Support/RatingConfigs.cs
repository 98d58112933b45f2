namespace Lexora.Configs;

/// <summary>
/// Settings of the rating request. Has no values yet. <see cref="GameplaySettings"/> sets the levels after which the
/// game asks for a rating.
/// </summary>
public sealed class RatingConfigs : AbstractConfig;
