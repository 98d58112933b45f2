namespace Lexora.Managers;

/// <summary>
/// The board of the level in play. The rules are asked first and hold the truth; the tiles follow them. Everything else
/// finds its tiles here.
/// </summary>
public sealed partial class WordManager
    : SceneSingleton<WordManager>,
        IEventObserver<LevelStartedEvent>,
        IEventObserver<ScreenTransitionCompletedEvent>,
        IEventObserver<HomeButtonClickedEvent>
{
    /// <summary>All tiles of the level. The lists stay the same ones from level to level.</summary>
    public readonly List<WordItem> words = [];
    public readonly List<WordItem> visibleWords = [];
    public readonly List<WordItem> hiddenWords = [];

    private CancellationTokenSource level = new();

    /// <summary>Two tiles, or one, were shown as a hint, in the colour of their category.</summary>
    public static event Action<WordItem, WordItem?, CategoryColorInfo>? OnHintShown;

    /// <summary>The board without its tiles; none before the first level.</summary>
    public BoardModel? BoardModel { get; private set; }

    /// <summary>Fires when the board is cleared. Whatever happens on it with a delay waits under this.</summary>
    public CancellationToken LevelEndToken => level.Token;

    /// <summary>Whether tiles are still on their way onto the board.</summary>
    public bool AreTilesEntering => visibleWords.Exists(static word => word.IsEntering);

    public int CompletedWords => BoardModel?.CompletedWordsCount ?? 0;

    public GridController Grid =>
        field is { IsDestroyed: false }
            ? field
            : field = Object.Stage!.FindAll<GridController>(includeInactive: true).First();

    private HintService Hints =>
        field ??= new(visibleWords, words, this, GetWordsAtRow, (word1, word2, color) =>
            OnHintShown?.Invoke(word1, word2, color)
        );

    private static AnimationData Timing => AnimationData.Current;

    private static bool IsResuming => GameManager.Instance.IsLoadingSave;

    public WordItem? GetWordBySequenceIndex(int sequenceIndex) =>
        words.Find(word => word.SequenceIndex == sequenceIndex);

    /// <summary>The tile of a place, hidden places included.</summary>
    public WordItem? GetWordAtGridIndex(int gridIndex) => words.Find(word => word.GridIndex == gridIndex);

    public WordItem? GetWord(string word) => words.Find(item => item.WordText == word);

    public WordItem? GetFirstWord() => words.FirstOrDefault();

    public List<WordItem> GetWordsInCategory(string category) => words.FindAll(word => word.IsOfCategory(category));

    /// <summary>The tiles of a row in the order of their places, gaps left out.</summary>
    public List<WordItem> GetWordsAtRow(int rowIndex, int columnsPerRow)
    {
        if (rowIndex < 0 || columnsPerRow < 1)
        {
            Log.Warning($"[WordManager] Invalid row query parameters: row={rowIndex}, columns={columnsPerRow}");
            return [];
        }

        return
        [
            .. Enumerable.Range(rowIndex * columnsPerRow, columnsPerRow).Select(GetWordAtGridIndex).OfType<WordItem>(),
        ];
    }

    public bool IsRowRevealed(int rowIndex) =>
        GetWordsAtRow(rowIndex, Grid.VisibleColumns).TrueForAll(word => word.IsRevealed);

    /// <summary>The marker that painted a category, else the selected one.</summary>
    public Marker? GetMarker(string category) =>
        words.Find(word => word.IsOfCategory(category)) is { } word
            ? word.GetMarker()
            : MarkersManager.Instance.selectedMarker;

    public Vector2 GetCellPosition(int gridIndex) => Grid.GetCellPosition(gridIndex);

    public SceneObject GetRowParent(int gridIndex) => Grid.GetRowParent(gridIndex);

    /// <summary>Whether there was a hint to show.</summary>
    public bool ShowHint() => Hints.ShowHint();

    public void OnNotify(LevelStartedEvent started)
    {
        words.ForEach(static word => word.SkipAnimations(false));

        // Boards may be saved between the fall of a plank and the merge of the row that it freed.
        if (started.isContinued && FindUnlockedRows() is { Count: > 0 } waiting)
        {
            RevealCategories(CompleteCategories(waiting, isMove: false)).Forget();
        }
    }

    public void OnNotify(ScreenTransitionCompletedEvent transition)
    {
        if (transition.screen == ScreenType.MainMenu)
        {
            ClearExistingWords();
        }
    }

    public void OnNotify(HomeButtonClickedEvent left) => pendingLegacyMerges = 0;

    protected override void OnDestroyed() => level.Cancel();
}
