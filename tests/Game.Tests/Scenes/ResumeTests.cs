/*
 * Drives boards through a TestGame, ends the process state with files.Kill or breaks the save on
 * purpose, and then checks what a new TestGame shows. Boards are compared as strings:
 * DescribeBoard joins the progress with the sorted visible texts, and DescribeIdleBoard repeats
 * that until the result stops changing. Games in one test pass their state on through the storage
 * behind the shared files field, so a game has to be killed or disposed before the next one is
 * created. A visible warning is part of the texts too, which is why it is closed before boards are
 * compared.
 */
using Lexora.LevelCompiler.Playing;

namespace Lexora.Game.Tests.Scenes;

/// <summary>Tests that a killed game resumes the board that the player last saw.</summary>
public sealed class ResumeTests : IDisposable
{
    private readonly TestFiles files = new();

    [Theory]
    [InlineData(7, "an ordinary level")]
    [InlineData(11, "a picture that has merged")]
    [InlineData(21, "a hard level")]
    [InlineData(17, "glue")]
    [InlineData(31, "glue and planks")]
    [InlineData(20, "planks")]
    public void Board_is_unchanged_after_the_game_was_killed_and_restarted(int level, string feature)
    {
        // The variable is reassigned after each kill, which a using declaration would forbid, so
        // the finally block disposes whichever game is the current one.
        var game = new TestGame();
        try
        {
            game.Open(level);
            // The drags are computed once, for the untouched board. Later parts still fit after a
            // restart only if the restored board has the same words at the same positions.
            var drags = Solver.Solve(LevelManager.Instance.CurrentLoadedLevel!, 0)!.Drags;
            // The part size is a quarter, rounded down, so 42 drags give four parts of 10 and one
            // of 2, and the game is killed five times. Fewer than four drags would give a size of
            // 0, for which Chunk throws.
            foreach (var part in drags.Chunk(drags.Count / 4))
            {
                foreach (var (word, target) in part)
                {
                    game.Drag(word, target);
                }

                game.GoToBoard();
                var before = DescribeIdleBoard(game);
                files.Kill(game);
                game = new();
                var after = DescribeIdleBoard(game);
                Assert.True(
                    before == after,
                    $"With {feature}, missing: {Subtract(before, after)}; new: {Subtract(after, before)}"
                );
            }

            Assert.Empty(game.Errors);
        }
        finally
        {
            game.Dispose();
        }
    }

    [Theory]
    [InlineData("a missing word")]
    [InlineData("a negative number of moves")]
    public void Damaged_saved_board_is_restarted_and_the_player_is_informed_once(string damage)
    {
        string expected;
        using (var game = new TestGame())
        {
            game.Open(7);
            // No word has been dragged yet, so this describes level 7 as it looks when it starts.
            expected = DescribeBoard(game);
            files.Kill(game);
        }

        var store = new LocalStoreService("LocalSave");
        var record = new LocalSaveConfigs();
        record.ApplyJson(store.GetSave());
        if (damage == "a missing word")
        {
            record.boardState.energy = 5;
            record.boardState.playerSequence!.RemoveAt(3);
        }
        else
        {
            record.boardState.energy = -2;
        }

        store.SetSave(record.GetJson());
        // The save was changed directly in the store, so the values are reloaded before the next
        // game starts from them.
        files.ReloadValues();

        using (var game = new TestGame())
        {
            game.Wait(30);
            Assert.Contains(Locally.GetLocal(LexoraKeys.SAVE_DAMAGED), game.Texts);
            // The warning's text would otherwise appear in the description and make it differ from
            // the expected board.
            CloseWarning(game);
            Assert.Equal(expected, DescribeBoard(game));
        }

        // A third start shows that the repaired save no longer triggers the warning.
        files.ReloadValues();
        using var next = new TestGame();
        Assert.DoesNotContain(Locally.GetLocal(LexoraKeys.SAVE_DAMAGED), next.Texts);
    }

    [Fact]
    [ExpectedErrors(
        "Could not find a part of the path",
        "already exists",
        "can't be written",
        "Failed with the codes",
        "Cloud save failed"
    )]
    public void Game_can_be_played_and_shows_a_warning_if_saving_fails()
    {
        // A file that takes the folder's name keeps the folder from being created, so saving fails
        // from the start.
        File.WriteAllText(Files.DataFolder, "no folder");
        files.ReloadValues();
        using var game = new TestGame();
        var warning = Locally.GetLocal(LexoraKeys.SAVE_FAILED);
        game.WaitFor(() => game.Texts.Contains(warning), "the warning");
        game.Wait(120);
        Assert.Contains(warning, game.Texts);
        game.Win();

        // The warning disappears once saving works, and comes back if it fails again.
        File.Delete(Files.DataFolder);
        game.WaitFor(() => !game.Texts.Contains(warning), "a successful save");
        // The successful save has recreated the folder with content, so it must be removed
        // recursively before a file can take its name again.
        Directory.Delete(Files.DataFolder, recursive: true);
        File.WriteAllText(Files.DataFolder, "no folder");
        // Changing a saved value gives the game something new to write, and that write fails.
        SaveManager.Coins++;
        game.WaitFor(() => game.Texts.Contains(warning), "the warning");

        // A warning that the player has closed stays closed.
        CloseWarning(game);
        game.Wait(120);
        Assert.DoesNotContain(warning, game.Texts);
        File.Delete(Files.DataFolder);
    }

    [Fact]
    public void Painted_words_and_hints_are_restored_after_the_game_was_killed()
    {
        string expected;
        using (var game = new TestGame())
        {
            game.Open(8);
            HintsManager.Instance.SetHints(2, "Gift");
            var categories = WordManager.Instance.BoardModel!.AllCategories;
            game.Paint(categories[0]);
            game.Rest();
            // This category stays unfinished, so the restart has to restore both a completed
            // category and a partly painted one.
            game.Paint(categories[1], words: 2);
            game.Rest();
            expected = DescribeBoard(game);
            files.Kill(game);
        }

        using var next = new TestGame();
        Assert.Equal(expected, DescribeBoard(next));
        next.Paint(WordManager.Instance.BoardModel!.UncompletedCategories[0]);
        next.Rest();
        // One category was completed before the kill and one after it, so a count of 2 shows that
        // the restored one still counts.
        Assert.Equal(2, WordManager.Instance.BoardModel!.CompletedCategories.Count);
    }

    public void Dispose() => files.Dispose();

    /// <summary>Describes the board after all animations that change it, such as falling planks, have ended.</summary>
    private static string DescribeIdleBoard(TestGame game)
    {
        // A description always contains the separator, so the first poll never equals this empty
        // string. At least two polls, one Wait(1) apart, must agree.
        var board = "";
        game.WaitFor(
            () =>
            {
                var previous = board;
                game.Wait(1);
                board = DescribeBoard(game);
                return board == previous;
            },
            "an idle board"
        );
        return board;
    }

    /// <summary>Closes the visible warning about a saved game.</summary>
    private static void CloseWarning(TestGame game)
    {
        game.Screen.Tap(
            TestGame.PositionOf(game.Screen.Stage.FindAll<SaveWarning>().First().Object.FindAll<Button>().Single())
        );
        game.Wait(0.5);
    }

    /// <summary>
    /// Compares sets of single words for the failure message. Texts that differ only in order or in
    /// how often a word occurs, such as "a b b" and "a b", give an empty result.
    /// </summary>
    private static string Subtract(string texts, string other) =>
        string.Join(", ", texts.Split(' ').Except(other.Split(' ')));

    /// <summary>The progress and all visible texts, except the one that shows whether an ad is available.</summary>
    private static string DescribeBoard(TestGame game) =>
        $"{TestGame.Progress} | {string.Join(' ', game.Screen.Texts.Where(static text => text != Locally.GetLocal(LexoraKeys.ADVERT)).Order())}";
}
