/*
 * Requests the player's feature flags, linked settings, custom properties and the time from the
 * backend, and keeps the flags and linked settings for the game to read. GetUserSegmentInfo does
 * the main work: it merges a response into _featureFlags, replaces LinkedConfigs and then raises
 * FeatureFlagChanged for the values that differ. It runs during the sign-in and again when the
 * server reports an update. Readers go through GetFeatureFlag, where a debug link takes precedence
 * over the stored value. The client must have been created before anything is requested.
 */
using Skyloom;
using Skyloom.Joybay.Account;
using Skyloom.Joybay.Personalization;

namespace Lexora.Services;

/// <content>
/// Data that the backend provides: segment, feature flags, linked settings, time and user properties.
/// </content>
public partial class SkyloomService
{
    private const string SegmentFlag = "segment";
    private const string CreativeSegmentFlag = "creative-segment";
    private const string LINKED_CONFIGS_KEY = "linked_configs";
    private const double GET_TIME_TIMEOUT_SECONDS = 8;

    /// <summary>
    /// Responses only add or overwrite entries. A flag that is missing from a response keeps its
    /// last value, and these two are "default" until the backend sends something else.
    /// </summary>
    private readonly Dictionary<string, string> _featureFlags = new()
    {
        [SegmentFlag] = "default",
        [CreativeSegmentFlag] = "default",
    };

    public string? SegmentName => GetFeatureFlag(SegmentFlag);

    public string? CreativeSegmentName => GetFeatureFlag(CreativeSegmentFlag);

    /// <summary>
    /// Replaced as a whole by each successful response, and null if that has no linked settings or
    /// they can't be read. A failed request leaves the old ones in place.
    /// </summary>
    public LinkedConfigVariant[]? LinkedConfigs { get; private set; }

    /// <summary>
    /// Time (UTC) at which <see cref="LinkedConfigs"/> were requested, from the clock of the machine.
    /// </summary>
    public DateTime LinkedConfigsTime { get; private set; }

    /// <summary>Returns the value of a feature flag. A debug link can override it.</summary>
    public string? GetFeatureFlag(string featureFlag) =>
        DeepLinkController.Instance.GetDebugModeArgument(featureFlag) is { Length: > 0 } requested
            ? requested
            : _featureFlags.GetValueOrDefault(featureFlag);

    /// <summary>Requests the backend's time. The result is reported by <see cref="OnTimeReceived"/>.</summary>
    public void GetTime() => RequestTime().Forget();

    /// <summary>
    /// Requests the player's custom properties. The result is reported by <see cref="OnCustomUserPropertiesReceived"/>
    /// or <see cref="OnCustomUserPropertiesFailed"/>.
    /// </summary>
    [Unused]
    public void GetCustomUserProperties() => RequestCustomUserProperties().Forget();

    /// <summary>Returns the backend's time; null if the request fails.</summary>
    public async Task<DateTime?> GetServerTime()
    {
        // A timeout, a failed response and an exception all end in null, so the caller has to
        // choose the fallback, as RequestTime does.
        try
        {
            var request = SDK!.Joybay.System.RequestTime();
            if (!await Frame.Within(request, GET_TIME_TIMEOUT_SECONDS, Destruction))
            {
                LogService.LogWarning(
                    $"{LOG_TAG} SDK GetTime timed out after {GET_TIME_TIMEOUT_SECONDS}s, falling back to device time"
                );
                return null;
            }

            var outcome = await request;
            if (outcome.IsOk)
            {
                Log.Info($"{LOG_TAG} SDK GetTime executed with no errors. Result: {outcome.Value}");
                // Set only here and not reset, so a later failed request doesn't change it.
                HasServerTime = true;
                return outcome.Value.UtcNow;
            }

            LogService.LogWarning(
                $"{LOG_TAG} SDK GetTime failed, falling back to device time: {outcome.Status.Kind} - {outcome.ErrorReport}"
            );
        }
        catch (Exception exception) when (!IsDestroyed)
        {
            LogService.LogWarning(
                $"{LOG_TAG} SDK GetTime threw, falling back to device time: {exception.GetType().Name} - {exception.WithStackTrace()}"
            );
        }

        return null;
    }

    private async Task GetUserSegmentInfo()
    {
        Log.Info($"{LOG_TAG} GetUserSegmentInfo event");
        // Taken before the request, so that LinkedConfigsTime doesn't include the time spent
        // waiting for the response.
        var requestTime = Clock.UtcNow;
        var outcome = await SDK!.Joybay.Personalization.All();
        // Returns before anything is changed, so the flags and linked settings of the last
        // successful response stay in use.
        if (!outcome.IsOk)
        {
            LogService.LogError($"{LOG_TAG} Personalization.All failed: {outcome.Status.Kind} - {outcome.ErrorReport}");
            return;
        }

        // Read the old flags only after the request. If another response has changed them in the meantime, these
        // changes were already reported.
        var previousFlags = GetEffectiveFeatureFlags();
        Log.Info($"{LOG_TAG} User segment info: {outcome.Value}");
        foreach (var variation in outcome.Value.FeatureFlags ?? [])
        {
            // Entries without a key, or whose value is empty or has no text form, are skipped and
            // don't erase the stored value.
            if (variation.Key is { } key && SkyloomValues.AsString(variation) is { Length: > 0 } value)
            {
                _featureFlags[key] = value;
            }
        }

        LinkedConfigs = GetLinkedConfigs(outcome.Value.Configs ?? []);
        LinkedConfigsTime = requestTime;
        Log.Info($"{LOG_TAG} User segment info: {SegmentName} - {LinkedConfigs?.Length} linked configs");
        // Comes last, so that listeners which read LinkedConfigs find the settings of the same
        // response.
        NotifyChangedFeatureFlags(previousFlags);
    }

    /// <summary>
    /// Takes a copy of the values as GetFeatureFlag returns them, debug links included. If a link
    /// overrides "segment", a new value from the backend leaves the effective value unchanged and
    /// isn't reported.
    /// </summary>
    private Dictionary<string, string?> GetEffectiveFeatureFlags() =>
        _featureFlags.Keys.ToDictionary(static key => key, GetFeatureFlag);

    private void NotifyChangedFeatureFlags(Dictionary<string, string?> previousFlags)
    {
        foreach (var (key, value) in GetEffectiveFeatureFlags())
        {
            // A flag that wasn't known before isn't in previousFlags, so it is reported as
            // changed, with an old value of null in the log. If "segment" goes from "default" to
            // "b", it is reported with "b"; if it stays "default", it is skipped.
            if (previousFlags.TryGetValue(key, out var old) && old == value)
            {
                continue;
            }

            Log.Info($"{LOG_TAG} Feature flag changed: '{key}' - '{old}' -> '{value}'");
            // Passes on the value found by this comparison, even if another response changes the
            // flag before the event is raised.
            DispatcherHelper.InvokeAsync(() => FeatureFlagChanged?.Invoke(key, value));
        }
    }

    /// <summary>
    /// Exceptions are caught here so that unreadable linked settings don't keep GetUserSegmentInfo
    /// from reporting the changed flags.
    /// </summary>
    private static LinkedConfigVariant[]? GetLinkedConfigs(IReadOnlyList<PersonalizedConfig> configs)
    {
        try
        {
            // The query is lazy, so only the first entry with the key is read. Without one, the
            // result is null.
            return configs
                .Where(static config => config.Key == LINKED_CONFIGS_KEY)
                .Select(ReadLinkedConfigs)
                .FirstOrDefault();
        }
        catch (Exception exception)
        {
            Log.Exception(exception, $"{LOG_TAG} Failed to read the linked configs");
            return null;
        }
    }

    /// <summary>
    /// Reads the linked settings, which the backend sends either as JSON text or as a list of structs.
    /// </summary>
    private static LinkedConfigVariant[]? ReadLinkedConfigs(PersonalizedConfig config) =>
        SkyloomValues.Read(config.Value.It<string>) switch
        {
            null => config.Value.It(JsonRecord.Read<LinkedConfigVariant[]>),
            "" => null,
            var text => JsonRecord.Read<LinkedConfigVariant[]>(text),
        };

    private void OnPersonalizationUpdated()
    {
        Log.Info($"{LOG_TAG} Personalization updated by the server");
        // Moves the refresh to the main thread, where the flags can be changed without a lock.
        DispatcherHelper.InvokeAsync(() => RefreshUserSegmentInfo().Forget());
    }

    /// <summary>
    /// Nobody awaits this refresh, so it logs exceptions itself. Unlike SafeGetUserSegmentInfo, it
    /// has no timeout, because nothing waits for it.
    /// </summary>
    private async Task RefreshUserSegmentInfo()
    {
        try
        {
            await GetUserSegmentInfo();
        }
        catch (Exception exception)
        {
            LogService.LogException(exception);
        }
    }

    private async Task RequestTime()
    {
        Log.Info($"{LOG_TAG} SDK GetTime event");
        var serverTime = await GetServerTime();
        // The machine's clock is read when the event is raised, not when the request failed, so
        // the fallback time isn't outdated by the dispatch.
        DispatcherHelper.InvokeAsync(() => OnTimeReceived?.Invoke(serverTime ?? Clock.UtcNow));
    }

    private async Task RequestCustomUserProperties()
    {
        Log.Info($"{LOG_TAG} SDK GetCustomUserProperties event");
        Outcome<IReadOnlyList<AccountUserProperty>, ApiError> outcome;
        try
        {
            outcome = await SDK!.Joybay.Account.ListMyCustomUserProperties();
        }
        catch (Exception exception) when (!IsDestroyed)
        {
            LogService.LogException(exception);
            // The default outcome doesn't count as successful, so an exception takes the same path
            // to OnCustomUserPropertiesFailed as a failed response.
            outcome = default;
        }

        Log.Info($"{LOG_TAG} SDK GetCustomUserProperties executed");
        // A successful response with an empty list doesn't match, so it is reported as failed too.
        // Only the log line below tells the two apart.
        if (outcome is { IsOk: true, Value.Count: > 0 })
        {
            Log.Info($"{LOG_TAG} SDK GetCustomUserProperties executed with result: {outcome.Value.Count}");
            DispatcherHelper.InvokeAsync(() => OnCustomUserPropertiesReceived?.Invoke(outcome.Value));
            return;
        }

        Log.Info(
            $"{LOG_TAG} SDK GetCustomUserProperties : No properties received. {(outcome.IsOk ? "Empty list" : $"{outcome.ErrorReport}")}"
        );
        DispatcherHelper.InvokeAsync(() => OnCustomUserPropertiesFailed?.Invoke());
    }
}
