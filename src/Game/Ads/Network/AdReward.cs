namespace Lexora.Services;

/// <summary>What an advert brings, as a picture and an amount. Some bring neither.</summary>
public readonly record struct AdReward(string Picture, string Amount);
