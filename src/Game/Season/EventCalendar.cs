namespace Lexora.Services;

/// <summary>
/// Brings the next event and the next offer into a game that stays open. All other settings wait for the next start.
/// </summary>
public sealed class EventCalendar : SceneSingleton<EventCalendar>
{
    /// <summary>Seconds between two looks at the clock, which anybody can set, and which goes on while the machine sleeps.</summary>
    private const double ClockCheckInterval = 60;

    /// <summary>Seconds after which a host is asked again that had no answer.</summary>
    private const double Pause = 600;

    private double nextAttempt;

    private ThematicEventCollection Events => ConfigController.ConfigNullChecker(ref field);

    private ThematicLevelsCollection Levels => ConfigController.ConfigNullChecker(ref field);

    private HolidayOfferSettings Offer => ConfigController.ConfigNullChecker(ref field);

    private AbstractConfig[] Records => [Events, Levels, Offer];

    /// <summary>The moments at which something begins or ends, as far as the settings tell.</summary>
    private IEnumerable<DateTime> ChangeTimes =>
        Events
            .thematicEvents.SelectMany(static row => new[] { row?.startDateUtc, row?.endDateUtc })
            .Select(static date => RemoteSeasonEventCatalog.TryParseUtc(date, out var turn) ? turn : default)
            .Append(Offer.GetStartUtc())
            .Append(Offer.GetEndUtc());

    /// <summary>Whether the calendar has turned since the backend told what is on. Another day can bring what no setting has told yet.</summary>
    private bool HasChanged
    {
        get
        {
            var (received, now) = (SkyloomService.Instance.LinkedConfigsTime, Clock.UtcNow);
            return received.Date != now.Date || ChangeTimes.Any(turn => received < turn != now < turn);
        }
    }

    private bool IsUpdateDue =>
        Clock.Real >= nextAttempt
        && SkyloomService.Instance.IsAuthenticated
        && NetworkManager.IsNetworkAvailable
        && (HasChanged || Records.Any(RemoteConfigController.IsOutdated));

    /// <summary>Waits until there may be something new.</summary>
    public async Task WaitForChange(CancellationToken token)
    {
        do
        {
            var now = Clock.UtcNow;
            var next = ChangeTimes.Append(now.Date.AddDays(1)).Where(turn => turn > now).Min();
            await Frame.Delay(Math.Min((next - now).TotalSeconds + 0.01, ClockCheckInterval), Time.Real, token);
        } while (!IsUpdateDue);
    }

    /// <summary>Asks the host what is on, where that may have changed. Nobody waits for it: whoever asks is told when there is something new.</summary>
    public void RequestUpdateIfDue(Action notify)
    {
        if (IsUpdateDue)
        {
            nextAttempt = Clock.Real + Pause;
            RequestUpdate(notify).Forget();
        }
    }

    /// <summary>Begins with what the host has told, when the event before has said its last.</summary>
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
