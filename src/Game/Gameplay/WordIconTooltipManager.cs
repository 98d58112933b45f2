namespace Lexora.Managers;

/// <summary>Provides the explanations of picture tiles, and records which ones the player has opened.</summary>
public sealed class WordIconTooltipManager
    : SceneSingleton<WordIconTooltipManager>,
        IEventObserver<WordIconTooltipClickedEvent>
{
    private WordIconTooltip? lastClickedTooltip;

    /// <summary>
    /// Whether pictures are explained in tooltips. False if there are no explanations in the player's language.
    /// </summary>
    public static new bool Enabled => Config.Enabled && Config.IsLanguageAvailable(Locally.SelectedLanguage);

    /// <summary>Seconds for which an explanation is visible.</summary>
    public static float TimeToHide => Config.time;

    /// <summary>Words whose explanation was opened in the current level.</summary>
    public static List<string> TooltipNames => SaveManager.GetTooltipNames(GameType);

    private static GameType GameType => GameManager.Instance.CurrentGameType;

    private static IconTooltipConfig Config => ConfigController.Instance.GetConfig<IconTooltipConfig>();

    public static string GetTooltip(string word)
    {
        var key = word.Replace(' ', '_').Replace('-', '_').ToUpperInvariant();
        var text = LevelsRepositoryService.Instance.GetIconTooltip(key, LevelManager.CurrentLevelIndex(GameType));

        // If the level has no text for the picture, the service returns the key. Show the word itself instead.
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
