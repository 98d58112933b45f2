namespace Lexora.Services;

/// <summary>
/// Updates season events and the holiday offer while the game is running. All other settings are only updated at the
/// next start.
/// </summary>
public sealed class EventCalendar : SceneSingleton<EventCalendar>
{
    /// <summary>
    /// Seconds between two checks of the clock, which can jump when the player changes it or the machine sleeps.
    /// </summary>
    private const double ClockCheckInterval = 60;

    /// <summary>Seconds before a failed request is repeated.</summary>
    private const double Pause = 600;

    private double nextAttempt;

    private ThematicEventCollection Events => ConfigController.ConfigNullChecker(ref field);

    private ThematicLevelsCollection Levels => ConfigController.ConfigNullChecker(ref field);

    private HolidayOfferSettings Offer => ConfigController.ConfigNullChecker(ref field);

    private AbstractConfig[] Records => [Events, Levels, Offer];

    /// <summary>Start and end times of all known events and of the holiday offer.</summary>
    private IEnumerable<DateTime> ChangeTimes =>
        Events
            .thematicEvents.SelectMany(static row => new[] { row?.startDateUtc, row?.endDateUtc })
            .Select(static date => RemoteSeasonEventCatalog.TryParseUtc(date, out var time) ? time : default)
            .Append(Offer.GetStartUtc())
            .Append(Offer.GetEndUtc());

    /// <summary>
    /// Whether an event or the holiday offer has started or ended, or a new day has started, since the backend's last
    /// response. A new day can bring events that the settings don't contain yet.
    /// </summary>
    private bool HasChanged
    {
        get
        {
            var received = SkyloomService.Instance.LinkedConfigsTime;
            var now = Clock.UtcNow;
            return received.Date != now.Date || ChangeTimes.Any(time => received < time != now < time);
        }
    }

    private bool IsUpdateDue =>
        Clock.Real >= nextAttempt
        && SkyloomService.Instance.IsAuthenticated
        && NetworkManager.IsNetworkAvailable
        && (HasChanged || Records.Any(RemoteConfigController.IsOutdated));

    /// <summary>Waits until the settings of events or the holiday offer may have changed.</summary>
    public async Task WaitForChange(CancellationToken token)
    {
        do
        {
            var now = Clock.UtcNow;
            var next = ChangeTimes.Append(now.Date.AddDays(1)).Where(time => time > now).Min();
            await Frame.Delay(Math.Min((next - now).TotalSeconds + 0.01, ClockCheckInterval), Time.Real, token);
        } while (!IsUpdateDue);
    }

    /// <summary>
    /// Requests new settings if they may have changed. Calls <paramref name="notify"/> once they are available.
    /// </summary>
    public void RequestUpdateIfDue(Action notify)
    {
        if (IsUpdateDue)
        {
            nextAttempt = Clock.Real + Pause;
            RequestUpdate(notify).Forget();
        }
    }

    /// <summary>Applies the new settings after all popups of the current event have been closed.</summary>
    public async Task ApplyUpdate(CancellationToken token)
    {
        if (!Records.Any(ConfigController.Instance.IsOutdated))
        {
            return;
        }

        await SeasonEventManager.Instance.WaitUntilIdle(token);
        foreach (var record in Records)
        {
            ConfigController.Instance.ApplyLoadedVariant(record);
        }

        LevelsRepositoryService.Instance.InitializeSeasonEvent().Forget();
        SeasonEventManager.Instance.ReloadEvent();
        await SeasonEventManager.Instance.AutoResolveExpiredAsync();
    }

    private async Task RequestUpdate(Action notify)
    {
        if (HasChanged)
        {
            await SkyloomService.Instance.SafeGetUserSegmentInfo();
        }

        if (
            !HasChanged
            && (!Records.Any(RemoteConfigController.IsOutdated) || await RemoteConfigController.Instance.Reload())
        )
        {
            nextAttempt = 0;
            notify();
        }
    }
}
