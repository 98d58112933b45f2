using System.Diagnostics.CodeAnalysis;

namespace Lexora.HolidayOffer;

/// <summary>
/// The offer that is on: a bundle at a lower price, with art of its own, until it is bought or its time is up. It goes by the device's
/// clock in UTC.
/// </summary>
public sealed class HolidayOfferService
    : SceneSingleton<HolidayOfferService>,
        IEventObserver<DLCArtReadyChangedEvent>,
        IEventObserver<ScreenTransitionCompletedEvent>
{
    private const string LOG_TAG = "[HolidayOffer]";
    private const string LinkKey = "target";
    private const string LinkValue = "holiday_offer";

    /// <summary>Seconds between two looks at the clock.</summary>
    private const double ClockCheckInterval = 60;

    private string decision = "";
    private string registeredEventID = "";
    private Routine? monitoring;
    private DateTime end;

    /// <summary>Raised when the offer comes or goes.</summary>
    public event Action<bool>? OnActiveStateChanged;

    public bool IsActive { get; private set; }

    public TimeSpan TimeLeft => IsActive && end > Now ? end - Now : TimeSpan.Zero;

    public bool Initialized { get; private set; }

    /// <summary>The name of the present offer. No two have the same.</summary>
    public string EventID => Settings.eventID;

    private HolidayOfferSettings Settings => ConfigController.ConfigNullChecker(ref field);

    private static DateTime Now => VexDateTime.UtcNow;

    private static int Level => LevelManager.CurrentLevelIndex(GameType.MainGame);

    /// <summary>Whether a link leads here.</summary>
    private static bool HasDeepLink => DeepLinkController.Instance.HasArgument(LinkKey, LinkValue);

    /// <summary>Why the offer isn't on, whether its art is here or not.</summary>
    private string? InactiveReason =>
        !Settings.IsEnabledAndValid ? "config missing or invalid"
        : State.purchased ? "already purchased"
        : Now >= Settings.GetEndUtc() ? "event ended"
        : Now < Settings.GetStartUtc() ? "event not started yet"
        : Level < Settings.UnlockLevel ? "unlock level not reached"
        : null;

    /// <summary>What is kept of the offer, with the counts of today.</summary>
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

    /// <summary>Gives the art of an offer that is about to open a moment to come.</summary>
    public async Task WaitForArt(CancellationToken token)
    {
        const double Longest = 3;
        if (InactiveReason == null && !IsActive && (HasDeepLink || ShouldAutoOpen(State)))
        {
            await Frame.Within(DLCArtService.Instance.Preload(EventID), Longest, token);
        }
    }

    /// <summary>Opens the offer if a link leads here or its time has come, and tells whether it did.</summary>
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
                $"{LOG_TAG} Showing popup for today (session {state.sessionsTodayCount}/{Settings.DailyFrequency} for today)."
            );
            popUp = ShowHolidayOfferPopup(isAuto: true);
        }

        return popUp != null;
    }

    /// <summary>Opens the offer. One that didn't open was not seen.</summary>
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
    /// The player has bought the offer, which ends with that. Whoever sells it pays what is in it. A purchase can be confirmed when the
    /// next offer is on already: one that was never seen was not bought.
    /// </summary>
    public void ProcessPurchaseSucceeded()
    {
        if (State is { purchased: true } or { firstImpressionShown: false })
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

    /// <summary>The player may have come to its level, and art that could not be had may be there by now.</summary>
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
        Settings.OnChanged += RefreshSettings;
        TimerService.Instance.OnClockChanged += RegisterAndEvaluate;
    }

    protected override void OnStarted()
    {
        RegisterAndEvaluate();
        Initialized = true;
        RegisterSession();
    }

    protected override void OnDisabled()
    {
        Settings.OnChanged -= RefreshSettings;
        TimerService.Instance?.OnClockChanged -= RegisterAndEvaluate;
    }

    /// <summary>They may tell of another offer.</summary>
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

    /// <summary>Decides whether the offer is on, and looks again when time can change that.</summary>
    public void Evaluate()
    {
        monitoring?.Stop();
        var (start, state) = (Settings.GetStartUtc(), State);
        end = Settings.GetEndUtc();
        var obstacle = InactiveReason ?? (DLCArtService.Instance.IsReady(EventID) ? null : "DLC art not ready yet");
        var (wasActive, received) = (IsActive, obstacle == null ? $"active until {end:s}" : $"disabled: {obstacle}");
        IsActive = obstacle == null;
        if (received != decision)
        {
            decision = received;
            Log.Info($"{LOG_TAG} Holiday offer {received}");
        }

        if (wasActive != IsActive)
        {
            OnActiveStateChanged?.Invoke(IsActive);
        }

        if (state.purchased || Now >= end)
        {
            // Its memory is given back.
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

    /// <summary>Once when it is new, then as often a day as the settings allow.</summary>
    private bool ShouldAutoOpen(HolidayOfferPerOfferState state) =>
        !state.firstImpressionShown
        || state.autoPopupsShownTodayCount < Math.Min(state.sessionsTodayCount, Settings.DailyFrequency);

    private void SendOfferShownEvent(bool isAuto)
    {
        var (store, item) = (Purchaser.Instance, Settings.HolidayOfferItem);
        if (item == null || !store.AreProductsReady)
        {
            Log.Warning(
                $"{LOG_TAG} Cannot send offer_shown: {(item == null ? "offer item is null" : "Purchaser not ready")}"
            );
            return;
        }

        var (currency, price) = (
            store.GetProductLocaleCurrencyCodeByName(item.Name),
            store.GetProductPriceByName(item.Name)
        );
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
