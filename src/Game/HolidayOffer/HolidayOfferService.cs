using System.Diagnostics.CodeAnalysis;

namespace Lexora.HolidayOffer;

/// <summary>
/// Manages the current holiday offer: a discounted bundle with its own art, active until it is bought or expires. Times
/// are UTC and compared with the backend's time.
/// </summary>
public sealed class HolidayOfferService
    : SceneSingleton<HolidayOfferService>,
        IEventObserver<DLCArtReadyChangedEvent>,
        IEventObserver<ScreenTransitionCompletedEvent>
{
    private const string LOG_TAG = "[HolidayOffer]";
    private const string LinkKey = "target";
    private const string LinkValue = "holiday_offer";

    /// <summary>Max seconds between two checks of the clock.</summary>
    private const double ClockCheckInterval = 60;

    private string lastLoggedStatus = "";
    private string registeredEventID = "";
    private Routine? monitoring;
    private DateTime end;

    /// <summary>Raised when the offer becomes active or inactive.</summary>
    public event Action<bool>? OnActiveStateChanged;

    public bool IsActive { get; private set; }

    public TimeSpan TimeLeft => IsActive && end > Now ? end - Now : TimeSpan.Zero;

    public bool Initialized { get; private set; }

    /// <summary>Unique ID of the current offer.</summary>
    public string EventID => Settings.eventID;

    private HolidayOfferSettings Settings => ConfigController.ConfigNullChecker(ref field);

    private static DateTime Now => VexDateTime.UtcNow;

    private static int Level => LevelManager.CurrentLevelIndex(GameType.MainGame);

    /// <summary>Whether the game was opened with a link to the offer that the player hasn't seen yet.</summary>
    public static bool HasDeepLink => DeepLinkController.Instance.HasUnusedArgument(LinkKey, LinkValue);

    /// <summary>
    /// The reason why the offer can't be active, or null if it can. Doesn't check whether the offer's art is available.
    /// </summary>
    private string? InactiveReason =>
        !Settings.IsEnabledAndValid ? "config missing or invalid"
        : State.purchased ? "already purchased"
        : Now >= Settings.GetEndUtc() ? "event ended"
        : Now < Settings.GetStartUtc() ? "event not started yet"
        : Level < Settings.UnlockLevel ? "unlock level not reached"
        : null;

    /// <summary>Saved state of the current offer. Resets the daily counters on a new day.</summary>
    private HolidayOfferPerOfferState State
    {
        get
        {
            Settings.ValidateAndClamp();
            var state = PlayerSave.Instance.HolidayOfferData.GetOrCreateState(EventID);
            var today = Now.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
            if (state.lastSessionDayKeyUtc != today)
            {
                state.lastSessionDayKeyUtc = today;
                state.sessionsTodayCount = state.popupsShownTodayCount = state.autoPopupsShownTodayCount = 0;
                PlayerSave.Instance.SaveToCloud();
            }

            return state;
        }
    }

    /// <summary>
    /// Waits briefly for the offer's art if the offer is about to open automatically. If the art takes longer, the
    /// offer opens the next time that the lobby is shown, so that it doesn't interrupt the player. Waits longer if a
    /// link requests the offer, because the player expects it.
    /// </summary>
    public async Task WaitForArt(CancellationToken token)
    {
        const double Timeout = 0.3;
        const double LinkTimeout = 3;
        if (InactiveReason == null && !IsActive && (HasDeepLink || ShouldAutoOpen(State)))
        {
            await Frame.Within(DLCArtService.Instance.Preload(EventID), HasDeepLink ? LinkTimeout : Timeout, token);
        }
    }

    /// <summary>Marks the link to the offer as used, because the player has seen the offer.</summary>
    public static void ConsumeLink() => DeepLinkController.Instance.ConsumeArgumentOnce(LinkKey, LinkValue);

    /// <summary>
    /// Opens the offer if a link requests it or it is due to open automatically. Returns whether it opened.
    /// </summary>
    public bool TryShowAutoPopUp([NotNullWhen(true)] out PopUp? popUp)
    {
        popUp = null;
        if (ScreenTransitionManager.CurrentScreen != TransitionScreenType.Lobby || !IsActive)
        {
            return false;
        }

        var state = State;
        if (DeepLinkController.Instance.ConsumeArgumentOnce(LinkKey, LinkValue))
        {
            Log.Info($"{LOG_TAG} Opening via deep link override (bypassing frequency).");
            popUp = ShowHolidayOfferPopup(isAuto: false);
        }
        else if (ShouldAutoOpen(state))
        {
            Log.Info(
                state.firstImpressionShown
                    ? $"{LOG_TAG} Showing popup for today (session {state.sessionsTodayCount}/{Settings.DailyFrequency} for today)."
                    : $"{LOG_TAG} Showing first impression popup for today."
            );
            popUp = ShowHolidayOfferPopup(isAuto: true);
        }

        return popUp != null;
    }

    /// <summary>Opens the offer and records it as seen. Returns null if the popup couldn't open.</summary>
    public PopUp? ShowHolidayOfferPopup(bool isAuto)
    {
        if (PopUpsManager.ShowPopUp(PopUpType.HolidayOfferPopup) is not { } popUp)
        {
            return null;
        }

        HapticsManager.Instance.PlayLightImpact();
        MarkPopupShown(isAuto);
        SendOfferShownEvent(isAuto);
        return popUp;
    }

    public void MarkPopupShown(bool isAuto)
    {
        var state = State;
        state.firstImpressionShown = true;
        state.popupsShownTodayCount++;
        state.autoPopupsShownTodayCount += isAuto ? 1 : 0;
        PlayerSave.Instance.SaveToCloud();
        Log.Info(
            $"{LOG_TAG} Popup marked shown for offer '{EventID}' (totalToday={state.popupsShownTodayCount}, "
                + $"autoToday={state.autoPopupsShownTodayCount}, sessionsToday={state.sessionsTodayCount})"
        );
    }

    /// <summary>
    /// Marks the current offer as purchased, which ends it. The store delivers the contents. If the current offer was
    /// never shown, the purchase belongs to the previous one and is ignored.
    /// </summary>
    public void ProcessPurchaseSucceeded()
    {
        if (State.purchased)
        {
            Log.Warning($"{LOG_TAG} Already purchased - skipping fulfillment");
            return;
        }

        if (!State.firstImpressionShown)
        {
            return;
        }

        HapticsManager.Instance.PlayMediumImpact();
        AudioService.PlaySFX("holiday_purchase_success");
        MarkPurchased();
    }

    public void MarkPurchased()
    {
        State.purchased = true;
        PlayerSave.Instance.SaveToCloud();
        Evaluate();
    }

    public void RegisterSession()
    {
        State.sessionsTodayCount++;
        PlayerSave.Instance.SaveToCloud();
    }

    public void OnNotify(DLCArtReadyChangedEvent changed)
    {
        if (changed.eventID == EventID)
        {
            Evaluate();
        }
    }

    /// <summary>
    /// Checks the offer again after each screen change, because the player may have reached its level, or its art may
    /// be available now.
    /// </summary>
    public void OnNotify(ScreenTransitionCompletedEvent transition)
    {
        if (DLCArtService.Instance.HasFailed(EventID))
        {
            RegisterArt();
        }

        Evaluate();
    }

    protected override void OnEnabled()
    {
        Subscribe(RefreshSettings, on => Settings.OnChanged += on, off => Settings.OnChanged -= off);
        var timer = TimerService.Instance;
        Subscribe(RegisterAndEvaluate, on => timer.OnClockChanged += on, off => timer.OnClockChanged -= off);
    }

    protected override void OnStarted()
    {
        RegisterAndEvaluate();
        Initialized = true;
        RegisterSession();
    }

    /// <summary>Applies changed settings, which may contain another offer.</summary>
    private void RefreshSettings(AbstractConfig settings)
    {
        if (registeredEventID.Length > 0 && registeredEventID != EventID)
        {
            DLCArtService.Instance.Unregister(registeredEventID);
            RegisterSession();
        }

        RegisterAndEvaluate();
    }

    private void RegisterAndEvaluate()
    {
        RegisterArt();
        Evaluate();
    }

    private void RegisterArt()
    {
        registeredEventID = EventID;
        if (
            Settings.IsEnabledAndValid
            && !string.IsNullOrWhiteSpace(Settings.CatalogKey)
            && !State.purchased
            && Now < Settings.GetEndUtc()
        )
        {
            DLCArtService
                .Instance.Register(
                    new()
                    {
                        eventId = EventID,
                        eventType = DLCEventType.HolidayOffer,
                        atlasCatalogKey = Settings.CatalogKey,
                        preloadOnRegister = true,
                    }
                )
                .Forget();
        }
    }

    /// <summary>
    /// Updates whether the offer is active, and schedules the next check for the time when that can change.
    /// </summary>
    public void Evaluate()
    {
        monitoring?.Stop();
        var start = Settings.GetStartUtc();
        var state = State;
        end = Settings.GetEndUtc();
        var inactiveReason = InactiveReason
            ?? (DLCArtService.Instance.IsReady(EventID) ? null : "DLC art not ready yet");
        var wasActive = IsActive;
        IsActive = inactiveReason == null;
        var status = IsActive ? $"active until {end:s}" : $"disabled: {inactiveReason}";
        if (status != lastLoggedStatus)
        {
            lastLoggedStatus = status;
            Log.Info($"{LOG_TAG} Holiday offer {status}");
        }

        if (wasActive != IsActive)
        {
            OnActiveStateChanged?.Invoke(IsActive);
        }

        if (state.purchased || Now >= end)
        {
            // Release the art's memory.
            if (DLCArtService.Instance.IsReady(EventID))
            {
                DLCArtService.Instance.Unregister(EventID);
            }
        }
        else
        {
            var change = Now < start ? start : end;
            monitoring = Run(async token =>
            {
                while (Now < change)
                {
                    await Frame.Delay(
                        Math.Clamp((change - Now).TotalSeconds + 0.01, 0.01, ClockCheckInterval),
                        Time.Real,
                        token
                    );
                }

                Evaluate();
            });
        }
    }

    /// <summary>
    /// Whether to open automatically: once when the offer is new, then once per session up to the daily limit.
    /// </summary>
    private bool ShouldAutoOpen(HolidayOfferPerOfferState state) =>
        !state.firstImpressionShown
        || state.autoPopupsShownTodayCount < Math.Min(state.sessionsTodayCount, Settings.DailyFrequency);

    private void SendOfferShownEvent(bool isAuto)
    {
        var store = Purchaser.Instance;
        var item = Settings.HolidayOfferItem;
        if (item == null || !store.AreProductsReady)
        {
            Log.Warning(
                $"{LOG_TAG} Cannot send offer_shown: {(item == null ? "offer item is null" : "Purchaser not ready")}"
            );
            return;
        }

        var currency = store.GetProductLocaleCurrencyCodeByName(item.Name);
        var price = store.GetProductPriceByName(item.Name);
        AnalyticsHelpers.Send<OfferShownAnalyticsEvent, OfferShownEventData>(() =>
            new()
            {
                level = Level,
                levelId = EventParameters.ToInvariantString(
                    LevelManager.Instance.GetCurrentLevel(GameType.MainGame)?.levelId ?? Level
                ),
                offerType = "holiday",
                offerName = EventID,
                productId = item.ProductId,
                bundleId = item.Name,
                price = currency == "USD" ? price : (decimal)item.PriceInUSD,
                localCurrencyCode = currency,
                localCurrencyPrice = price,
                reason = isAuto ? "auto" : "click",
                currencyHints = item.GetAmount(ShopRewardType.Hints),
                timeToEnd = TimeLeft.TotalSeconds,
            }
        );
    }
}
