/*
 * Checks what SaveManager keeps of a main level's board: the tile order, energy, hints and
 * category colors, and what remains of them after a restart or a win. The first two tests load a
 * board, change it through a drop, an event or a direct save, and read the result back from the
 * SaveManager singleton. The last test builds board states by hand and passes them to static
 * methods that derive found categories, completed words and the first word.
 */
namespace Lexora.Game.Tests.Board;

public sealed class SavedBoardTests : BoardTest
{
    private static BoardState Kept => SaveManager.Instance.GetBoardState(GameType.MainGame);

    [Fact]
    public void Board_and_moves_are_saved_from_the_start_of_a_level()
    {
        LoadBoard("A1 B1 / B2 A2");
        Assert.Equal("A1 B1 / B2 A2", SavedBoard());
        Assert.True(SaveManager.Instance.HasBoardState(7, GameType.MainGame));
        Assert.False(SaveManager.Instance.HasBoardState(7, GameType.DailyChallenge));
        Assert.Equal(64, Kept.levelWordsSHA!.Length);

        EventManager.Instance.Notify(new EnergyChangedEvent(19, 20, false));
        Assert.Equal(19, Kept.energy);

        Drop("A1", onto: "A2");
        Assert.Equal("A2 B1 / B2 A1", SavedBoard());
    }

    [Fact]
    public void Saved_board_loses_its_hints_after_a_restart_and_is_deleted_after_a_win()
    {
        LoadBoard("A1 B1 / B2 A2");
        // Indices refer to the level's words grouped by category (A1, A2, B1, B2), not to places
        // on the board, so B1 is saved as 2. The null and the repeated A1 add nothing.
        SaveManager.Instance.SaveHintedWords([Tile("A1"), null, Tile("B1"), Tile("A1")], GameType.MainGame);
        SaveManager.Instance.SaveCategoryColorState("A", 2, GameType.MainGame);
        // Category names are compared without regard to case: "a" replaces the color of "A"
        // instead of adding an entry.
        SaveManager.Instance.SaveCategoryColorState("a", 5, GameType.MainGame);
        Assert.Equal([0, 2], Kept.hintedWordsIndices);
        Assert.Equal([("A", 5)], Kept.categoryColorStates!.Select(state => (state.category, state.index)));

        SaveManager.Instance.LevelRestarted(GameType.MainGame);
        Assert.Null(Kept.hintedWordsIndices);
        Assert.Null(Kept.categoryColorStates);
        Assert.Equal("A1 B1 / B2 A2", SavedBoard());

        SaveManager.Instance.LevelCompleted(new(GameType.MainGame));
        Assert.Equal((0, null), (Kept.level, Kept.playerSequence));
    }

    [Fact]
    public void Found_categories_are_recognized_in_a_saved_board_state()
    {
        LoadBoard("A1 A2 / B1 P1* / P:Q B2", hidden: "Q2 P2*");
        var level = LevelManager.Instance.CurrentLoadedLevel;
        // A playerSequence lists the words still on the board, as indices into the level's words.
        // Words missing from it have already been merged away.
        BoardState Left(string words) =>
            new()
            {
                playerSequence =
                [
                    .. words.Split(' ').Select(word => level!.GetWords().FindIndex(cell => cell.GetWordText() == word)),
                ],
            };
        Assert.Equal(["A"], SaveManager.FoundCategoriesFromBoardState(level, Left("B2 P P1 B1 A2 A1 Q2 P2")));

        // Picture category P isn't found yet, because its word P2 is still hidden.
        Assert.Equal(["A"], SaveManager.FoundCategoriesFromBoardState(level, Left("B2 P Q2 B1 A2 A1 P2")));

        var board = Left("B2 P Q2 B1 A2 A1");
        Assert.Equal(["P", "A"], SaveManager.FoundCategoriesFromBoardState(level, board));
        // Of 8 words 6 are left, so the 2 of P are gone, and the finished row "A2 A1" adds 2 more.
        Assert.Equal(8 - 6 + 2, SaveManager.CompletedWordsFromBoardState(level, board));
        Assert.Equal(
            ("B2", "B"),
            (
                SaveManager.GetFirstWordFromBoardState(level, board),
                SaveManager.GetFirstCategoryFromBoardState(level, board)
            )
        );
        Assert.Empty(SaveManager.FoundCategoriesFromBoardState(level, new()));
        Assert.Equal(0, SaveManager.CompletedWordsFromBoardState(null, board));
    }
}
