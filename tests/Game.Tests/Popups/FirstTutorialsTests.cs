/*
 * Simulates a player in the tutorials and verifies board, popups and saved progress after each
 * stage. Most tests start with StartFirstLevel, which boots the game for a new player, waits for
 * the welcome popup and taps its play button. The category, merge and continue tutorials then
 * follow one another, and local Follow methods perform the drag that a tutorial asks for. Tests
 * for levels 2 and 6 skip this start and set the level directly. The managers are shared
 * singletons, so Dispose must end the game after each test.
 */
namespace Lexora.Game.Tests.Popups;

/// <summary>The tutorials of the first level.</summary>
public sealed class FirstTutorialsTests : IDisposable
{
    private readonly OwnFiles files = new();
    /// <summary>
    /// Assigned inside the tests, so it can be null in Dispose. Most tests use a local variable of
    /// the same name, which refers to the same game but isn't nullable.
    /// </summary>
    private PlayedGame? game;

    /// <summary>
    /// Looked up again at each access instead of being stored, so that it can't refer to the board
    /// of an earlier level.
    /// </summary>
    private static BoardModel Board => WordManager.Instance.BoardModel!;

    /// <summary>
    /// Neither the drags nor the checks depend on displayed words, so one sequence of moves serves
    /// all languages.
    /// </summary>
    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    [InlineData("es")]
    [InlineData("fr")]
    [InlineData("ar")]
    [InlineData("hi")]
    public void Tutorial_can_be_won_by_following_the_hand_without_reading(string language)
    {
        var game = StartFirstLevel(language);
        Follow<FTUECategoryPopup>(found: 1);
        // Switching to a wide window here makes sure that the merge tutorial also works after the
        // layout has changed.
        game.Screen.Resize(1280, 720);
        Follow<FTUEMergePopup>(found: 2);

        // A tutorial must not interrupt a drag.
        game.WaitFor(static () => GameManager.AcceptInput, "the board");
        var carried = WordManager.Instance.GetWordAtGridIndex(0)!;
        game.Screen.Press(PlayedGame.PlaceOf(carried));
        // Moves the tile by only 40, which is enough to start a drag, and keeps holding it while
        // the next tutorial could appear.
        game.Screen.Move(PlayedGame.PlaceOf(carried) + new Vector2(0, -40));
        game.Wait(1.5);
        Assert.True(carried.dragData.isDragging);
        game.Release();

        // The hint for the next drag is shown only after a while without input, and not during a drag.
        game.Wait(2);
        Assert.True(PopUpsManager.IsOpen<FTUEContinueLevelPopup>(out var reminder));
        game.Screen.Press(PlayedGame.PlaceOf(WordManager.Instance.GetWordAtGridIndex(0)!));
        // The tile is pressed but not moved. The popup must stay uncompleted for these seven
        // seconds and complete within half a second after the release.
        game.Wait(7);
        Assert.False(reminder.IsCompleted);
        game.Release();
        game.Wait(0.5);
        Assert.True(reminder.IsCompleted);
        // Makes the suggested drag although the popup has completed. It must bring the third
        // category, and the popup must not be open afterwards.
        Drag(FTUEContinueLevelPopup.From, FTUEContinueLevelPopup.To);
        game.Wait(1);
        Assert.Equal((3, false), (Board.CompletedCategories.Count, PopUpsManager.IsOpen<FTUEContinueLevelPopup>()));

        // Learn has to bring the player to level 2 and leave both tutorial flags saved.
        game.Learn();
        Assert.Equal(
            (2, true, true),
            (PlayedGame.Level, SaveManager.IsMergeCompleted, SaveManager.IsContinueLevelCompleted)
        );
        Assert.Empty(game.Errors);

        // Waits for the tutorial and makes the move that its hand shows.
        void Follow<T>(int found)
            where T : DragTutorial
        {
            // The popup can be open before its tile is known, so both conditions are awaited.
            game.WaitFor(
                static () => PopUpsManager.IsOpen<T>(out var tutorial) && tutorial.TileToDrag != null,
                typeof(T).Name
            );
            game.Wait(0.5);
            // Fetches the popup a second time, because the variable inside the static lambda isn't
            // visible here.
            PopUpsManager.IsOpen<T>(out var tutorial);
            Drag(tutorial!.gridIndexOfDraggingWord, tutorial.gridIndexOfTargetWord);
            // The expected number is the total on the board: 1 after the category tutorial and 2
            // after the merge tutorial.
            Assert.Equal(found, Board.CompletedCategories.Count);
            game.Wait(2);
            game.Screen.Tap(new Vector2(540, 960));
            // Waits for this very popup to become inactive, so that the next step doesn't start
            // while it is still closing.
            game.WaitFor(() => !tutorial.IsActiveAndEnabled, "the tutorial to end");
        }

        // Converts grid places to the sequence indexes that game.Drag expects. This is done just
        // before the drag, because tiles can change places during the level.
        void Drag(int from, int to) =>
            game.Drag(
                WordManager.Instance.GetWordAtGridIndex(from)!.SequenceIndex,
                WordManager.Instance.GetWordAtGridIndex(to)!.SequenceIndex
            );
    }

    [Fact]
    public void Welcome_popup_is_shown_before_a_new_player_can_use_the_board()
    {
        // StartFirstLevel can't be used, since it closes the welcome popup. The condition waits
        // for the first moment at which the board accepts input, and the popup must be open by
        // then.
        game = new(BootScene.Build()) { IsNewPlayer = true };
        game.AnswerUntil(
            static () =>
                Stage.Current!.SceneName == "Gameplay"
                && WordManager.Instance.visibleWords.Count > 0
                && GameManager.AcceptInput,
            "the board"
        );
        Assert.True(PopUpsManager.IsOpen<FTUEFirstOpenPopup>());
    }

    [Fact]
    public void Tutorial_accepts_the_tile_only_on_its_target_and_can_be_left_by_pausing()
    {
        var game = StartFirstLevel("en");
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUECategoryPopup>(), "the first tutorial");
        game.Wait(0.5);
        var tiles = WordManager.Instance;
        var word = tiles.GetWordAtGridIndex(FTUECategoryPopup.From)!;
        var other = tiles.GetWordAtGridIndex(0)!;
        // Drops the tutorial tile on a wrong place. Unchanged grid indexes show that the drop was
        // rejected.
        game.Drag(word.SequenceIndex, other.SequenceIndex);
        Assert.Equal((FTUECategoryPopup.From, 0), (word.GridIndex, other.GridIndex));
        // Tries another tile than the one of the tutorial; pressing it must not start a drag.
        game.Screen.Press(PlayedGame.PlaceOf(other));
        game.Wait(0.2);
        Assert.False(other.dragData.isDragging);
        game.Release();

        game.Screen.PressBack();
        game.Wait(0.5);
        Assert.True(PopUpsManager.IsOpen(PopUpType.Pause, out _));
        // The first tap is on the pause popup. The second goes to another button labelled
        // "Restart", which needs half a second to appear.
        game.Tap("Restart");
        game.Wait(0.5);
        game.Tap("Restart");
        game.Wait(3);

        // The tutorial wasn't completed, so it is repeated. Until then the player can use all tiles.
        Assert.False(SaveManager.IsCategoryCompleted);
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUECategoryPopup>(), "the tutorial to be repeated");
        // The main menu is opened in the middle of the repeated tutorial, so no popup may stay
        // open and no tile may keep a special state.
        game.GoTo(ScreenType.MainMenu);
        Assert.False(PopUpsManager.PopUpOpen);
        Assert.All(tiles.visibleWords, static tile => Assert.Equal(WordState.None, tile.currentWordState));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Restarting_during_the_second_tutorial_repeats_it_and_continues_with_the_next()
    {
        var game = StartFirstLevel("en");
        var board = WordManager.Instance;
        Follow<FTUECategoryPopup>();
        game.Wait(2);
        game.Screen.Tap(new Vector2(540, 960));
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUEMergePopup>(), "the second tutorial");
        // Notifies the game of a restart without using the pause popup. The merge drag hasn't been
        // made yet, so its flag must still be false.
        EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.Restart, GameType.MainGame));
        game.Wait(1);
        Assert.False(SaveManager.IsMergeCompleted);

        // Would time out if the category tutorial were shown again, because only the merge
        // tutorial is answered.
        Follow<FTUEMergePopup>();
        game.Wait(2);
        game.Screen.Tap(new Vector2(540, 960));
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUEContinueLevelPopup>(), "the next tutorial");
        Assert.Empty(game.Errors);

        // Drags the tile that the tutorial currently offers to its target. Waiting and tapping are
        // left to the callers, as the test restarts between those steps.
        void Follow<T>()
            where T : DragTutorial
        {
            game.WaitFor(
                static () => PopUpsManager.IsOpen<T>(out var tutorial) && tutorial.TileToDrag != null,
                typeof(T).Name
            );
            game.Wait(0.5);
            PopUpsManager.IsOpen<T>(out var tutorial);
            game.Drag(
                tutorial!.TileToDrag!.SequenceIndex,
                board.GetWordAtGridIndex(tutorial.gridIndexOfTargetWord)!.SequenceIndex
            );
        }
    }

    [Fact]
    public void Winning_before_the_last_tutorial_marks_all_tutorials_as_completed()
    {
        var game = StartFirstLevel("en");
        // Wins without following any tutorial; the flag of the last tutorial must be saved
        // nevertheless.
        game.Learn();
        Assert.True(SaveManager.IsContinueLevelCompleted);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Popup_that_interrupts_the_tutorial_drag_leaves_the_tutorial_step_unchanged()
    {
        var game = StartFirstLevel("en");
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUECategoryPopup>(), "the first tutorial");
        game.Wait(0.5);
        var hand = game.Screen.Stage.FindAll<GuidingHand>().Single();
        var word = WordManager.Instance.GetWordAtGridIndex(FTUECategoryPopup.From)!;
        // The tile is taken and moved by 60 but not released, which hides the guiding hand.
        game.Screen.Press(PlayedGame.PlaceOf(word));
        game.Screen.Move(PlayedGame.PlaceOf(word) + new Vector2(0, 60));
        game.Wait(0.3);
        Assert.False(hand.IsActiveAndEnabled);

        // Interrupts the drag: back opens a popup, the tile is released below it, and back closes
        // it again. The tutorial must show its hand and first text again, and no tile may keep a
        // highlighted state.
        game.Screen.PressBack();
        game.Wait(0.5);
        game.Release();
        game.Screen.PressBack();
        game.Wait(1);
        Assert.True(hand.IsActiveAndEnabled);
        Assert.Contains(game.Texts, static text => text.StartsWith("Drag this word", StringComparison.Ordinal));
        Assert.All(WordManager.Instance.visibleWords, static tile =>
            Assert.Equal(WordState.None, tile.currentWordState)
        );
    }

    [Theory]
    [InlineData(2)]
    [InlineData(6)]
    public void Leaving_the_level_while_a_tutorial_opens_closes_the_tutorial(int level)
    {
        // Marks the other tutorial as completed, so that one remains for each level: the hint
        // tutorial for level 2 and the energy tutorial for level 6.
        game = new();
        SaveManager.IsHintCompleted = level != 2;
        SaveManager.IsEnergyFTUECompleted = level != 6;
        // Leaves after five different delays, to catch the tutorial before, during and after its
        // opening.
        foreach (var seconds in (double[])[0.5, 1, 1.5, 2, 2.5])
        {
            SaveManager.CurrentLevel = level;
            EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.Gameplay, playAnimation: true));
            game.Wait(seconds);
            game.GoTo(ScreenType.MainMenu);
            game.Wait(2);
            Assert.False(PopUpsManager.IsOpen<SpotlightTutorial>());
        }

        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Tutorial_drag_is_valid_only_while_it_completes_a_category()
    {
        var game = StartFirstLevel("en");
        var board = WordManager.Instance;
        Assert.True(DragTutorial.Completes(FTUECategoryPopup.From, FTUECategoryPopup.To));
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUECategoryPopup>(), "the first tutorial");
        // An open tutorial accepts only its own drag, so it is closed before the free move below.
        PopUpsManager.CurrentPopUp!.Closed();
        game.Wait(0.5);
        // This move changes the tiles on which the tutorial depends. Completes looks at the
        // current board, so its answer for the same two places turns from true to false.
        game.Drag(board.GetWordAtGridIndex(8)!.SequenceIndex, board.GetWordAtGridIndex(0)!.SequenceIndex);
        Assert.False(DragTutorial.Completes(FTUECategoryPopup.From, FTUECategoryPopup.To));
    }

    [Fact]
    public void Tutorial_about_moves_highlights_their_counter()
    {
        game = new();
        game.Open(6);
        var tutorial = game.Open<FTUEEnergyPopup>();
        game.Wait(0.5);
        var counter = PlayedGame.PlaceOf(game.Screen.Stage.FindAll<EnergyTopUIView>().Single());
        // Allows a distance of up to one canvas unit between the counter and the middle of the
        // ring.
        Assert.InRange(Vector2.Distance(counter, tutorial.Object.Find("Content/Light/Ring")!.Box.CanvasCenter), 0, 1);

        // In a wide window the board takes up the whole height.
        game.Screen.Resize(1280, 720);
        game.Wait(0.5);
        // The text to click must be outside the area of the grid even when the board is as high as
        // the window.
        Assert.False(WordManager.Instance.Grid.Box.CanvasRect.Contains(game.Screen.PlaceOf("Click to continue")));
    }

    public void Dispose()
    {
        // Ends the game before removing its files. The game is missing if the test failed before
        // creating it.
        game?.Dispose();
        files.Dispose();
    }

    /// <summary>Starts the game for the first time and opens the first level.</summary>
    private PlayedGame StartFirstLevel(string language)
    {
        // Must come before the boot, which is when the game takes up the device language. The
        // label tapped below is looked up in the same language.
        Locally.SaveDeviceLanguageCode(language);
        // Stored in the field as well as returned, so that the game is disposed of even if the
        // welcome popup never appears.
        game = new(BootScene.Build()) { IsNewPlayer = true };
        game.AnswerUntil(static () => PopUpsManager.IsOpen<FTUEFirstOpenPopup>(), "the welcome popup");
        game.Wait(1);
        game.Tap(Locally.GetLocal(LocallyKeys.PLAY)!);
        return game;
    }
}
