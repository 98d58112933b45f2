using Lexora.LevelCompiler.Playing;

namespace Lexora.Game.Tests.Scenes;

/// <summary>The process can end at any moment, and the next start shows what the player last saw.</summary>
public sealed class ResumeTests : IDisposable
{
    private readonly OwnFiles files = new();

    [Theory]
    [InlineData(7, "an ordinary level")]
    [InlineData(11, "a picture that has merged")]
    [InlineData(21, "a hard level")]
    [InlineData(17, "glue")]
    [InlineData(31, "glue and planks")]
    [InlineData(20, "planks")]
    public void A_killed_game_comes_back_to_the_same_board(int level, string with)
    {
        var game = new PlayedGame();
        try
        {
            game.Open(level);
            var drags = Solver.Solve(LevelManager.Instance.CurrentLoadedLevel!, 0)!.Drags;
            foreach (var stretch in drags.Chunk(drags.Count / 4))
            {
                foreach (var (word, target) in stretch)
                {
                    game.Drag(word, target);
                }

                game.GoToBoard();
                var seen = SeenAtRest(game);
                files.Kill(game);
                game = new();
                var again = SeenAtRest(game);
                Assert.True(seen == again, $"With {with}, gone: {Missing(again, seen)}; new: {Missing(seen, again)}");
            }

            Assert.Empty(game.Errors);
        }
        finally
        {
            game.Dispose();
        }
    }

    [Theory]
    [InlineData("a word is missing")]
    [InlineData("fewer moves than none")]
    public void A_damaged_board_begins_afresh_and_says_so_once(string damage)
    {
        string seen;
        using (var game = new PlayedGame())
        {
            game.Open(7);
            seen = Seen(game);
            files.Kill(game);
        }

        var store = new LocalStoreService("LocalSave");
        var record = new LocalSaveConfigs();
        record.ApplyJson(store.GetSave());
        (record.boardState.energy, var missing) = damage == "a word is missing" ? (5, 1) : (-2, 0);
        record.boardState.playerSequence!.RemoveRange(3, missing);
        store.SetSave(record.GetJson());
        files.OpenValues();

        using (var game = new PlayedGame())
        {
            Assert.Contains(Locally.GetLocal(LexoraKeys.SAVE_DAMAGED), game.Texts);
            game.Wait(3);
            Assert.Equal(seen, Seen(game));
        }

        files.OpenValues();
        using var next = new PlayedGame();
        Assert.DoesNotContain(Locally.GetLocal(LexoraKeys.SAVE_DAMAGED), next.Texts);
    }

    [Fact]
    public void A_player_whose_disk_takes_nothing_can_play_and_is_told()
    {
        File.WriteAllText(Files.DataFolder, "no folder");
        files.OpenValues();
        using var game = new PlayedGame();
        game.WaitFor(() => game.Texts.Contains(Locally.GetLocal(LexoraKeys.SAVE_FAILED)), "the warning");
        game.Win();
    }

    [Fact]
    public void A_killed_game_comes_back_to_its_paint_and_hints()
    {
        string seen;
        using (var game = new PlayedGame())
        {
            game.Open(8);
            HintsManager.Instance.SetHints(2, "Gift");
            var categories = WordManager.Instance.BoardModel!.AllCategories;
            game.Paint(categories[0]);
            game.Rest();
            game.Paint(categories[1], words: 2);
            game.Rest();
            seen = Seen(game);
            files.Kill(game);
        }

        using var next = new PlayedGame();
        Assert.Equal(seen, Seen(next));
        next.Paint(WordManager.Instance.BoardModel!.UncompletedCategories[0]);
        next.Rest();
        Assert.Equal(2, WordManager.Instance.BoardModel!.CompletedCategories.Count);
    }

    public void Dispose() => files.Dispose();

    /// <summary>What is still on its way, such as planks that fall, has come when nothing changes any more.</summary>
    private static string SeenAtRest(PlayedGame game)
    {
        var seen = "";
        game.WaitFor(
            () =>
            {
                var previous = seen;
                game.Wait(1);
                seen = Seen(game);
                return seen == previous;
            },
            "the board to stay as it is"
        );
        return seen;
    }

    private static string Missing(string from, string other) =>
        string.Join(", ", other.Split(' ').Except(from.Split(' ')));

    /// <summary>Whether an advert lies ready has nothing to do with the board.</summary>
    private static string Seen(PlayedGame game) =>
        $"{PlayedGame.Progress} | {string.Join(' ', game.Screen.Texts.Where(static text => text != Locally.GetLocal(LexoraKeys.ADVERT)).Order())}";
}
