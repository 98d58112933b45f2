namespace Lexora.Managers;

/// <summary>The player's stock of hints: every way to new ones leads through here.</summary>
public sealed class HintsManager : SceneSingleton<HintsManager>
{
    private const string Hint = "hint";

    private static string Level => LevelManager.Instance.MainLevelIndexAtLoad.ToString(CultureInfo.InvariantCulture);

    private static string LevelType => LevelManager.Instance.GetCurrentAnalyticsLevelType().ToAnalyticsString();

    /// <param name="reason">Why the player receives them, as analytics names it.</param>
    /// <param name="sourceId">What gave them, where there are several of a kind.</param>
    public void GainHints(int amount, string reason, string? sourceId)
    {
        SaveManager.Hints = int.CreateSaturating((long)SaveManager.Hints + amount);
        Received(amount, reason, sourceId);
    }

    /// <summary>Sees to it that the player has as many, and takes none away: more may have come from another device.</summary>
    public void SetHints(int amount, string reason)
    {
        SaveManager.Hints = Math.Max(SaveManager.Hints, amount);
        Received(amount, reason, sourceId: null);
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
            Log.Error("[HintButton] Current level data is null when raising booster received event");
        }
    }

    /// <summary>The player has more hints, or fewer.</summary>
    public void RefreshHintButtons()
    {
        foreach (var button in Object.Stage!.FindAll<HintButton>())
        {
            button.UpdateUI();
        }
    }

    protected override void OnEnabled() => PlayerSave.HintsMerged += RefreshHintButtons;

    protected override void OnDisabled() => PlayerSave.HintsMerged -= RefreshHintButtons;

    private void Received(int amount, string reason, string? sourceId)
    {
        RefreshHintButtons();
        Run(async token =>
        {
            // What was earned before the game was closed is paid at its start, when no level is at hand yet.
            if (LevelManager.Instance.CurrentLoadedLevel == null)
            {
                await Frame.Until(static () => LevelManager.Instance.CurrentLoadedLevel != null, token);
            }

            RaiseBoosterReceivedEvent(amount, reason, sourceId);
        });
    }
}
