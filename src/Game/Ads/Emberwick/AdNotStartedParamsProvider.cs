using EmberwickGames.Ads;

namespace Lexora.Services;

/// <summary>Adds the free memory to the event about an ad that failed to start.</summary>
public sealed class AdNotStartedParamsProvider : IAdNotStartedAdditionalParamsProvider
{
    public IReadOnlyDictionary<string, object?> GetAdditionalParams(AdUnitType type, AdNotStartedInfo info) =>
        new Dictionary<string, object?> { ["free_memory"] = FreeMemoryTracker.FreeMemory };
}
