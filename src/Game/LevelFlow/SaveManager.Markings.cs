/*
 * Records hint and color marks inside the saved board of a game type, so that an unfinished level
 * can show them again. Writers hand a change to ChangeBoard, and readers go through GetBoardState.
 * HintedWordsIndices and GetMarkerStates first check HasBoardState, because the saved board may
 * belong to another level; IsHintedWord and GetCategoryColorStates read the board without that
 * check. The lists stay null until something is saved. Saved markers are identified by their
 * MarkersManager index, their words by text, and categories by name regardless of case.
 */
namespace Lexora.Gameplay;

/// <content>Saves which words of an unfinished level were hinted or colored.</content>
public partial class SaveManager
{
    /// <summary>
    /// Union keeps the saved order and drops duplicates: saved indices 2, 5 and new hints 5, 7 give
    /// 2, 5, 7. Null words are skipped.
    /// </summary>
    public void SaveHintedWords(IEnumerable<WordItem?> hintedWords, GameType gameType) =>
        ChangeBoard(gameType, board =>
            board.hintedWordsIndices = [
                .. (board.hintedWordsIndices ?? []).Union(
                    hintedWords.OfType<WordItem>().Select(static word => word.SequenceIndex)
                ),
            ]
        );

    [Unused]
    public void ClearHintedWords(GameType gameType) =>
        ChangeBoard(gameType, static board => board.hintedWordsIndices = null);

    /// <summary>
    /// Returns the indices of the words that were revealed by hints, or null if the saved board is of another level.
    /// </summary>
    public List<int>? HintedWordsIndices(int levelIndex, GameType gameType) =>
        HasBoardState(levelIndex, gameType) ? GetBoardState(gameType).hintedWordsIndices : null;

    /// <summary>Whether hints have marked or painted words of the level.</summary>
    public bool HasHintedWords(int levelIndex, GameType gameType) =>
        HintedWordsIndices(levelIndex, gameType) is { Count: > 0 }
        || GetMarkerStates(levelIndex, gameType)
            .Exists(static state => state.selectedWords?.Exists(static word => word.isHinted) == true);

    /// <summary>Whether the tile was colored by a hint.</summary>
    public bool IsHintedWord(WordItem wordItem, GameType gameType) =>
        FindMarkerState(GetBoardState(gameType), wordItem.GetMarker())
            ?.selectedWords?.Find(selected => selected.word == wordItem.WordText)
            ?.isHinted == true;

    /// <summary>
    /// Updates the entry in place if the category has one, so that a category isn't listed twice.
    /// "Food" and "food" share an entry, which keeps the spelling that was saved first.
    /// </summary>
    public void SaveCategoryColorState(string category, int index, GameType gameType) => ChangeBoard(gameType, board =>
        {
            board.categoryColorStates ??= [];
            if (board.categoryColorStates.Find(state => IsForCategory(state, category)) is { } existing)
            {
                existing.index = index;
            }
            else
            {
                board.categoryColorStates.Add(new() { category = category, index = index });
            }
        });

    [Unused]
    public void RemoveCategoryColorState(string category, GameType gameType) =>
        ChangeBoard(gameType, board => board.categoryColorStates?.RemoveAll(state => IsForCategory(state, category)));

    [Unused]
    public void ClearCategoryColorStates(GameType gameType) =>
        ChangeBoard(gameType, static board => board.categoryColorStates = null);

    /// <summary>
    /// If no colors are saved, the result is a new list that isn't part of the board, so adding to
    /// it saves nothing.
    /// </summary>
    public List<CategoryColorState> GetCategoryColorStates(GameType gameType) =>
        GetBoardState(gameType).categoryColorStates ?? [];

    /// <summary>Saves that a marker was applied to a word or removed from it.</summary>
    public void SaveMarkerState(Marker marker, WordItem wordItem, GameType gameType, bool isSelected, bool isHinted) =>
        ChangeBoard(gameType, board =>
        {
            var state = FindMarkerState(board, marker);
            // Removing a word never creates a state; for a marker without one there is nothing to
            // do.
            if (!isSelected)
            {
                state?.RemoveWord(wordItem.WordText);
                return;
            }

            if (state == null)
            {
                // The index is what FindMarkerState searches for, so it must be set before the
                // state can be found again.
                state = new() { index = MarkersManager.Instance.GetMarkerIndex(marker) };
                (board.markerStates ??= []).Add(state);
            }

            state.AddWord(wordItem.WordText, isHinted);
        });

    /// <summary>Saves that a marker was removed from all its words.</summary>
    /// <param name="force">Whether to include words that were colored by hints.</param>
    public void ResetMarkerState(Marker marker, GameType gameType, bool force) =>
        ChangeBoard(gameType, board =>
            FindMarkerState(board, marker)?.selectedWords?.RemoveAll(selected => force || !selected.isHinted)
        );

    /// <summary>
    /// Does nothing if no word was ever saved for the marker, because there is no state to
    /// complete.
    /// </summary>
    public void CompleteMarker(Marker marker, GameType gameType) =>
        ChangeBoard(gameType, board => FindMarkerState(board, marker)?.isCompleted = true);

    /// <summary>
    /// Returns an empty list, not null, if the saved board is of another level or has no markers.
    /// </summary>
    public List<MarkerState> GetMarkerStates(int levelIndex, GameType gameType) =>
        (HasBoardState(levelIndex, gameType) ? GetBoardState(gameType).markerStates : null) ?? [];

    [Unused]
    public void ClearMarkerStates(GameType gameType) =>
        ChangeBoard(gameType, static board => board.markerStates = null);

    /// <summary>
    /// Compares indices because the saved state refers to its marker by index, not by reference.
    /// Returns null if the board has no state for it.
    /// </summary>
    private static MarkerState? FindMarkerState(BoardState board, Marker? marker)
    {
        var index = MarkersManager.Instance.GetMarkerIndex(marker);
        return board.markerStates?.Find(state => state.index == index);
    }

    private static bool IsForCategory(CategoryColorState state, string category) =>
        state.category.Equals(category, StringComparison.OrdinalIgnoreCase);
}
