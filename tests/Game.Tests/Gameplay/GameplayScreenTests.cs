using Lexora.LevelCompiler.Playing;

namespace Lexora.Game.Tests.Gameplay;

/// <summary>The whole game from its start on, by what can be read on the screen.</summary>
public sealed class GameplayScreenTests : IDisposable
{
    private const string Title = "One category in each row";

    private readonly OwnFiles files = new();
    private readonly PlayedGame game;

    public GameplayScreenTests()
    {
        Locally.SaveDeviceLanguageCode("en");
        game = new();
    }

    private static EnergyManager Energy => EnergyManager.Instance;

    [Fact]
    public void The_title_stands_there_until_moves_are_counted()
    {
        Assert.Equal((true, false), Read(level: 4));
        Assert.Equal((true, false), Read(level: 5));
        Assert.Equal((false, true), Read(level: 6));

        (bool Title, bool Moves) Read(int level)
        {
            game.Open(level);
            return (game.Texts.Contains(Title), game.Texts.Contains($"{Energy.CurrentEnergy}"));
        }
    }

    [Fact]
    public void The_price_of_a_hint_can_be_read_beside_the_markers()
    {
        game.Open(8);
        var price = game.Screen.Stage.FindAll<HintButton>().Single().Object.Find("Price")!;
        Assert.True(price.IsActiveInScene);
        Assert.InRange(
            price.Box.CanvasRect.Right,
            0,
            game.Screen.Stage.FindAll<Marker>().First().Object.Parent!.Box.CanvasRect.Left
        );
    }

    [Fact]
    public void Escape_pauses_the_level_and_goes_on_with_it()
    {
        game.Hold(0, 1);
        game.Screen.PressBack();
        game.Release();
        game.Rest();
        Assert.False(PopUpsManager.PopUpOpen);

        game.Screen.PressBack();
        game.WaitForPopup();
        Assert.Contains("Paused", game.Texts);
        game.Screen.PressBack();
        game.Wait(0.5);
        Assert.False(PopUpsManager.PopUpOpen);
    }

    [Fact]
    public void The_bar_says_what_moves_are_until_the_first_is_made()
    {
        const string Meaning = "Every swap takes a move";
        game.Open(7);
        Assert.DoesNotContain(Meaning, game.Texts);

        game.Open(6);
        Assert.Contains(Meaning, game.Texts);
        Energy.TryConsumeEnergy(1);
        game.Wait(0.5);
        Assert.DoesNotContain(Meaning, game.Texts);
    }

    [Fact]
    public void A_picture_is_named_and_counted_when_it_has_come_together()
    {
        game.Open(11);
        WordItem? landed = null;
        EventManager.Instance.Subscribe(new Ear<PictureCategoryFoundEvent>(found => landed = found.word));
        using var drags = Solver.Solve(LevelManager.Instance.CurrentLoadedLevel!, 0)!.Drags.GetEnumerator();
        while (landed == null && drags.MoveNext())
        {
            game.Drag(drags.Current.Word, drags.Current.Target);
            game.WaitFor(() => landed != null || !WordManager.Instance.IsRevealingCategories, "the picture");
        }

        Assert.Contains(
            $"{CategoryManager.Instance.TotalCompletedCategories}/{CategoryManager.Instance.TotalCategoryCount}",
            game.Texts
        );
        game.Wait(0.6);
        Assert.Contains(landed!.Category, game.Texts);
        game.Wait(2);
        Assert.DoesNotContain(landed.Category, game.Texts);
    }

    [Fact]
    public void The_lesson_about_categories_has_no_title_above_it()
    {
        game.Open(2);
        EventManager.Instance.Notify(new FTUECategoryStartedEvent(2));
        game.Wait(0.3);
        Assert.DoesNotContain(Title, game.Texts);

        EventManager.Instance.Notify(new FTUECategoryCompletedEvent(2));
        game.Wait(0.3);
        Assert.Contains(Title, game.Texts);
    }

    [Fact]
    public void Lost_moves_show_at_once_and_won_ones_when_they_arrive()
    {
        game.Open(12);
        var moves = Energy.CurrentEnergy;
        Energy.TryConsumeEnergy(1);
        game.Wait();
        Assert.Contains($"{moves - 1}", game.Texts);

        Energy.AddEnergy(10);
        game.Wait(4.9);
        Assert.Contains($"{moves - 1}", game.Texts);
        game.Wait(0.5);
        Assert.Contains($"{moves + 9}", game.Texts);
        Assert.Contains("+10", game.Texts);

        Energy.AddEnergy(7);
        game.Screen.Stage.FindAll<EnergyTopUIView>().Single().HandleParticleCollision();
        game.Wait();
        Assert.Contains($"{moves + 16}", game.Texts);
    }

    [Fact]
    public void The_player_is_warned_once_of_the_last_moves()
    {
        var warnings = 0;
        void Count(LogLevel level, string line) => warnings += line.Contains("Playing SFX: energy_low_power") ? 1 : 0;
        Log.LineWritten += Count;
        game.Open(12);
        Energy.TryConsumeEnergy(Energy.CurrentEnergy - 6);
        game.Wait(1);
        Assert.Equal(0, warnings);

        for (var move = 0; move < 3; move++)
        {
            Energy.TryConsumeEnergy(1);
            game.Wait(1);
        }

        Log.LineWritten -= Count;
        Assert.Equal(1, warnings);
    }

    [Fact]
    public void A_level_can_be_paused_between_its_rows_but_not_while_one_lights_up()
    {
        game.Open(3);
        for (var left = Left(); left > 0; )
        {
            var (word, target) = ClumsyHand.GoodMove!.Value;
            game.Drag(word.SequenceIndex, target.SequenceIndex);
            if (Left() == left)
            {
                continue;
            }

            left = Left();
            Assert.False(GameManager.AcceptInput);
            Assert.False(IsPaused());
            game.Wait(3);
            Assert.Contains($"{4 - left}/4", game.Texts);
            Assert.Equal(left > 0, IsPaused());
            game.Screen.PressBack();
            game.Wait(1);
        }

        bool IsPaused()
        {
            game.Screen.Tap(new Vector2(88, 90));
            game.Wait(0.3);
            return game.Texts.Contains("Paused");
        }

        static int Left() => WordManager.Instance.BoardModel!.UncompletedCategories.Count;
    }

    [Theory]
    [InlineData(540, 960, 1)]
    [InlineData(400, 700, 1.02)]
    [InlineData(540, 1200, 1)]
    [InlineData(1024, 768, 1.17)]
    [InlineData(1280, 720, 1.42)]
    [InlineData(2560, 1080, 1.42)]
    public void The_board_takes_the_room_that_a_window_has_and_nothing_lies_over_it(int width, int height, double size)
    {
        game.Open(12);
        game.Screen.Stage.Resize(width, height);

        var (stage, board) = (game.Screen.Stage, WordManager.Instance.Grid.Box);
        Assert.Equal(size, board.Scale.X, 0.01);
        var bars = new[] { stage.FindAll<TopUIView>().Single().Box, stage.FindAll<SafePaddingBottom>().Single().Box };
        Assert.All(bars, bar => Assert.False(bar.CanvasRect.IntersectsWith(board.CanvasRect)));
        Assert.All([.. bars, board], part => Assert.True(stage.VisibleRect.Contains(part.CanvasRect)));
        if (bars[0].CanvasCenter.X == board.CanvasCenter.X)
        {
            Assert.Equal(board.CanvasRect.Width, bars[0].CanvasRect.Width, 1f);
        }
    }

    [Fact]
    public void A_picture_is_named_beside_its_tile_until_the_next_is_asked_for()
    {
        game.Open(12);
        var (first, second) = (Badge(0), Badge(1));
        Ask("HOT-DOG STAND", first);
        Ask("HOT-DOG STAND", first);
        Assert.Contains("HOT-DOG STAND", game.Texts);

        Ask("ICE CREAM", second);
        Assert.DoesNotContain("HOT-DOG STAND", game.Texts);
        Assert.Contains("ICE CREAM", game.Texts);
        Assert.Equal(["HOT-DOG STAND", "ICE CREAM"], WordIconTooltipManager.TooltipNames);
        Assert.Equal(3, SaveManager.GetTooltipUsedTotal(GameType.MainGame));

        game.Wait(WordIconTooltipManager.TimeToHide);
        Assert.DoesNotContain("ICE CREAM", game.Texts);

        WordIconTooltip Badge(int tile) =>
            WordManager.Instance.visibleWords[tile].Object.Find<WordIconTooltip>(includeInactive: true)!;

        void Ask(string word, WordIconTooltip badge)
        {
            EventManager.Instance.Notify(new WordIconTooltipClickedEvent(new(word), badge));
            game.Wait(0.5);
        }
    }

    public void Dispose()
    {
        game.Dispose();
        files.Dispose();
        Locally.Cleanup();
    }
}
