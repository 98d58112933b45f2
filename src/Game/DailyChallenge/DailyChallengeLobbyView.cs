namespace Lexora.DailyChallenge;

/// <summary>The lobby button of the calendar, with the number of days completed this month.</summary>
public sealed class DailyChallengeLobbyView : Component
{
    /// <summary>Color of the calendar icon.</summary>
    public static readonly SKColor Blue = 0xFF3F98D8;

    private bool isInitialized;
    private bool _forcedFTUE;
    private bool _unlocked;

    private static DailyChallengeManager Manager => DailyChallengeManager.Instance;

    private LobbyButton LobbyButton => field ??= Get<LobbyButton>()!;

    public static SceneObject Build()
    {
        var view = new DailyChallengeLobbyView();
        var lobbyButton = LobbyButton.Build(
            "calendar",
            LocallyKeys.DAILY_CHALLENGE_LOBBY_TITLE,
            view.LobbyButtonPressed,
            hasBar: true,
            tint: Blue
        );
        lobbyButton.Add(view);
        return lobbyButton;
    }

    public void Initialize() => Refresh(instant: true);

    protected override void OnCreated() =>
        Subscribe(OnSplashShown, on => Manager.SplashShownEvent += on, off => Manager.SplashShownEvent -= off);

    protected override void OnEnabled()
    {
        Refresh(instant: !isInitialized);
        isInitialized = true;
        Run(RefreshAtMidnight);
    }

    private void OnSplashShown()
    {
        // Highlight the button even if it was already open, because the player has just learned about it.
        _unlocked = false;
        Refresh(instant: false);
    }

    /// <summary>Updates the button for the new day at midnight.</summary>
    private async Task RefreshAtMidnight(CancellationToken token)
    {
        while (true)
        {
            await DailyChallengeManager.WaitForNextDay(VexDateTime.LocalNow.Date, token);
            Refresh(instant: true);
        }
    }

    private void Refresh(bool instant)
    {
        LobbyButton.IsShown = Manager.IsEnabled;
        if (!Manager.IsEnabled)
        {
            return;
        }

        // The button opens with the announcement. A player who has left the lobby too quickly to see it can use the
        // button from the next level on.
        var isOpen = Manager.IsUnlocked && (Manager.IsSplashShown || SaveManager.CurrentLevel > Manager.UnlockLevel);
        var isNew = isOpen && !_unlocked;
        var highlight = isNew && !Manager.IsFtueCompleted;
        LobbyButton.SetUnlockLevel(Manager.UnlockLevel);
        LobbyButton.Set(LobbyButton.FORCE_FTUE, highlight);
        _forcedFTUE = highlight && Manager.ForceFTUE;
        SetUnlocked(isOpen, instant || !highlight);
        if (isNew)
        {
            DailyChallengeAnalytics.SetUserPropertiesOnInit();
        }

        var now = VexDateTime.LocalNow;
        var month = Manager.GetMonthData(now.Year, now.Month);
        LobbyButton.Bar!.SetProgress(month.CompletedDays, month.days.Count, instant, ease: Ease.Linear);

        // Mark the button while today's challenge isn't completed.
        LobbyButton.Set(
            LobbyButton.CLAIM,
            isOpen && !DailyChallengeManager.IsDateCompleted(now.Year, now.Month, now.Day)
        );
    }

    private void SetUnlocked(bool unlocked, bool instant)
    {
        _unlocked = unlocked;
        LobbyButton.Set(LobbyButton.INSTANT, instant);
        LobbyButton.Set(LobbyButton.UNLOCKED, unlocked);
    }

    private void LobbyButtonPressed()
    {
        if (!Manager.IsUnlocked)
        {
            LobbyButton.PlayLockedAnimation();
            return;
        }

        var reason = _forcedFTUE ? "tutorial" : "lobby_button";
        LobbyButton.Set(LobbyButton.FORCE_FTUE, false);
        _forcedFTUE = false;
        Manager.ShowPopUp(reason).Forget();
    }
}
