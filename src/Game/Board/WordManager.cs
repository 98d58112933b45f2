namespace Lexora.Managers;

/// <summary>
/// Manages the tiles of the current level. The board model is the source of truth. It is updated before the tiles,
/// except for paint.
/// </summary>
public sealed partial class WordManager
    : SceneSingleton<WordManager>,
        IEventObserver<LevelStartedEvent>,
        IEventObserver<ScreenTransitionCompletedEvent>,
        IEventObserver<HomeButtonClickedEvent>
{
    /// <summary>
    /// All tiles of the level. The list instances never change, so other classes can keep references to them.
    /// </summary>
    public readonly List<WordItem> words = [];
    public readonly List<WordItem> visibleWords = [];
    public readonly List<WordItem> hiddenWords = [];

    private CancellationTokenSource level = new();

    /// <summary>Raised when a hint highlights one or two tiles, with the color of the first one's category.</summary>
    public static event Action<WordItem, WordItem?, CategoryColorInfo>? OnHintShown;

    /// <summary>The state of the board, or null before the first level.</summary>
    public BoardModel? BoardModel { get; private set; }

    /// <summary>
    /// Canceled when the board is cleared. Use it for everything that runs on the board with a delay.
    /// </summary>
    public CancellationToken LevelEndToken => level.Token;

    /// <summary>Whether the level start animation is still running.</summary>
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

    /// <summary>The tile at a grid index, including hidden tiles.</summary>
    public WordItem? GetWordAtGridIndex(int gridIndex) => words.Find(word => word.GridIndex == gridIndex);

    public WordItem? GetWord(string word) => words.Find(item => item.WordText == word);

    public WordItem? GetFirstWord() => words.FirstOrDefault();

    public List<WordItem> GetWordsInCategory(string category) => words.FindAll(word => word.IsOfCategory(category));

    /// <summary>The tiles of a row in the order of their grid index, without gaps.</summary>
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

    /// <summary>
    /// Returns the marker with which the category's first word is painted, or the selected marker if that word isn't
    /// painted.
    /// </summary>
    [Unused]
    public Marker? GetMarker(string category) =>
        words.Find(word => word.IsOfCategory(category)) is { } word
            ? word.GetMarker()
            : MarkersManager.Instance.selectedMarker;

    public Vector2 GetCellPosition(int gridIndex) => Grid.GetCellPosition(gridIndex);

    public SceneObject GetRowParent(int gridIndex) => Grid.GetRowParent(gridIndex);

    /// <summary>Whether a hint is still painting words. Only on color levels.</summary>
    public bool IsShowingHint => Hints.IsPainting;

    /// <summary>Shows a hint. Returns false if none can be shown now.</summary>
    public bool ShowHint() => Hints.ShowHint();

    public void OnNotify(LevelStartedEvent started)
    {
        words.ForEach(static word => word.SkipAnimations(false));

        // Complete the rows that had lost their last plank but weren't completed yet when the board was saved.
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
