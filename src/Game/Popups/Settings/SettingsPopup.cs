/*
 * Fills the toggles of the settings popup from the stored settings and handles its clicks;
 * SettingPopupType decides whether it acts as the pause menu. OnEnabled loads the values and
 * settles which rows and toggles are visible, and the Switch methods write changes back to the
 * stores. Leaving and restarting a level go out as events through the EventManager. A language
 * change takes the longest path: ChangeLanguage reloads the levels behind a loading popup, then
 * goes home, restarts the paused level or only announces the new language.
 */
using System.Runtime.InteropServices;

namespace Lexora.Popups;

/// <summary>
/// The settings popup. In a level it is the pause menu, with additional buttons to leave or restart the level.
/// </summary>
public sealed partial class SettingsPopup : PopUp
{
    /// <summary>
    /// Filled replaces these markers in the title and body of the support mail. The match is exact
    /// and case-sensitive.
    /// </summary>
    private const string PLAYER_ID = "{player_id}";
    private const string DEVICE = "{device}";
    private const string OS = "{os}";
    private const string APP_VERSION = "{app_version}";

    /// <summary>Completes when the mail program has opened.</summary>
    private Task openingMail = Task.CompletedTask;

    private SupportConfig Support => ConfigController.ConfigNullChecker(ref field);

    private LanguagesReferenceConfig Languages => ConfigController.ConfigNullChecker(ref field);

    private GameplaySettings Gameplay => ConfigController.ConfigNullChecker(ref field);

    private static GameType GameType => GameManager.Instance.CurrentGameType;

    private static UCConsentService Consent => UCConsentService.Instance;

    /// <summary>
    /// With a single available language there is nothing to choose, so the setting alone isn't
    /// enough.
    /// </summary>
    private bool AreLanguagesOffered =>
        Gameplay.LanguagesPopupEnabled
        && ConfigController.Instance.GetConfig<LevelCollectionConfig>().AvailableLanguagesCount > 1;

    private bool IsPause => SettingPopupType == SettingPopupType.Pause;

    private TransitionScreenType Screen => IsPause ? TransitionScreenType.PauseMenu : TransitionScreenType.Settings;

    /// <summary>
    /// One of the two is enough. If both are true, OnPrivacyButtonClicked treats the player as a
    /// TCF user.
    /// </summary>
    public static bool ShouldShowPrivacyButton(bool isTcf, bool isUsa) => isTcf || isUsa;

    /// <summary>Shows only the rows that are currently available.</summary>
    public void RefreshVisibility() => Array.ForEach(rows, static row => row.Button.Active = row.IsOffered());

    /// <summary>
    /// ChangeLanguage also calls this when the paused level can't be played in the new language.
    /// </summary>
    public void OnHomeButtonClicked()
    {
        EventManager.Instance.Notify(new HomeButtonClickedEvent());
        EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.MainMenu, playAnimation: true));
        Close();
    }

    public void OnRestartButtonClicked()
    {
        // The click restarts the level only if the tooltip reports it as confirmed; otherwise the
        // popup stays open.
        if (restartTooltip.TryConfirm(restartButton.Get<Button>()!, RestartTooltip.RestartQuestion))
        {
            Restart(LevelOverType.Restart, null);
        }
    }

    public void OnContactSupportButtonClicked()
    {
        // The event is sent and the popup closes on each click, even while an earlier mail is
        // still opening.
        AnalyticsHelpers.Send<SupportButtonAnalyticsEvent, SupportButtonEventData>(() => new($"{SettingPopupType}"));
        Close();

        // Ignore further clicks until the mail program has opened, because some start slowly.
        if (openingMail.IsCompleted)
        {
            // The stored task is the guard for the next click. A failed task also counts as
            // completed, so the player can try again after an error.
            openingMail = ContactSupport();
            openingMail.Forget();
        }
    }

    /// <summary>
    /// The language popup passes the previous language to the callback. ChangeLanguage needs it for
    /// its events, because the new one is already selected by then.
    /// </summary>
    public void OnLanguageSelectButtonClicked() =>
        PopUpsManager
            .ShowPopUp<LanguageSelectPopup>()
            ?.Initialize(Screen, (previous, _) => ChangeLanguage(previous).Forget(), null);

    public void OnPrivacyButtonClicked()
    {
        const string LogTag = UCConsentService.CONSENT_LOG_TAG;
        Log.Info($"{LogTag} Privacy button tapped - IsTcf: {Consent.IsTcf}, IsUsa: {Consent.IsUsa}");
        // TCF is checked first, so a player to whom both rules apply gets the consent dialog and
        // not the Do Not Sell popup.
        if (Consent.IsTcf)
        {
            Log.Info($"{LogTag} TCF user -> re-showing the consent dialog");
            Consent.ShowConsentSettings();
        }
        else if (Consent.IsUsa)
        {
            const string Reason = "setting";
            Log.Info($"{LogTag} USA user -> opening the Do Not Sell popup");
            Log.Info($"{LogTag} Sending do_not_sell_popup_shown - reason: {Reason}, toggle_state: {Consent.DoNotSell}");
            // Without an analytics object only the event is skipped; the popup opens anyway.
            Consent.DnsAnalytics?.SendDoNotSellPopupShownEvent(Reason, Consent.DoNotSell);
            PopUpsManager.ShowPopUp(PopUpType.DoNotSellAndroid);
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        soundToggle.IsOn = SaveManager.SoundEnabled;
        musicToggle.IsOn = SaveManager.MusicEnabled;
        hapticsToggle.IsOn = SaveManager.HapticEnabled;
        remindersToggle.IsOn = NotificationCenter.IsAllowed;
        if (PlayerSave.Instance.UserId.Length == 0)
        {
            // Use a random ID for this installation until the player has signed in.
            PlayerSave.Instance.UserId = $"{Guid.NewGuid()}";
        }

        Numbers.SendUserProperty(UserPropertyKeys.CurrentPopup, Screen.ToAnalyticsString());
        UpdateTexts();
        RefreshVisibility();
        // These two toggles depend on the device, so they are set separately from the rows that
        // RefreshVisibility handles.
        hapticsToggle.Object.Active = HapticsManager.Vibrate != null;
        // The task is only inspected, not awaited. While it is pending, or if it failed, the
        // toggle stays hidden until the popup is enabled again.
        remindersToggle.Object.Active =
            NotificationCenter.Instance.CanSchedule is { IsCompletedSuccessfully: true, Result: true };
        FitSwitches();
    }

    private void SwitchSound(bool isOn)
    {
        SaveManager.SoundEnabled = isOn;
        Numbers.SendUserProperty(UserPropertyKeys.IsSoundOn, isOn);
        AnalyticsHelpers.Send<SoundButtonAnalyticsEvent, SoundButtonEventData>(() => new($"{SettingPopupType}", isOn));
    }

    private void SwitchMusic(bool isOn)
    {
        SaveManager.MusicEnabled = isOn;
        // Only switching on starts a track here; switching off just stores the flag and reports
        // it.
        if (isOn)
        {
            // The pause menu resumes with the music that fits the current level. Outside a level
            // there is no difficulty to ask for, so the normal track is used.
            var difficulty = IsPause ? LevelManager.Instance.GetCurrentLevelDifficulty() : LevelDifficultyState.Normal;
            AudioService.Instance.PlayMusic(AudioService.GetMusicNameForDifficulty(difficulty));
        }

        Numbers.SendUserProperty(UserPropertyKeys.IsMusicOn, isOn);
        AnalyticsHelpers.Send<MusicButtonAnalyticsEvent, MusicButtonEventData>(() => new($"{SettingPopupType}", isOn));
    }

    private void SwitchHaptics(bool isOn)
    {
        SaveManager.HapticEnabled = isOn;
        Numbers.SendUserProperty(UserPropertyKeys.IsHapticOn, isOn);
        AnalyticsHelpers.Send<HapticsButtonAnalyticsEvent, HapticsButtonEventData>(() =>
            new($"{SettingPopupType}", isOn)
        );
    }

    private void SwitchReminders(bool isOn)
    {
        // The permission is stored before anything is scheduled. Switching off also cancels the
        // reminders that are already scheduled.
        NotificationCenter.IsAllowed = isOn;
        if (isOn)
        {
            LocalNotificationService.Instance.ScheduleNotifications();
        }
        else
        {
            NotificationCenter.Instance.CancelAll();
        }
    }

    /// <summary>
    /// Runs until the mail program has answered and any follow-up popup is shown, which is how long
    /// openingMail blocks further clicks.
    /// </summary>
    private async Task ContactSupport()
    {
        var mail = await SupportLogService.Instance.SendContactSupportEmail(
            Support.supportEmail,
            Filled(Support.supportEmailTitle),
            Filled(Support.supportEmailBody)
        );
        // Without a mail program the player gets the address to write to. Results other than the
        // two handled here need no further popup.
        if (mail == SupportMailResult.NotOpened)
        {
            PopUpsManager.ShowPopUp<SupportAddressPopup>()?.Initialize(Support.supportEmail);
        }
        else if (mail == SupportMailResult.OpenedWithLogFolder)
        {
            PopUpsManager.ShowInfoPopUp(LocallyKeys.SUPPORT, LexoraKeys.ATTACH_LOG, LocallyKeys.CONTINUE);
        }

        // The template may be a localization key or the text itself. For example, "ID {player_id}"
        // becomes "ID 42" for the user ID 42, and a text without markers stays as it is.
        static string Filled(string template) =>
            (Locally.IsKeyExist(template) ? Locally.GetLocal(template) : template)
                .Replace(PLAYER_ID, PlayerSave.Instance.UserId)
                .Replace(DEVICE, Machine.Model)
                .Replace(OS, RuntimeInformation.OSDescription)
                .Replace(APP_VERSION, GameVersion.Current);
    }

    /// <summary>
    /// On a language change, language holds the previous language, not the new one; it is null for
    /// a plain restart.
    /// </summary>
    private void Restart(LevelOverType reason, string? language)
    {
        Close();
        EventManager.Instance.Notify(new LevelRestartEvent(reason, GameType, language));
    }

    /// <summary>
    /// Loads the levels of the new language. The current level starts again, because it can't be continued in another
    /// language.
    /// </summary>
    private async Task ChangeLanguage(string previous)
    {
        Log.Info("Language changed");
        UpdateTexts();
        var loading = PopUpsManager.ShowPopUp<LoadingPopup>();
        // Read before the levels are reloaded and written back afterwards, so that the number of
        // attempts survives the change.
        var attempts = SaveManager.GetLevelAttempts(GameType.MainGame);
        if (IsPause)
        {
            LevelManager.Instance.SnapshotAttempt();
        }
        else
        {
            // This must come before ClearLevelProgress, because the event describes the board as
            // the player left it.
            LevelManager.Instance.RaiseLevelOverFromBoardState(
                LevelOverType.LanguageChanged,
                GameType.MainGame,
                previous
            );
            SaveManager.Instance.ClearLevelProgress(GameType.MainGame);
        }

        await LevelsRepositoryService.Instance.InitializeLevelsRepository();

        // Stop if the game was closed while the levels were loading.
        Destruction.ThrowIfCancellationRequested();
        SaveManager.SetLevelAttempts(GameType.MainGame, attempts);
        loading?.ClosePopup();
        // The new language may have no playable level for the current mode. Then the player goes
        // to the main menu, and neither LanguageChangedEvent nor a restart follows.
        if (IsPause && !GameMode.Current.IsPlayable)
        {
            OnHomeButtonClicked();
            return;
        }

        // Listeners learn about the new language before the paused level is restarted.
        EventManager.Instance.Notify(new LanguageChangedEvent(Locally.SelectedLanguage, previous));
        if (IsPause)
        {
            Restart(LevelOverType.LanguageChanged, previous);
        }
    }
}
