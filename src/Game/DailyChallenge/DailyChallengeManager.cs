namespace Lexora.DailyChallenge;

/// <summary>One extra level for each day of the calendar.</summary>
public sealed class DailyChallengeManager : SceneSingleton<DailyChallengeManager>
{
    public bool IsEnabled => ConfigController.Instance.GetConfig<GameplaySettings>().IsDailyChallengesEnabled
        && LevelsRepositoryService.Instance.IsDailyChallengeCollectionAvailable;

    /// <summary>The day whose challenge was begun and not yet won.</summary>
    public static ActiveChallengeSaveEntry? ActiveLevel => SaveManager.DailyChallenges?.activeChallenge;

    /// <summary>The level of the day in play; each newly begun day takes the next one.</summary>
    public int CurrentLevelIndex => SaveManager.DailyChallenges?.CurrentLevelIndex ?? 0;

    /// <summary>The level of the day in play was won.</summary>
    public void CompleteLevel()
    {
    }
}
