/*
 * Plays the levels after the first win and checks the popups that explain hints, moves, colours,
 * the calendar and new kinds of tiles. Each test drives one running game through taps, keys and
 * drags, lets time pass with Wait, and then reads the open popup, the texts on screen and the
 * saved progress. Several tests set saved values before they open a level, because these decide
 * which tutorial appears. Popups and progress are reached through static members, so a test has to
 * undo its own event subscriptions.
 */
namespace Lexora.Game.Tests.Tutorial;

/// <summary>Tests the popups and tutorials that follow the first level.</summary>
public sealed class TutorialTests : IDisposable
{
    /// <summary>
    /// Has to stay above the game: fields are initialized in this order, so the files exist when
    /// the game starts. Dispose goes the other way round.
    /// </summary>
    private readonly TestFiles files = new();
    private readonly TestGame game = new();

    [Fact]
    public void First_win_is_followed_by_a_gift_of_hints_and_then_by_level_2()
    {
        SaveManager.Hints = 1;
        game.Solve();
        game.WaitForPopup();
        Assert.Contains("Level 1", game.Texts);
        // The two hints are already added while the first popup is open, before the gift itself is
        // shown.
        Assert.Equal(3, SaveManager.Hints);
        game.Screen.PressBack();
        game.Wait(0.4);
        Assert.Contains("Congratulations", game.Texts);

        game.Screen.PressBack();
        game.Wait(0.4);
        Assert.True(PopUpsManager.IsOpen<GiftPopup>());
        game.GoToBoard();
        Assert.Equal(2, LevelManager.Instance.CurrentLoadedLevel!.levelNumber);
        Assert.False(PopUpsManager.PopUpOpen);
    }

    [Fact]
    public void Highlighted_hint_button_can_be_clicked_as_soon_as_its_tutorial_opens()
    {
        game.Open(3);
        SaveManager.Hints = 2;
        var popUp = PopUpsManager.ShowPopUp<FTUEHintPopup>()!;
        game.Wait(0.1);
        game.Screen.Tap(new Vector2(540, 900));
        // A tap next to the button neither closes the popup nor uses a hint.
        Assert.Equal((false, 2), (popUp.IsClosing, SaveManager.Hints));

        var button = TestGame.PositionOf(game.Screen.Stage.FindAll<HintButton>().Single());
        game.Screen.Tap(button);
        // The second tap comes before the popup has closed and must not use another hint: 2
        // becomes 1, not 0.
        game.Screen.Tap(button);
        game.Wait(0.5);
        Assert.Equal((false, 1), (popUp.IsActiveAndEnabled, SaveManager.Hints));
    }

    [Fact]
    public void First_click_in_the_calendar_starts_its_explanation()
    {
        game.Open(DailyChallengeManager.Instance.UnlockLevel);
        DailyChallengeManager.Instance.IsSplashShown = true;
        var calendar = PopUpsManager.ShowPopUp<DailyChallengePopUpView>()!;
        game.Wait(0.5);
        var tutorial = calendar.Object.Find<DailyChallengeFTUEView>()!.Object;
        // Nothing is explained until the first click, so the bubble doesn't exist yet.
        Assert.Null(tutorial.Find<Bubble>());
        game.Screen.Tap(new Vector2(540, 1200));
        game.Wait(0.1);
        Assert.NotNull(tutorial.Find<Bubble>());

        // The same click doesn't skip the first explanation.
        var text = game.Screen.TextsOf(tutorial);
        // Leaves enough time for a click that was handled twice to show the next text.
        game.Wait(2);
        Assert.Equal(text, game.Screen.TextsOf(tutorial));
    }

    [Fact]
    public void Enter_key_closes_popups_that_close_on_any_click()
    {
        game.Open(6);
        foreach (
            var open in (Func<PopUp>[])
                [
                    game.Open<FTUEHintPopup>,
                    game.Open<FTUEEnergyPopup>,
                    game.Open<FTUEHardModePopup>,
                    game.Open<GiftPopup>,
                ]
        )
        {
            var popUp = open();
            game.Wait(0.5);
            // Stands for the Enter key, which clicks the selected element without a pointer
            // position.
            game.Screen.Stage.Pointer.ClickSelected();
            game.Wait(0.5);
            Assert.False(popUp.IsActiveAndEnabled, $"{popUp}");
        }
    }

    [Fact]
    public void Pause_button_and_hints_can_be_used_during_the_color_tutorial()
    {
        game.Open(8);
        var tile = WordManager.Instance.visibleWords[0];
        var markers = MarkersManager.Instance.markers;
        var moves = EnergyManager.Instance.CurrentEnergy;
        Assert.Contains("Pick a colour.", game.Texts);
        game.Screen.Tap(TestGame.PositionOf(tile));
        // Without a chosen colour, a tap must not paint the tile.
        Assert.False(tile.IsPainted());

        // The pause button and Escape work as in every level.
        foreach (var open in (Action[])[() => game.Screen.Tap(new Vector2(88, 96)), game.Screen.PressBack])
        {
            open();
            game.Wait(0.5);
            Assert.True(PopUpsManager.IsOpen(PopUpType.Pause, out _));
            game.Tap("Sound effects");
            game.Screen.Tap(game.Screen.PositionOf("Sound effects") + new Vector2(0, 70));
            game.Screen.PressBack();
            game.Wait(0.5);
            Assert.False(PopUpsManager.IsOpen(PopUpType.Pause, out _));
        }

        Assert.True(SaveManager.SoundEnabled);
        SaveManager.Hints = 1;
        // The number of hints was changed directly in the save, so the button has to be told to
        // show it.
        game.Screen.Stage.FindAll<HintButton>().Single().UpdateUI();
        game.Wait(0.5);
        game.Screen.Tap(TestGame.PositionOf(game.Screen.Stage.FindAll<HintButton>().Single()));
        game.Wait(1);
        Assert.Equal(0, SaveManager.Hints);
        game.Screen.Tap(TestGame.PositionOf(WordManager.Instance.visibleWords.First(static word => !word.IsPainted())));

        game.Screen.Tap(TestGame.PositionOf(markers[1]));
        game.Wait(0.5);
        Assert.Contains(Locally.GetLocal(LocallyKeys.COLOR_LEVELS_FTUE_2), game.Texts);
        // The hint may have painted tiles already, so a category without any painted tile is
        // chosen.
        game.Paint(
            WordManager.Instance.BoardModel!.AllCategories.First(static category =>
                !WordManager.Instance.GetWordsInCategory(category).Exists(static word => word.IsPainted())
            )
        );
        game.WaitFor(static () => SaveManager.IsColorLevelCompleted, "the end of the tutorial");
        // Neither the hint nor the painting may cost a move during the tutorial.
        Assert.Equal(moves, EnergyManager.Instance.CurrentEnergy);
        game.Rest();
        game.Screen.Tap(new Vector2(88, 96));
        Assert.True(PopUpsManager.IsOpen(PopUpType.Pause, out _));
    }

    [Fact]
    public void Color_tutorial_highlights_are_repositioned_immediately_after_a_window_resize()
    {
        game.Open(8);
        // Lets the tutorial settle first, so that only the resize can move the highlights.
        game.Wait(3);
        List<SKRectI>? first = null;
        // Keeps the highlights of the first frame drawn after the resize and ignores later ones.
        // They must equal those after three seconds, so a highlight that slides or jumps into
        // place later fails the test.
        game.Screen.ShowFrame = _ => first ??= GetHighlights();
        game.Screen.IsDrawn = true;
        game.Screen.Resize(1280, 720);
        game.Wait(3);
        Assert.Equal(GetHighlights(), first);

        // Rounds to whole pixels, so that tiny differences between two layouts don't matter.
        List<SKRectI> GetHighlights() =>
            [
                .. PopUpsManager
                    .CurrentPopUp!.Object.FindAll<Mask>()
                    .Select(static hole => SKRectI.Round(hole.Box.CanvasRect)),
            ];
    }

    [Fact]
    public void Opening_a_popup_during_a_drag_returns_the_dragged_tile()
    {
        game.Open(12);
        game.Rest();
        var progress = TestGame.Progress;
        var swipes = SaveManager.SwipesMade;
        // Holds the tile over another place, where a normal release could count as a move. After
        // the popup, the release must change neither the progress nor the number of swipes.
        game.Hold(0, 5);
        game.Open<FTUEHintPopup>();
        game.Release();
        game.Wait(1);
        Assert.Equal(progress, TestGame.Progress);
        Assert.Equal(swipes, SaveManager.SwipesMade);
        Assert.All(WordManager.Instance.visibleWords, static word => Assert.False(word.dragData.isDragging));
    }

    [Fact]
    public void Tutorial_waits_until_the_dragged_tile_is_released()
    {
        SaveManager.CurrentLevel = 20;
        // Starts the level directly and waits only for the tiles, because the tile has to be held
        // before the tutorial can open.
        EventManager.Instance.Notify(new LevelSelectedEvent(20, GameType.MainGame));
        game.WaitFor(static () => LevelManager.Instance.CurrentLoadedLevel?.levelNumber == 20, "the level");
        game.WaitFor(static () => !WordManager.Instance.AreTilesEntering, "the tiles");
        var tile = WordManager.Instance.visibleWords.First(static word => word.CanDrag());
        // Start and target are the same tile, so it is held without making a move.
        game.Hold(tile.SequenceIndex, tile.SequenceIndex);
        game.Wait(4);
        Assert.True(tile.dragData.isDragging);
        Assert.False(PopUpsManager.PopUpOpen);
        game.Release();
        game.Wait(1);
        Assert.True(PopUpsManager.IsOpen<FTUEScrewdriver>());
    }

    [Fact]
    public void Completed_color_level_cannot_be_paused()
    {
        // Keeps the colour tutorial away, so that no popup of its own affects the result.
        SaveManager.IsColorLevelCompleted = true;
        game.Open(8);
        game.Solve();
        // The level is solved but the next one hasn't started. Escape has to be ignored in this
        // interval, and the game must still go on to level 9.
        Assert.Equal(8, TestGame.Level);
        game.Screen.PressBack();
        game.Wait(0.3);
        Assert.False(PopUpsManager.IsOpen(PopUpType.Pause, out _));
        game.WaitFor(static () => TestGame.Level == 9, "the end of the level");
        game.WaitForPopup();
        game.GoToBoard();
    }

    [Theory]
    [InlineData(15, typeof(FTUEGluedTiles))]
    [InlineData(20, typeof(FTUEScrewdriver))]
    public void Tutorial_for_a_new_kind_of_tile_is_shown_only_once(int unlockLevel, Type tutorial)
    {
        // When the later tile is tested, the tutorial for glued tiles counts as seen, so that it
        // can't get in the way.
        SaveManager.IsGluedTilesFTUECompleted = tutorial != typeof(FTUEGluedTiles);
        var introductions = 0;
        PopUpsManager.OnPopupShow += Count;
        // Opens levels upwards from the unlock level until the tutorial appears, since the new
        // tile needn't be in the first of them. For 15, it tries 15 to 54 and throws if none shows
        // it.
        var level = Enumerable
            .Range(unlockLevel, 40)
            .First(number =>
            {
                game.Open(number);
                return introductions > 0;
            });
        // Opens the same level a second time while still counting, so a repeated tutorial would
        // make the count 2.
        game.Open(level);
        PopUpsManager.OnPopupShow -= Count;
        Assert.Equal(1, introductions);

        // Compares the exact type, so other popups that open on the way aren't counted.
        void Count() => introductions += PopUpsManager.CurrentPopUp!.GetType() == tutorial ? 1 : 0;
    }

    public void Dispose()
    {
        game.Dispose();
        files.Dispose();
    }
}
