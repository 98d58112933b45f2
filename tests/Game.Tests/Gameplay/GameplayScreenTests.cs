/*
 * Each test opens a numbered level in a TestGame, changes it by drags, energy calls or events sent
 * by hand, lets game time pass and then looks at the texts, boxes and managers that result. The
 * managers are singletons, so the tests and the game work on the same state. Checks have to come
 * after a wait, because popups, reveals and counters change over game time. The constructor sets
 * the language before it starts the game, and Dispose takes everything down again after each test.
 */
using Lexora.LevelCompiler.Playing;

namespace Lexora.Game.Tests.Gameplay;

/// <summary>Tests the gameplay screen through its visible texts.</summary>
public sealed class GameplayScreenTests : IDisposable
{
    private const string Title = "One category in each row";

    private readonly TestFiles files = new();
    private readonly TestGame game;

    public GameplayScreenTests()
    {
        // The expected texts are English, so the device language has to be set before the game
        // starts and picks its texts.
        Locally.SaveDeviceLanguageCode("en");
        game = new();
    }

    private static EnergyManager Energy => EnergyManager.Instance;

    [Fact]
    public void Board_title_is_replaced_by_the_move_counter_from_level_6()
    {
        Assert.Equal((true, false), Read(level: 4));
        Assert.Equal((true, false), Read(level: 5));
        Assert.Equal((false, true), Read(level: 6));

        (bool Title, bool Moves) Read(int level)
        {
            // Opens the level anew, so the three calls don't depend on each other. The number is
            // read from the energy manager after opening, since each level may grant a different
            // one.
            game.Open(level);
            return (game.Texts.Contains(Title), game.Texts.Contains($"{Energy.CurrentEnergy}"));
        }
    }

    [Theory]
    [InlineData("normal", false)]
    [InlineData("hard", true)]
    public void Board_of_a_season_event_says_whether_its_level_is_hard(string difficulty, bool isMarked)
    {
        game.Open(20);
        // Level 20 is opened as usual and then altered: its game type and difficulty are
        // overwritten, and a second LevelLoadedEvent announces them to the screen. This spares the
        // test from setting up a season event.
        GameManager.Instance.CurrentGameType = GameType.SeasonEvent;
        LevelManager.Instance.CurrentLoadedLevel!.levelDifficulty = difficulty;
        EventManager.Instance.Notify(new LevelLoadedEvent(20, false, difficulty, GameType.SeasonEvent));
        game.Wait(0.2);
        Assert.Equal(isMarked, game.Texts.Contains("HARD"));
    }

    [Fact]
    public void Hint_price_is_visible_next_to_the_color_markers()
    {
        game.Open(8);
        var price = game.Screen.Stage.FindAll<HintButton>().Single().Object.Find("Price")!;
        Assert.True(price.IsActiveInScene);
        // The right edge of the price must lie between the left edge of the canvas and the left
        // edge of the markers' parent, so the price neither leaves the canvas nor covers the
        // markers.
        Assert.InRange(
            price.Box.CanvasRect.Right,
            0,
            game.Screen.Stage.FindAll<Marker>().First().Object.Parent!.Box.CanvasRect.Left
        );
    }

    [Fact]
    public void First_arrow_key_press_on_a_board_selects_the_pause_button()
    {
        game.Open(4);
        // Remembered to show at the end that the click didn't spend a hint, as it could if the
        // selection began at the hint button.
        var hints = SaveManager.Hints;
        game.Screen.Stage.Pointer.StepSelection(Vector2.UnitY);
        game.Screen.Stage.Pointer.ClickSelected();
        game.WaitForPopup();
        Assert.Contains("Paused", game.Texts);
        Assert.Equal(hints, SaveManager.Hints);
    }

    [Fact]
    public void Escape_opens_and_closes_the_pause_menu_except_during_a_drag()
    {
        // The back press comes while a word is still held. Only after the release and a rest is
        // the popup checked, so a menu that opened late would be noticed too.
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
    public void Explanation_of_the_move_counter_is_shown_in_level_6_until_the_first_move()
    {
        const string Meaning = "Every swap takes a move";
        game.Open(7);
        Assert.DoesNotContain(Meaning, game.Texts);

        game.Open(6);
        Assert.Contains(Meaning, game.Texts);
        // Energy is consumed directly in place of a real swap, so the explanation has to react to
        // the energy itself and not to a drag.
        Energy.TryConsumeEnergy(1);
        game.Wait(0.5);
        Assert.DoesNotContain(Meaning, game.Texts);
    }

    [Fact]
    public void Name_of_a_completed_picture_category_is_shown_briefly()
    {
        game.Open(11);
        WordItem? picture = null;
        EventManager.Instance.Subscribe(new EventListener<PictureCategoryFoundEvent>(found => picture = found.word));
        // The solver supplies drags that complete the loaded level. They are taken one at a time,
        // because the loop stops as soon as a picture category is found.
        using var drags = Solver.Solve(LevelManager.Instance.CurrentLoadedLevel!, 0)!.Drags.GetEnumerator();
        while (picture == null && drags.MoveNext())
        {
            game.Drag(drags.Current.Word, drags.Current.Target);
            // Waits until the picture is found or the reveal is over, so that the next drag
            // doesn't start while categories are still being revealed.
            game.WaitFor(() => picture != null || !WordManager.Instance.IsRevealingCategories, "the picture");
        }

        // The counter of completed categories is shown first. The name takes its place within 0.6
        // s and is gone 2 s later.
        Assert.Contains(
            $"{CategoryManager.Instance.TotalCompletedCategories}/{CategoryManager.Instance.TotalCategoryCount}",
            game.Texts
        );
        game.Wait(0.6);
        Assert.Contains(picture!.Category, game.Texts);
        game.Wait(2);
        Assert.DoesNotContain(picture.Category, game.Texts);
    }

    [Fact]
    public void Category_tutorial_hides_the_board_title()
    {
        game.Open(2);
        // The tutorial events are sent by hand, so only the screen's reaction to them is tested:
        // the title goes at the start event and returns at the completion event.
        EventManager.Instance.Notify(new FTUECategoryStartedEvent(2));
        game.Wait(0.3);
        Assert.DoesNotContain(Title, game.Texts);

        EventManager.Instance.Notify(new FTUECategoryCompletedEvent(2));
        game.Wait(0.3);
        Assert.Contains(Title, game.Texts);
    }

    [Fact]
    public void Extra_moves_are_added_to_the_displayed_number_after_their_animation()
    {
        game.Open(12);
        var moves = Energy.CurrentEnergy;
        Energy.TryConsumeEnergy(1);
        game.Wait();
        Assert.Contains($"{moves - 1}", game.Texts);

        Energy.AddEnergy(10);
        // The energy has already grown, but the display keeps the old number until the animation
        // ends, between 4.9 s and 5.4 s after the call. It then shows moves - 1 + 10 = moves + 9.
        game.Wait(4.9);
        Assert.Contains($"{moves - 1}", game.Texts);
        game.Wait(0.5);
        Assert.Contains($"{moves + 9}", game.Texts);
        Assert.Contains("+10", game.Texts);

        Energy.AddEnergy(7);
        // Reports the arrival of the particles directly instead of waiting for the animation, so
        // the number rises at once: moves + 9 + 7 = moves + 16.
        game.Screen.Stage.FindAll<EnergyTopUIView>().Single().HandleParticleCollision();
        game.Wait();
        Assert.Contains($"{moves + 16}", game.Texts);
    }

    [Fact]
    public void Warning_sound_for_few_remaining_moves_plays_once()
    {
        var warnings = 0;
        // The sound is recognized by its log line, so a change to the wording of that line would
        // break this count.
        void Count(LogLevel level, string line) => warnings += line.Contains("Playing SFX: energy_low_power") ? 1 : 0;
        Log.LineWritten += Count;
        game.Open(12);
        // Leaves exactly 6 moves, which must not warn yet. The loop below goes on to 5, 4 and 3,
        // and only one of these steps may play the sound.
        Energy.TryConsumeEnergy(Energy.CurrentEnergy - 6);
        game.Wait(1);
        Assert.Equal(0, warnings);

        for (var move = 0; move < 3; move++)
        {
            Energy.TryConsumeEnergy(1);
            game.Wait(1);
        }

        // Removed before the last assertion, so that a wrong count doesn't leave the handler
        // attached for later tests.
        Log.LineWritten -= Count;
        Assert.Equal(1, warnings);
    }

    [Fact]
    public void Level_cannot_be_paused_while_a_completed_row_is_revealed()
    {
        game.Open(3);
        // The loop has no step of its own: remaining changes in the body, and only when a drag has
        // completed a row. Drags that complete none skip the pause checks.
        for (var remaining = CountRemaining(); remaining > 0; )
        {
            var (word, target) = SimulatedPlayer.GoodMove!.Value;
            game.Drag(word.SequenceIndex, target.SequenceIndex);
            if (CountRemaining() == remaining)
            {
                continue;
            }

            remaining = CountRemaining();
            Assert.False(GameManager.AcceptInput);
            Assert.False(TryPause());
            game.Wait(3);
            // Level 3 has four categories, so 3 remaining ones give "1/4". Pausing works again
            // after each row except the last, when the level is over.
            Assert.Contains($"{4 - remaining}/4", game.Texts);
            Assert.Equal(remaining > 0, TryPause());
            game.Screen.PressBack();
            game.Wait(1);
        }

        bool TryPause()
        {
            // Taps a fixed point of the stage, which must hit the pause button. If the button
            // moves, this point has to follow.
            game.Screen.Tap(new Vector2(88, 90));
            game.Wait(0.3);
            return game.Texts.Contains("Paused");
        }

        static int CountRemaining() => WordManager.Instance.BoardModel!.UncompletedCategories.Count;
    }

    [Theory]
    [InlineData(540, 960, 1)]
    [InlineData(400, 700, 1.02)]
    [InlineData(540, 1200, 1)]
    [InlineData(1024, 768, 1.17)]
    [InlineData(1280, 720, 1.42)]
    [InlineData(2560, 1080, 1.42)]
    public void Board_fills_the_window_without_overlapping_the_bars_around_it(int width, int height, double scale)
    {
        game.Open(12);
        game.Screen.Stage.Resize(width, height);

        var stage = game.Screen.Stage;
        var board = WordManager.Instance.Grid.Box;
        Assert.Equal(scale, board.Scale.X, 0.01);
        var bars = new[] { stage.FindAll<TopUIView>().Single().Box, stage.FindAll<SafePaddingBottom>().Single().Box };
        // No bar may overlap the board, and all three boxes must lie within the visible part of
        // the stage at every window size.
        Assert.All(bars, bar => Assert.False(bar.CanvasRect.IntersectsWith(board.CanvasRect)));
        Assert.All([.. bars, board], part => Assert.True(stage.VisibleRect.Contains(part.CanvasRect)));
        // Only a top bar centred on the board must be as wide as the board, to within 1 unit. In a
        // layout that puts them side by side the widths may differ.
        if (bars[0].CanvasCenter.X == board.CanvasCenter.X)
        {
            Assert.Equal(board.CanvasRect.Width, bars[0].CanvasRect.Width, 1f);
        }
    }

    [Fact]
    public void Picture_tooltip_closes_after_its_timeout_or_when_another_opens()
    {
        game.Open(12);
        var first = FindTooltip(0);
        var second = FindTooltip(1);
        Click("HOT-DOG STAND", first);
        Click("HOT-DOG STAND", first);
        Assert.Contains("HOT-DOG STAND", game.Texts);

        Click("ICE CREAM", second);
        Assert.DoesNotContain("HOT-DOG STAND", game.Texts);
        Assert.Contains("ICE CREAM", game.Texts);
        // The name list holds each word once, while the total counts every click: two on the first
        // tooltip and one on the second make 3.
        Assert.Equal(["HOT-DOG STAND", "ICE CREAM"], WordIconTooltipManager.TooltipNames);
        Assert.Equal(3, SaveManager.GetTooltipUsedTotal(GameType.MainGame));

        game.Wait(WordIconTooltipManager.TimeToHide);
        Assert.DoesNotContain("ICE CREAM", game.Texts);

        // Tooltips are inactive until they are opened, so the search has to include inactive
        // objects.
        WordIconTooltip FindTooltip(int tile) =>
            WordManager.Instance.visibleWords[tile].Object.Find<WordIconTooltip>(includeInactive: true)!;

        void Click(string word, WordIconTooltip tooltip)
        {
            EventManager.Instance.Notify(new WordIconTooltipClickedEvent(new(word), tooltip));
            game.Wait(0.5);
        }
    }

    public void Dispose()
    {
        // The game is disposed first, because it may still use the test files and the language
        // data while it shuts down.
        game.Dispose();
        files.Dispose();
        Locally.Cleanup();
    }
}
