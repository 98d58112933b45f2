namespace Lexora.DailyChallenge;

/// <summary>The calendar's door in the lobby, with the days won this month.</summary>
public sealed class DailyChallengeLobbyView : Component
{
    /// <summary>The calendar's picture wears it wherever it stands.</summary>
    public static readonly SKColor Blue = 0xFF3F98D8;

    private bool isInitialized;
    private bool _forcedFTUE;
    private bool _unlocked;

    private static DailyChallengeManager Manager => DailyChallengeManager.Instance;

    private Door Door => field ??= Get<Door>()!;

    public static SceneObject Build()
    {
        var view = new DailyChallengeLobbyView();
        var door = Door.Build(
            "calendar",
            LocallyKeys.DAILY_CHALLENGE_LOBBY_TITLE,
            view.LobbyButtonPressed,
            hasBar: true,
            tint: Blue
        );
        door.Add(view);
        return door;
    }

    public void Initialize() => Refresh(instant: true);

    protected override void OnCreated() => Manager.SplashShownEvent += OnSplashShown;

    protected override void OnEnabled()
    {
        Refresh(instant: !isInitialized);
        isInitialized = true;
        Run(FollowDays);
    }

    protected override void OnDestroyed() => Manager.SplashShownEvent -= OnSplashShown;

    private void OnSplashShown() => Refresh(instant: false);

    /// <summary>Turns to the new day, and to the new month, at midnight.</summary>
    private async Task FollowDays(CancellationToken token)
    {
        while (true)
        {
            await DailyChallengeManager.NextDay(VexDateTime.LocalNow.Date, token);
            Refresh(instant: true);
        }
    }

    private void Refresh(bool instant)
    {
        Door.IsShown = Manager.IsEnabled;
        if (!Manager.IsEnabled)
        {
            return;
        }

        var isOpen = Manager is { IsUnlocked: true, IsSplashShown: true };
        var isNew = isOpen && !_unlocked;
        var highlight = isNew && !Manager.IsFtueCompleted;
        Door.SetUnlockLevel(Manager.UnlockLevel);
        Door.Set(Door.FORCE_FTUE, highlight);
        _forcedFTUE = highlight && Manager.ForceFTUE;
        SetUnlocked(isOpen, instant || !highlight);
        if (isNew)
        {
            DailyChallengeAnalytics.SetUserPropertiesOnInit();
        }

        var now = VexDateTime.LocalNow;
        var month = Manager.GetMonthData(now.Year, now.Month);
        Door.Bar!.SetProgress(month.CompletedDays, month.days.Count, instant, ease: Ease.Linear);

        // Today's board waits there.
        Door.Set(Door.CLAIM, isOpen && !DailyChallengeManager.IsDateCompleted(now.Year, now.Month, now.Day));
    }

    private void SetUnlocked(bool unlocked, bool instant)
    {
        _unlocked = unlocked;
        Door.Set(Door.INSTANT, instant);
        Door.Set(Door.UNLOCKED, unlocked);
    }

    private void LobbyButtonPressed()
    {
        if (!_unlocked)
        {
            Door.Refuse();
            return;
        }

        var reason = _forcedFTUE ? "tutorial" : "lobby_button";
        Door.Set(Door.FORCE_FTUE, false);
        _forcedFTUE = false;
        Manager.ShowPopUp(reason).Forget();
    }
}
