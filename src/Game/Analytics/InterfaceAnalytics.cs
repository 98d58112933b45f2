/*
 * Pairs data records with the event classes that report popups, daily goals, the tutorial, hints,
 * offers and screens. The caller fills a record, and Raise hands it to the converter that the
 * event class passed to its base constructor; the converter fixes the parameter names and their
 * order. Popup events and hint events share parameters through a base record, so a change there
 * affects both events of the pair. Values wrapped in EventParameters.Optional are left out when
 * null, while the others are added even if they are empty or 0.
 */
namespace Lexora.Analytics;

/// <summary>
/// Selects by name which values of the inherited level data are sent, so a value added to
/// LevelEventData also needs its name in this list. PreFailPopUpActionEventData inherits the list,
/// so a name added or removed here changes the events for both showing the popup and tapping in it.
/// </summary>
public record PreFailPopUpShownEventData : LevelEventData
{
    /// <summary>Returns the parameters of events in the out-of-moves popup.</summary>
    public EventParameters GetParameters() =>
        GetParameters(
            "level",
            "level_id",
            "level_start_id",
            "level_locale_number",
            "level_type",
            "level_difficulty",
            "language",
            "attempt",
            "categories_total_number",
            "categories_completed_number",
            "energy_start",
            "add_energy",
            "energy_ad_watched",
            "add_energy_coins",
            "add_energy_ads",
            "energy_coins_spent",
            "add_energy_buys_count",
            "grid_size"
        );
}

/// <summary>The out-of-moves popup was shown.</summary>
public sealed class PreFailPopUpShownAnalyticsEvent()
    : AnalyticsEvent<PreFailPopUpShownEventData>(data => data.GetParameters());

/// <summary>Buttons the player can tap in the out-of-moves popup.</summary>
public enum OutOfEnergyPopUpTapType
{
    Home,
    Restart,
    WatchAdEnergy,
    /// <summary>
    /// Reported as "energy_ad_tutorial", which can't be guessed from the member's name.
    /// </summary>
    FreeEnergy,
    PurchaseEnergy,
}

/// <summary>
/// Extends the data of the shown event, so a tap is reported with the same level parameters as the
/// popup, followed by the two values below.
/// </summary>
public sealed record PreFailPopUpActionEventData : PreFailPopUpShownEventData
{
    public bool isRestartConfirmation { get; init; }
    /// <summary>
    /// Home is the enum's first member and thus the default, so a caller that doesn't set this
    /// reports "exit_home".
    /// </summary>
    public OutOfEnergyPopUpTapType result { get; init; }

    /// <summary>
    /// The texts are written out, so renaming an enum member doesn't change the reported values. A
    /// new member is reported as "unknown" until it gets its own case here.
    /// </summary>
    public static string TapTypeToAnalyticsString(OutOfEnergyPopUpTapType tap) =>
        tap switch
        {
            OutOfEnergyPopUpTapType.Home => "exit_home",
            OutOfEnergyPopUpTapType.Restart => "restart",
            OutOfEnergyPopUpTapType.WatchAdEnergy => "energy_ad_watched",
            OutOfEnergyPopUpTapType.FreeEnergy => "energy_ad_tutorial",
            OutOfEnergyPopUpTapType.PurchaseEnergy => "energy_purchased",
            _ => "unknown",
        };
}

/// <summary>The player tapped a button in the out-of-moves popup.</summary>
public sealed class PreFailPopUpActionAnalyticsEvent()
    : AnalyticsEvent<PreFailPopUpActionEventData>(data =>
        new()
        {
            data.GetParameters(),
            { "is_restart_confirmation", data.isRestartConfirmation },
            { "result", PreFailPopUpActionEventData.TapTypeToAnalyticsString(data.result) },
        }
    );

/// <summary>Types of error popups.</summary>
public enum ErrorPopupType
{
    LostConnection,
    Info,
}

public static class ErrorPopupTypeExtensions
{
    /// <summary>
    /// A type without its own case is reported under its member name, unlike the taps above, which
    /// fall back to "unknown". A number without a member, such as 2, would become "2".
    /// </summary>
    public static string ToAnalyticsString(this ErrorPopupType type) =>
        type switch
        {
            ErrorPopupType.LostConnection => "lost_connection",
            ErrorPopupType.Info => "info",
            _ => $"{type}",
        };
}

/// <summary>
/// Keeps the enum values; the event converts both to text only when it is raised.
/// </summary>
public sealed record ErrorPopupShownEventData(ErrorPopupType popUpType, TransitionScreenType popUpOpenSource);

/// <summary>An error popup was shown.</summary>
public sealed class ErrorPopupShownAnalyticsEvent()
    : AnalyticsEvent<ErrorPopupShownEventData>(data =>
        new()
        {
            { "pop_up_type", data.popUpType.ToAnalyticsString() },
            { "pop_up_open_source", data.popUpOpenSource.ToAnalyticsString() },
        }
    );

/// <summary>
/// The tapped button is passed as finished text and sent unchanged, so the caller has to keep its
/// spelling consistent, while the other two values are converted from enums.
/// </summary>
public sealed record ErrorPopupTappedEventData(
    ErrorPopupType popUpType,
    TransitionScreenType popUpOpenSource,
    string popUpTapType
);

/// <summary>The player tapped a button in an error popup.</summary>
public sealed class ErrorPopupTappedAnalyticsEvent()
    : AnalyticsEvent<ErrorPopupTappedEventData>(data =>
        new()
        {
            { "pop_up_type", data.popUpType.ToAnalyticsString() },
            { "pop_up_open_source", data.popUpOpenSource.ToAnalyticsString() },
            { "pop_up_tap_type", data.popUpTapType },
        }
    );

/// <summary>
/// The panel state is plain text that the compiler can't check, so callers should pass one of the
/// constants below.
/// </summary>
public sealed record DailyGoalPanelTappedEventData(string panelState, int goalDay)
{
    public const string OPEN = "open";
    public const string CLOSE = "close";
}

/// <summary>The player opened or closed the daily goals.</summary>
public sealed class DailyGoalPanelTappedAnalyticsEvent()
    : AnalyticsEvent<DailyGoalPanelTappedEventData>(data =>
        new() { { "panel_state", data.panelState }, { "goal_day", data.goalDay } }
    );

/// <summary>
/// The event raises a negative number of hints to 0, so -1 is sent as 0 and 3 stays 3.
/// </summary>
public sealed record DailyGoalCompletedEventData(int goalId, int goalDay, int boosterHintReceived);

/// <summary>The player completed a daily goal.</summary>
public sealed class DailyGoalCompletedAnalyticsEvent()
    : AnalyticsEvent<DailyGoalCompletedEventData>(data =>
        new()
        {
            { "goal_id", data.goalId },
            { "goal_day", data.goalDay },
            { "booster_hint_received", Math.Max(0, data.boosterHintReceived) },
        }
    );

/// <summary>
/// The month is sent as the caller formatted it, and the number of hints is sent without the lower
/// limit that daily goals have.
/// </summary>
public sealed record DailyChallengeCompleteEventData(bool IsActualMonth, string Month, int BoosterHintReceived);

/// <summary>The player completed all daily challenges of a month.</summary>
public sealed class DailyChallengeCompleteAnalyticsEvent()
    : AnalyticsEvent<DailyChallengeCompleteEventData>(data =>
        new()
        {
            { "is_actual_month", data.IsActualMonth },
            { "month", data.Month },
            { "booster_hint_received", data.BoosterHintReceived },
        }
    );

/// <param name="duration">Duration of the step in seconds.</param>
public record TutorialStepEventData(string stepId, string stepName, int level, string levelId, float duration);

/// <summary>The player completed a step of the tutorial.</summary>
public sealed class TutorialStepAnalyticsEvent()
    : AnalyticsEvent<TutorialStepEventData>(data =>
        new()
        {
            { "step_id", data.stepId },
            { "step_name", data.stepName },
            { "level", data.level },
            { "level_id", data.levelId },
            { "duration", data.duration },
        }
    );

/// <summary>
/// Has no values, but AnalyticsEvent needs a data type. The event passes no converter to its base
/// class, so its parameters are null.
/// </summary>
public sealed record TutorialCompletedEventData;

/// <summary>The player completed the tutorial.</summary>
public sealed class TutorialCompleteAnalyticsEvent : AnalyticsEvent<TutorialCompletedEventData>;

public sealed record TutorialSkippedEventData(string stepId, string stepName, int level, float duration);

/// <summary>The player skipped the tutorial.</summary>
[Unused]
public sealed class TutorialSkippedAnalyticsEvent()
    : AnalyticsEvent<TutorialSkippedEventData>(data =>
        new()
        {
            { "step_id", data.stepId },
            { "step_name", data.stepName },
            { "level", data.level },
            { "duration", data.duration },
        }
    );

/// <param name="boosterType">Always "hint".</param>
public record BoosterUsedEventData(
    string boosterType,
    string level,
    string levelId,
    string levelType,
    string? levelDifficulty,
    string gridSize
)
{
    /// <summary>
    /// Also used by BoosterReceivedAnalyticsEvent, so a parameter added here is sent for received
    /// hints too. The level is text here, while the tutorial and offer events send it as a number.
    /// </summary>
    internal EventParameters Parameters =>
        new()
        {
            { "booster_type", boosterType },
            { "level", level },
            { "level_id", levelId },
            { "level_type", levelType },
            { "level_difficulty", levelDifficulty },
            { "grid_size", gridSize },
        };
}

/// <summary>The player used a hint.</summary>
public sealed class BoosterUsedAnalyticsEvent() : AnalyticsEvent<BoosterUsedEventData>(data => data.Parameters)
{
    /// <summary>
    /// Runs after the event was sent. The total comes from the save and not from the event's data,
    /// so the used hint must be counted there before the event is raised, or the total lags behind
    /// by one. Received hints don't update it, because their event class doesn't derive from this
    /// one.
    /// </summary>
    protected override void OnSent(BoosterUsedEventData data) =>
        Numbers.SendUserProperty(UserPropertyKeys.BoosterHintUsedTotal, SaveManager.HintUsed);
}

/// <summary>
/// Inherits from the used-hint data only to share its six parameters. They are sent between the
/// amount and the source, and the source is left out when null.
/// </summary>
public sealed record BoosterReceivedEventData(
    string receiveReason,
    int boosterAmount,
    string boosterType,
    string level,
    string levelId,
    string levelType,
    string? levelDifficulty,
    string gridSize,
    string? sourceId
) : BoosterUsedEventData(boosterType, level, levelId, levelType, levelDifficulty, gridSize);

/// <summary>The player received hints.</summary>
public sealed class BoosterReceivedAnalyticsEvent()
    : AnalyticsEvent<BoosterReceivedEventData>(data =>
        new()
        {
            { "receive_reason", data.receiveReason },
            { "booster_amount", data.boosterAmount },
            data.Parameters,
            EventParameters.Optional("source_id", data.sourceId),
        }
    );

/// <summary>
/// Properties that the caller doesn't set are still sent, as empty text or 0, so a forgotten value
/// doesn't show up as a missing parameter.
/// </summary>
public sealed record OfferShownEventData
{
    public int level { get; init; }
    public string levelId { get; init; } = "";
    public string offerType { get; init; } = "";
    public string offerName { get; init; } = "";
    public string productId { get; init; } = "";
    public string bundleId { get; init; } = "";

    /// <summary>Price in US dollars.</summary>
    public decimal price { get; init; }

    public string localCurrencyCode { get; init; } = "";
    /// <summary>
    /// Price in the currency given by localCurrencyCode; set both together, because the amount
    /// means nothing without the code.
    /// </summary>
    public decimal localCurrencyPrice { get; init; }
    public string reason { get; init; } = "";
    public int currencyHints { get; init; }

    /// <summary>Seconds until the offer ends.</summary>
    public double timeToEnd { get; init; }
}

/// <summary>An offer was shown.</summary>
public sealed class OfferShownAnalyticsEvent()
    : AnalyticsEvent<OfferShownEventData>(data =>
        new()
        {
            { "level", data.level },
            { "level_id", data.levelId },
            { "offer_type", data.offerType },
            { "offer_name", data.offerName },
            { "product_id", data.productId },
            { "bundle_id", data.bundleId },
            { "price", data.price },
            { "local_currency_code", data.localCurrencyCode },
            { "local_currency_price", data.localCurrencyPrice },
            { "reason", data.reason },
            { "currency_hints", data.currencyHints },
            { "time_to_end", data.timeToEnd },
        }
    );

/// <summary>
/// Expects the screen's name already converted to text, as SendScreenShownAnalyticsEvent does,
/// whereas the error popup events convert the screen type themselves. A null reason is left out.
/// </summary>
public sealed record ScreenShownEventData(string screenName, string? reason);

/// <summary>A screen was shown.</summary>
public sealed class ScreenShownAnalyticsEvent()
    : AnalyticsEvent<ScreenShownEventData>(data =>
        new() { { "screen_name", data.screenName }, EventParameters.Optional("reason", data.reason) }
    );
