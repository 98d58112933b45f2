namespace Lexora.Managers;

/// <summary>
/// Adds hints to the player's account and reports them to analytics. Use this class to grant hints, so that they are
/// reported.
/// </summary>
public sealed class HintsManager : SceneSingleton<HintsManager>
{
    private const string Hint = "hint";

    private static string Level => LevelManager.Instance.MainLevelIndexAtLoad.ToString(CultureInfo.InvariantCulture);

    private static string LevelType => LevelManager.Instance.GetCurrentAnalyticsLevelType().ToAnalyticsString();

    /// <param name="reason">The reason reported to analytics.</param>
    /// <param name="sourceId">
    /// ID of the source for analytics if several sources have the same reason, for example the ID of a season event.
    /// Otherwise null.
    /// </param>
    public void GainHints(int amount, string reason, string? sourceId)
    {
        SaveManager.Hints = int.CreateSaturating((long)SaveManager.Hints + amount);
        OnHintsReceived(amount, reason, sourceId);
    }

    /// <summary>
    /// Raises the number of hints to this amount. Never lowers it, because another device may have added more.
    /// </summary>
    public void SetHints(int amount, string reason)
    {
        SaveManager.Hints = Math.Max(SaveManager.Hints, amount);
        OnHintsReceived(amount, reason, sourceId: null);
    }

    public void RaiseBoosterUsedEvent()
    {
        if (LevelManager.Instance.CurrentLoadedLevel is { } level)
        {
            AnalyticsHelpers.Send<BoosterUsedAnalyticsEvent, BoosterUsedEventData>(() =>
                new(Hint, Level, $"{level.levelId}", LevelType, level.levelDifficulty, level.GetSize())
            );
        }
        else
        {
            Log.Error("[GameplayController] Current level data is null when raising booster used event");
        }
    }

    public void RaiseBoosterReceivedEvent(int amount, string reason, string? sourceId)
    {
        if (LevelManager.Instance.CurrentLoadedLevel is { } level)
        {
            AnalyticsHelpers.Send<BoosterReceivedAnalyticsEvent, BoosterReceivedEventData>(() =>
                new(
                    reason,
                    amount,
                    Hint,
                    Level,
                    $"{level.levelId}",
                    LevelType,
                    level.levelDifficulty,
                    level.GetSize(),
                    sourceId
                )
            );
        }
        else
        {
            Log.Error("[HintButton] Current level data is null when raising booster used event");
        }
    }

    /// <summary>Updates all hint buttons after the number of hints has changed.</summary>
    public void RefreshHintButtons()
    {
        foreach (var button in Object.Stage!.FindAll<HintButton>())
        {
            button.UpdateUI();
        }
    }

    protected override void OnEnabled() =>
        Subscribe(RefreshHintButtons, on => PlayerSave.HintsMerged += on, off => PlayerSave.HintsMerged -= off);

    private void OnHintsReceived(int amount, string reason, string? sourceId)
    {
        RefreshHintButtons();
        Run(async token =>
        {
            // The analytics event contains the level, so wait until one is loaded. Hints can arrive earlier, because
            // pending rewards are delivered at startup.
            if (LevelManager.Instance.CurrentLoadedLevel == null)
            {
                await Frame.Until(static () => LevelManager.Instance.CurrentLoadedLevel != null, token);
            }

            RaiseBoosterReceivedEvent(amount, reason, sourceId);
        });
    }
}
