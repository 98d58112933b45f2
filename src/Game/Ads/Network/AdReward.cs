namespace Lexora.Services;

/// <summary>Icon and amount of an ad's reward. Both are empty for rewards without an amount.</summary>
public readonly record struct AdReward(string Picture, string Amount);
