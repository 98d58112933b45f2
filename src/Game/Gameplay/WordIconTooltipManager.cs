namespace Lexora.Managers;

/// <summary>Knows what the pictures of words show, and remembers which of them the player asked for.</summary>
public sealed class WordIconTooltipManager
    : SceneSingleton<WordIconTooltipManager>,
        IEventObserver<WordIconTooltipClickedEvent>
{
    private WordIconTooltip? lastClickedTooltip;

    /// <summary>Whether pictures are explained in the player's language.</summary>
    public static new bool Enabled => Config.Enabled && Config.IsLanguageAvailable(Locally.SelectedLanguage);

    /// <summary>Seconds that an explanation stays.</summary>
    public static float TimeToHide => Config.time;

    /// <summary>The words that were explained in the current level.</summary>
    public static List<string> TooltipNames => SaveManager.GetTooltipNames(GameType);

    private static GameType GameType => GameManager.Instance.CurrentGameType;

    private static IconTooltipConfig Config => ConfigController.Instance.GetConfig<IconTooltipConfig>();

    public static string GetTooltip(string word)
    {
        var key = word.Replace(' ', '_').Replace('-', '_').ToUpperInvariant();
        var text = LevelsRepositoryService.Instance.GetIconTooltip(key, LevelManager.CurrentLevelIndex(GameType));

        // Levels that have no text of their own for a picture answer its key.
        return text == key ? word.InCapitals() : text;
    }

    public void OnNotify(WordIconTooltipClickedEvent clicked)
    {
        if (lastClickedTooltip != clicked.tooltip)
        {
            lastClickedTooltip?.GoToIdle();
            lastClickedTooltip = clicked.tooltip;
        }

        if (!TooltipNames.Contains(clicked.wordData.word))
        {
            TooltipNames.Add(clicked.wordData.word);
        }

        SaveManager.IncrementTooltipUsedTotal(GameType, 1);
    }
}
