/*
 * Lets the game keep one object per ad service while two implementations, v2.6 and v3.0, stand
 * behind it. Calls and property reads look up the active strategy at that moment and go to one
 * implementation, so a fallback during startup takes effect without replacing the objects that the
 * game holds. Event subscriptions go to both implementations instead. Requests for full-screen ads
 * first wait for the initialization signal, and only then choose an implementation.
 */
namespace EmberwickGames.Ads.Internal;

/// <summary>
/// The ad unit that the game uses. Forwards requests to the active loading strategy, and the events of both strategies
/// to the game.
/// </summary>
internal abstract class AdUnitFacadeVersionsProxy<T>(AdUnitLoadStrategyProvider strategy, T older, T newer) : IAdUnit
    where T : class, IAdUnit
{
    /// <summary>
    /// Subscribing on both units means that a handler added before a fallback also hears the unit
    /// that takes over. No delegate is stored here, so removal needs a handler equal to the one
    /// that was added.
    /// </summary>
    public event Action<MediationAdInfo>? OnImpressionRevenue
    {
        add => ForBoth(unit => unit.OnImpressionRevenue += value);
        remove => ForBoth(unit => unit.OnImpressionRevenue -= value);
    }

    public event Action? OnGoingToShow
    {
        add => ForBoth(unit => unit.OnGoingToShow += value);
        remove => ForBoth(unit => unit.OnGoingToShow -= value);
    }

    public event Action? OnCompleted
    {
        add => ForBoth(unit => unit.OnCompleted += value);
        remove => ForBoth(unit => unit.OnCompleted -= value);
    }

    public DateTime LastShowTime => Current.LastShowTime;

    /// <summary>
    /// Doesn't wait for initialization: until a strategy is configured, the answer comes from the
    /// v2.6 unit, because that is the provider's default.
    /// </summary>
    public bool IsReady => Current.IsReady;

    /// <summary>
    /// Evaluated at each read and not cached, because the strategy can change while the module
    /// starts. Any strategy other than Pooling_v3_0 selects the older unit.
    /// </summary>
    protected T Current => strategy.Current == AdUnitLoadStrategy.Pooling_v3_0 ? newer : older;

    /// <summary>
    /// Runs the older unit first; if that call throws, the newer unit is skipped.
    /// </summary>
    protected void ForBoth(Action<T> work)
    {
        work(older);
        work(newer);
    }

    /// <summary>Describes the state of the ad unit for an error report.</summary>
    protected string Describe(AdUnitContext? context) =>
        $"Placement: {context?.Placement}, Strategy: {strategy.Current}, IsReady: {IsReady}, Context: {context != null}, "
        + $"StrategyProvider: {strategy != null}, Unit_v2_6: {older != null}, Unit_v3_0: {newer != null}";
}

/// <summary>
/// Forwards banner requests immediately, because the banner itself waits until the module is initialized.
/// </summary>
internal sealed class BannerAdUnitFacadeVersionsProxy(
    AdUnitLoadStrategyProvider strategy,
    IBannerAd older,
    IBannerAd newer
) : AdUnitFacadeVersionsProxy<IBannerAd>(strategy, older, newer), IBannerAd
{
    public bool IsShown => Current.IsShown;

    /// <summary>
    /// The unit is chosen at the moment of the call, not after a wait as for full-screen ads.
    /// </summary>
    public Task<bool> Show(AdUnitContext context) => Current.Show(context);

    public Task<bool> Hide() => Current.Hide();
}

/// <summary>
/// Forwards requests for full-screen ads to the active loading strategy as soon as the module is initialized.
/// </summary>
internal abstract class BigAdUnitFacadeVersionsProxy<T>(
    AdUnitLoadStrategyProvider strategy,
    T older,
    T newer,
    ModuleInitializationSignal signal,
    IAdModuleLogger logger
) : AdUnitFacadeVersionsProxy<T>(strategy, older, newer), IBigAdUnit
    where T : class, IBigAdUnit
{
    public event Action<AdHiddenPayload>? AdHidden
    {
        add => ForBoth(unit => unit.AdHidden += value);
        remove => ForBoth(unit => unit.AdHidden -= value);
    }

    public event Action? AdLoaded
    {
        add => ForBoth(unit => unit.AdLoaded += value);
        remove => ForBoth(unit => unit.AdLoaded -= value);
    }

    /// <summary>
    /// An exception from the unit is logged and becomes false, so a caller sees a failure in the
    /// same way as an ad that wasn't shown.
    /// </summary>
    public async Task<bool> ShowAsync(AdUnitContext context)
    {
        try
        {
            // This wait must come before Current is read: if v3.0 falls back to v2.6 while a
            // request is waiting, the request then goes to v2.6. The signal is also set when
            // initialization fails or the module is disposed, so the wait ends in those cases too.
            await signal.WaitAsync();
            // Awaited inside the try block, because returning the task directly would let its
            // failure bypass the catch below.
            return await Current.ShowAsync(context);
        }
        catch (Exception exception)
        {
            // GetType() gives the derived class, so the entry shows whether an interstitial or a
            // rewarded ad failed.
            logger.LogFailure($"[{GetType().Name}.ShowAsync] {Describe(context)}", exception);
            return false;
        }
    }
}

internal sealed class InterstitialAdUnitFacadeVersionsProxy(
    AdUnitLoadStrategyProvider strategy,
    IInterstitialAd older,
    IInterstitialAd newer,
    ModuleInitializationSignal signal,
    IAdModuleLogger logger
) : BigAdUnitFacadeVersionsProxy<IInterstitialAd>(strategy, older, newer, signal, logger), IInterstitialAd;

/// <summary>
/// Waiting and error handling are inherited; only the event with the result is added, and it is
/// subscribed on both units like the others.
/// </summary>
internal sealed class RewardedAdUnitFacadeVersionsProxy(
    AdUnitLoadStrategyProvider strategy,
    IRewardedAd older,
    IRewardedAd newer,
    ModuleInitializationSignal signal,
    IAdModuleLogger logger
) : BigAdUnitFacadeVersionsProxy<IRewardedAd>(strategy, older, newer, signal, logger), IRewardedAd
{
    public event Action<bool>? OnCompletedWithResult
    {
        add => ForBoth(unit => unit.OnCompletedWithResult += value);
        remove => ForBoth(unit => unit.OnCompletedWithResult -= value);
    }
}

internal sealed class BigAdProviderVersionsProxy(
    AdUnitLoadStrategyProvider strategy,
    IBigAdProvider older,
    IBigAdProvider newer,
    ModuleInitializationSignal signal
) : IBigAdProvider
{
    public bool HasRewarded => Current.HasRewarded;

    public bool HasInterstitial => Current.HasInterstitial;

    public bool IsTriggeringAdDisplayFailedInsteadOfAdShow
    {
        get => Current.IsTriggeringAdDisplayFailedInsteadOfAdShow;
        set => Current.IsTriggeringAdDisplayFailedInsteadOfAdShow = value;
    }

    private IBigAdProvider Current => strategy.Current == AdUnitLoadStrategy.Pooling_v3_0 ? newer : older;

    /// <summary>
    /// Waits before choosing the provider, as ShowAsync does, but catches nothing: an exception
    /// from the provider reaches the caller.
    /// </summary>
    public async Task<bool> ShowAdAsync(AdUnitType type, AdUnitContext context)
    {
        await signal.WaitAsync();
        return await Current.ShowAdAsync(type, context);
    }

    public void LogAllAdUnits() => Current.LogAllAdUnits();
}

/// <summary>
/// Reads, writes and resets all go to the service of the active strategy, and nothing is copied
/// across when the strategy changes.
/// </summary>
internal sealed class AdInfoServiceVersionsProxy(
    AdUnitLoadStrategyProvider strategy,
    IAdInfoService older,
    IAdInfoService newer
) : IAdInfoService
{
    private IAdInfoService Current => strategy.Current == AdUnitLoadStrategy.Pooling_v3_0 ? newer : older;

    public AdInfo? Get(AdUnitType type) => Current.Get(type);

    public AdInfo? Get(AdUnitType type, string adUnitId) => Current.Get(type, adUnitId);

    public void Set(AdUnitType type, MediationAdInfo info) => Current.Set(type, info);

    public void Set(AdUnitType type, string adUnitId, MediationAdInfo info) => Current.Set(type, adUnitId, info);

    public void Reset(AdUnitType type) => Current.Reset(type);

    public void Reset(AdUnitType type, string adUnitId) => Current.Reset(type, adUnitId);
}
