/*
 * Reports do-not-sell choices to Amplitude as events for single moments and as a user property for
 * the current state.
 */
namespace EmberwickGames.Consent;

/// <summary>Sends the player's do-not-sell choices to a single analytics service.</summary>
public sealed class DoNotSellAnalytics(IAmplitude amplitude)
{
    public void SendDoNotSellPopupShownEvent(string reason, bool doNotSellState) =>
        amplitude.LogEvent(
            "do_not_sell_popup_shown",
            new() { { "reason", reason }, { "toggle_state", doNotSellState } }
        );

    /// <summary>
    /// Takes the new state first; both parameters are bools, so swapped arguments would compile and
    /// report the change backwards.
    /// </summary>
    internal void SendDoNotSellChangedEvent(bool stateAfter, bool stateBefore) =>
        amplitude.LogEvent(
            "do_not_sell_status_changed",
            new()
            {
                { "toggle_state_before", stateBefore },
                { "toggle_state_after", stateAfter },
                { "sdk_flag_updated", true },
            }
        );

    internal void TrackDoNotSellState(bool isOn) => amplitude.SetUserProperty("do_not_sell_status", isOn);
}
