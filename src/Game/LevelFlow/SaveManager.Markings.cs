namespace Lexora.Gameplay;

/// <content>What hints and markers have left on the boards in play.</content>
public partial class SaveManager
{
    public void SaveHintedWords(IEnumerable<WordItem?> hintedWords, GameType gameType) =>
        ChangeBoard(gameType, board =>
            board.hintedWordsIndices = [
                .. (board.hintedWordsIndices ?? []).Union(
                    hintedWords.OfType<WordItem>().Select(static word => word.SequenceIndex)
                ),
            ]
        );

    public void ClearHintedWords(GameType gameType) =>
        ChangeBoard(gameType, static board => board.hintedWordsIndices = null);

    /// <summary>The words that hints have shown on the board of a level.</summary>
    public List<int>? HintedWordsIndices(int levelIndex, GameType gameType) =>
        HasBoardState(levelIndex, gameType) ? GetBoardState(gameType).hintedWordsIndices : null;

    /// <summary>Whether the tile's paint came from a hint.</summary>
    public bool IsHintedWord(WordItem wordItem, GameType gameType) =>
        FindMarkerState(GetBoardState(gameType), wordItem.GetMarker())
            ?.selectedWords?.Find(painted => painted.word == wordItem.WordText)
            ?.isHinted == true;

    public void SaveCategoryColorState(string category, int index, GameType gameType) => ChangeBoard(gameType, board =>
        {
            board.categoryColorStates ??= [];
            if (board.categoryColorStates.Find(state => IsForCategory(state, category)) is { } known)
            {
                known.index = index;
            }
            else
            {
                board.categoryColorStates.Add(new() { category = category, index = index });
            }
        });

    public void RemoveCategoryColorState(string category, GameType gameType) =>
        ChangeBoard(gameType, board => board.categoryColorStates?.RemoveAll(state => IsForCategory(state, category)));

    public void ClearCategoryColorStates(GameType gameType) =>
        ChangeBoard(gameType, static board => board.categoryColorStates = null);

    public List<CategoryColorState> GetCategoryColorStates(GameType gameType) =>
        GetBoardState(gameType).categoryColorStates ?? [];

    /// <summary>Notes that a marker has painted a word, or no longer has it.</summary>
    public void SaveMarkerState(Marker marker, WordItem wordItem, GameType gameType, bool isSelected, bool isHinted) =>
        ChangeBoard(gameType, board =>
        {
            var state = FindMarkerState(board, marker);
            if (!isSelected)
            {
                state?.RemoveWord(wordItem.WordText);
                return;
            }

            if (state == null)
            {
                state = new() { index = MarkersManager.Instance.GetMarkerIndex(marker) };
                (board.markerStates ??= []).Add(state);
            }

            state.AddWord(wordItem.WordText, isHinted);
        });

    /// <summary>Takes a marker's words away: with <paramref name="force"/> also those that hints have painted.</summary>
    public void ResetMarkerState(Marker marker, GameType gameType, bool force) =>
        ChangeBoard(gameType, board =>
            FindMarkerState(board, marker)?.selectedWords?.RemoveAll(painted => force || !painted.isHinted)
        );

    public void CompleteMarker(Marker marker, GameType gameType) =>
        ChangeBoard(gameType, board => FindMarkerState(board, marker)?.isCompleted = true);

    public List<MarkerState> GetMarkerStates(int levelIndex, GameType gameType) =>
        (HasBoardState(levelIndex, gameType) ? GetBoardState(gameType).markerStates : null) ?? [];

    public void ClearMarkerStates(GameType gameType) =>
        ChangeBoard(gameType, static board => board.markerStates = null);

    private static MarkerState? FindMarkerState(BoardState board, Marker? marker)
    {
        var index = MarkersManager.Instance.GetMarkerIndex(marker);
        return board.markerStates?.Find(state => state.index == index);
    }

    private static bool IsForCategory(CategoryColorState state, string category) =>
        state.category.Equals(category, StringComparison.OrdinalIgnoreCase);
}
