/*
 * Keeps the state that ad units share: whether the network is ready, when the unit last recorded a
 * show, and the events that the game listens to. Start restores the saved time and connects to the
 * network; Stop disconnects and makes the unit not ready. Subclasses call RecordShowTime and the
 * Raise methods at the moments that suit their format.
 */
namespace EmberwickGames.Ads.Internal;

/// <summary>
/// Base class of banners, interstitials and rewarded ads. Each loading strategy has its own subclasses, which the game
/// uses through <see cref="AdUnitFacadeVersionsProxy{T}"/>.
/// </summary>
internal abstract class AdUnit(AdUnitType type, IMediationSdk network, AdAnalytics analytics)
    : IAdUnit,
        IAdModuleService
{
    public event Action<MediationAdInfo>? OnImpressionRevenue;

    public event Action? OnGoingToShow;

    public event Action? OnCompleted;

    public DateTime LastShowTime { get; private set; }

    public abstract bool IsReady { get; }

    /// <summary>Whether this ad unit is started and the ad network is initialized.</summary>
    protected bool IsSdkReady { get; private set; }

    private string ShowTimeKey => $"Last{type}ShowTime";

    public virtual void Start(AdModuleSettings settings)
    {
        if (KeyValueStore.Current.GetText(ShowTimeKey) is { Length: > 0 } time)
        {
            // TryParse leaves 0 for unreadable text, which gives the Unix epoch. The clamp keeps
            // AddSeconds within the range of DateTime, so a damaged number can't make Start throw.
            long.TryParse(time, NumberStyles.Integer, CultureInfo.InvariantCulture, out var seconds);
            LastShowTime = DateTime.UnixEpoch.AddSeconds(Math.Clamp(seconds, 0, uint.MaxValue));
        }

        // Subscribes before the check, so that an initialization finishing in between isn't
        // missed. OnSdkInitialized can therefore run twice, and overrides must tolerate that.
        network.Initialized += OnSdkInitialized;
        if (network.IsInitialized)
        {
            OnSdkInitialized();
        }
    }

    public virtual void Stop()
    {
        network.Initialized -= OnSdkInitialized;
        IsSdkReady = false;
    }

    protected virtual void OnSdkInitialized() => IsSdkReady = true;

    protected virtual void OnAdRevenuePaid(string adUnitId, MediationAdInfo info)
    {
        OnImpressionRevenue?.Invoke(info);
        analytics.OnImpression(info);
    }

    protected void RecordShowTime()
    {
        LastShowTime = Clock.UtcNow;
        KeyValueStore.Current.Set(
            ShowTimeKey,
            ((long)(LastShowTime - DateTime.UnixEpoch).TotalSeconds).ToString(CultureInfo.InvariantCulture)
        );
        KeyValueStore.Current.Flush();
    }

    protected void RaiseGoingToShow() => OnGoingToShow?.Invoke();

    protected void RaiseCompleted() => OnCompleted?.Invoke();

    private void OnSdkInitialized(MediationConfiguration configuration) => OnSdkInitialized();
}
