using EmberwickGames.Ads;

namespace Lexora.Services;

/// <summary>Tells with every advert that did not start how much memory there was.</summary>
public sealed class AdNotStartedParamsProvider : IAdNotStartedAdditionalParamsProvider
{
    public IReadOnlyDictionary<string, object?> GetAdditionalParams(AdUnitType type, AdNotStartedInfo info) =>
        new Dictionary<string, object?> { ["free_memory"] = FreeMemoryTracker.FreeMemory };
}
