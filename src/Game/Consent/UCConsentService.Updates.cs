/*
 * Keeps the do-not-sell flag current once phase 1 has created the consent module.
 * InitializeDoNotSell runs phase 2 and then subscribes to focus changes, so each return to the
 * game rechecks the flag. Showing the question again does the same recheck after the answer.
 * OnDestroyed unsubscribes through ListenToChanges(false) before it disposes the module.
 */
namespace Lexora.Services.Consent;

/// <content>Handles changes during the session: a new answer of the player, or changed device settings.</content>
public sealed partial class UCConsentService
{
    /// <summary>
    /// Runs the second phase: determines whether data may be sold. Call this once analytics is ready.
    /// </summary>
    public void InitializeDoNotSell()
    {
        Log.Info($"{CONSENT_LOG_TAG} Amplitude ready - calling InitializeDoNotSell()");
        ConsentServices?.InitializeDoNotSell();
        Log.Info(
            $"{CONSENT_LOG_TAG} ---- PHASE 2 DONE ---- DoNotSell: {FormatFlag(DoNotSellRaw)}, CanModify: {FormatFlag(DnsModifier?.CanModify)}"
        );
        // Subscribing after phase 2 keeps a focus change from rechecking the flag before it has
        // first been determined.
        ListenToChanges(true);
        Log.Info($"{CONSENT_LOG_TAG} Subscribed to focus changes for DoNotSell recalculation");
    }

    /// <summary>Shows the consent question again.</summary>
    public void ShowConsentSettings() => ShowConsentSettingsAsync().Forget();

    private async Task ShowConsentSettingsAsync()
    {
        if (Consent is not { } consent)
        {
            Log.Warning($"{CONSENT_LOG_TAG} RE-SHOW ignored - consent module not initialized");
            return;
        }

        Log.Info(
            $"{CONSENT_LOG_TAG} ---- RE-SHOW START ---- before: HasUserConsent: {FormatFlag(HasUserConsentRaw)}, DoNotSell: {FormatFlag(DoNotSellRaw)}"
        );
        Log.Info(
            $"{CONSENT_LOG_TAG} Calling CheckConsentAsync() - shows the FIRST layer; app quits if dismissed with no choice"
        );
        try
        {
            // Token is canceled when the game closes, which ends this wait in the cancellation
            // branch below instead of being logged as a failure.
            await consent.CheckConsentAsync(Token);
            Log.Info($"{CONSENT_LOG_TAG} CheckConsentAsync() returned - user made a choice (no quit)");
            // The new answer can affect the flag, so recheck it before logging the result.
            // DnsModifier comes from the same ConsentServices object that supplied the consent
            // service checked above.
            DnsModifier!.CheckAndUpdateDoNotSellFlagIfNeeded();
            Log.Info(
                $"{CONSENT_LOG_TAG} ---- RE-SHOW DONE ---- after: IsTcf: {IsTcf}, HasUserConsent: {FormatFlag(HasUserConsentRaw)}, "
                    + $"DoNotSell: {FormatFlag(DoNotSellRaw)}"
            );
        }
        catch (OperationCanceledException)
        {
            Log.Info($"{CONSENT_LOG_TAG} RE-SHOW cancelled");
        }
        catch (Exception exception)
        {
            Log.Error($"{CONSENT_LOG_TAG} RE-SHOW FAILED: {exception.WithStackTrace()}");
        }
    }

    /// <summary>
    /// Handlers are removed before they are added, so calling this twice with true still leaves
    /// each attached once. With false it only unsubscribes, and the null checks let it run even if
    /// no module was created.
    /// </summary>
    private void ListenToChanges(bool isListening)
    {
        Object.Stage?.FocusChanged -= OnFocusChanged;
        Consent?.OnHasUserConsentChanged -= LogHasUserConsent;
        DnsProvider?.OnDoNotSellChanged -= LogDoNotSell;
        if (isListening)
        {
            Object.Stage?.FocusChanged += OnFocusChanged;
            Consent?.OnHasUserConsentChanged += LogHasUserConsent;
            DnsProvider?.OnDoNotSellChanged += LogDoNotSell;
        }
    }

    private static void LogHasUserConsent(bool hasConsent) =>
        Log.Info($"{CONSENT_LOG_TAG} EVENT HasUserConsent changed -> {hasConsent}");

    private static void LogDoNotSell(bool doNotSell) =>
        Log.Info($"{CONSENT_LOG_TAG} EVENT DoNotSell changed -> {doNotSell}");

    /// <summary>
    /// Checks the do-not-sell flag when the game regains focus, because the device's settings may have changed.
    /// </summary>
    private void OnFocusChanged(bool hasFocus)
    {
        if (!hasFocus)
        {
            return;
        }

        // DoNotSellRaw reads the provider anew each time, so the old value must be kept before the
        // recheck. For example, null followed by false is logged as "null -> False (CHANGED)".
        var before = DoNotSellRaw;
        DnsModifier?.CheckAndUpdateDoNotSellFlagIfNeeded();
        Log.Info(
            $"{CONSENT_LOG_TAG} App regained focus - DoNotSell recheck: {FormatFlag(before)} -> {FormatFlag(DoNotSellRaw)} "
                + (before == DoNotSellRaw ? "(no change)" : "(CHANGED)")
        );
    }
}
