/*
 * Plays the first levels through simulated pointer and key input and checks that their tutorials
 * appear, accept the right move and survive interruptions. Most tests begin with StartTutorial,
 * which boots the game as a new player up to the first board. There, a popup for a category, one
 * for a merge and one for continuing the level follow each other. The tests make the moves shown,
 * or disturb them with a drag, a restart, another language or a change of screen. Dispose ends the
 * game before it removes the files.
 */
namespace Lexora.Game.Tests.Tutorial;

/// <summary>Tests the tutorials of the first levels.</summary>
public sealed class FirstLevelTutorialTests : IDisposable
{
    private readonly TestFiles files = new();
    /// <summary>
    /// Null until a test creates it, because some tests have to set the language or the new player
    /// first.
    /// </summary>
    private TestGame? game;

    /// <summary>
    /// Looked up at each use, so that a check after a restart doesn't see an earlier board.
    /// </summary>
    private static BoardModel Board => WordManager.Instance.BoardModel!;

    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    [InlineData("es")]
    [InlineData("fr")]
    [InlineData("ar")]
    [InlineData("hi")]
    public void First_level_can_be_won_by_following_the_animated_hand_of_the_tutorial(string language)
    {
        var game = StartTutorial(language);
        Follow<FTUECategoryPopup>(found: 1);
        // Changes the layout between two steps, so that the next hand and target have to fit a
        // wide window.
        game.Screen.Resize(1280, 720);
        Follow<FTUEMergePopup>(found: 2);

        // Drag a tile until the next tutorial is due. The tutorial must not interrupt the drag.
        game.WaitFor(static () => GameManager.AcceptInput, "the board");
        var dragged = WordManager.Instance.GetWordAtGridIndex(0)!;
        game.Screen.Press(TestGame.PositionOf(dragged));
        // Moves the tile a little way from its place and holds it there, so that the drag makes no
        // move.
        game.Screen.Move(TestGame.PositionOf(dragged) + new Vector2(0, -40));
        game.Wait(1.5);
        Assert.True(dragged.dragData.isDragging);
        game.Release();

        // The last step appears only after some seconds without a move, and not while a tile is held.
        game.Wait(2);
        Assert.True(PopUpsManager.IsOpen<FTUEContinueLevelPopup>(out var lastStep));
        game.Screen.Press(TestGame.PositionOf(WordManager.Instance.GetWordAtGridIndex(0)!));
        // Holding a tile for longer than the step takes to appear must not complete it. It
        // completes soon after the release, although the tile hasn't been moved to the target.
        game.Wait(7);
        Assert.False(lastStep.IsCompleted);
        game.Release();
        game.Wait(0.5);
        Assert.True(lastStep.IsCompleted);
        // The hand still has to show the move after the step counts as completed, because Drag
        // checks it first.
        Drag(FTUEContinueLevelPopup.From, FTUEContinueLevelPopup.To);
        game.Wait(1);
        Assert.Equal(3, Board.CompletedCategories.Count);
        Assert.False(PopUpsManager.IsOpen<FTUEContinueLevelPopup>());

        game.PlayTutorial();
        Assert.Equal(2, TestGame.Level);
        Assert.True(SaveManager.IsMergeCompleted);
        Assert.True(SaveManager.IsContinueLevelCompleted);
        Assert.Empty(game.Errors);

        // Waits for a tutorial and makes the move that it shows.
        void Follow<T>(int found)
            where T : DragTutorial
        {
            // The popup can be open before it has chosen its tile, so waiting for the popup alone
            // would be too early.
            game.WaitFor(
                static () => PopUpsManager.IsOpen<T>(out var tutorial) && tutorial.TileToDrag != null,
                typeof(T).Name
            );
            game.Wait(0.5);
            PopUpsManager.IsOpen<T>(out var tutorial);
            Drag(tutorial!.gridIndexOfDraggingWord, tutorial.gridIndexOfTargetWord);
            Assert.Equal(found, Board.CompletedCategories.Count);
            game.Wait(2);
            // A tap closes the finished tutorial. Waiting until it is inactive keeps it from
            // covering the next one.
            game.Screen.Tap(new Vector2(540, 960));
            game.WaitFor(() => !tutorial.IsActiveAndEnabled, "the end of the tutorial");
        }

        // Takes grid indexes, as the tutorials do, and converts them to the sequence indexes that
        // the drag expects. The hand is checked before the drag, while both tiles are still in
        // place.
        void Drag(int from, int to)
        {
            var word = WordManager.Instance.GetWordAtGridIndex(from)!;
            var target = WordManager.Instance.GetWordAtGridIndex(to)!;
            AssertHandMoves(TestGame.PositionOf(target) - TestGame.PositionOf(word));
            game.Drag(word.SequenceIndex, target.SequenceIndex);
        }

        // Watches the hand for a whole cycle, in which it jumps back to its start once.
        void AssertHandMoves(Vector2 direction)
        {
            var hand = game.Screen.Stage.FindAll<GuidingHand>().Single().Object.Find("Hand")!.Box;
            // Counts steps instead of adding distances, because over a whole cycle the jump back
            // would cancel the way forward. For example, 15 steps forward, 8 at rest and 1 back
            // give 14, while a hand that moves the wrong way gives a negative sum.
            var forward = 0;
            for (var step = 0; step < 24; step++)
            {
                var before = hand.CanvasPosition;
                game.Wait(0.1);
                forward += Math.Sign(Vector2.Dot(hand.CanvasPosition - before, direction));
            }

            Assert.True(forward > 0, "The hand doesn't show this move.");
        }
    }

    [Fact]
    public void Welcome_popup_is_already_open_when_the_first_board_accepts_input()
    {
        game = new(BootScene.Build()) { IsNewPlayer = true };
        // Stops at the first moment at which the player could move a tile. If the welcome popup
        // opened later, there would be a gap in which the board could be used.
        game.ClosePopupsUntil(
            static () =>
                Stage.Current!.SceneName == "Gameplay"
                && WordManager.Instance.visibleWords.Count > 0
                && GameManager.AcceptInput,
            "the board"
        );
        Assert.True(PopUpsManager.IsOpen<FTUEFirstOpenPopup>());
    }

    [Fact]
    public void Tutorial_accepts_the_dragged_tile_only_on_its_target()
    {
        var game = StartTutorial("en");
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUECategoryPopup>(), "the first tutorial");
        game.Wait(0.5);
        var tiles = WordManager.Instance;
        var word = tiles.GetWordAtGridIndex(FTUECategoryPopup.From)!;
        var other = tiles.GetWordAtGridIndex(0)!;
        game.Drag(word.SequenceIndex, other.SequenceIndex);
        // Both tiles are still at their own index, so the drop on the wrong target was undone.
        Assert.Equal((FTUECategoryPopup.From, 0), (word.GridIndex, other.GridIndex));
        // A tile that isn't part of the shown move can't even be picked up.
        game.Screen.Press(TestGame.PositionOf(other));
        game.Wait(0.2);
        Assert.False(other.dragData.isDragging);
        game.Release();

        game.Screen.PressBack();
        game.Wait(0.5);
        Assert.True(PopUpsManager.IsOpen(PopUpType.Pause, out _));
        game.Tap("Restart");
        game.Wait(0.5);
        game.Tap("Restart");
        game.Wait(3);

        // The restart repeats the unfinished tutorial. Leaving the board then ends it and unlocks all tiles.
        Assert.False(SaveManager.IsCategoryCompleted);
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUECategoryPopup>(), "the repeated tutorial");
        game.GoTo(ScreenType.MainMenu);
        Assert.False(PopUpsManager.PopUpOpen);
        // No tile may remain in a state set by the tutorial, or it could stay locked on the next
        // visit.
        Assert.All(tiles.visibleWords, static tile => Assert.Equal(WordState.None, tile.currentWordState));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Restarting_a_level_during_a_tutorial_step_repeats_that_step()
    {
        var game = StartTutorial("en");
        MakeMove<FTUECategoryPopup>();
        game.Wait(2);
        // Closes the finished first step; the second one doesn't open before that.
        game.Screen.Tap(new Vector2(540, 960));
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUEMergePopup>(), "the second tutorial");
        EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.Restart, GameType.MainGame));
        game.Wait(1);
        // The restart must not count as completing the step that was open.
        Assert.False(SaveManager.IsMergeCompleted);

        // Succeeds only if the second tutorial opens again. The first one, already completed,
        // isn't repeated.
        MakeMove<FTUEMergePopup>();
        game.Wait(2);
        game.Screen.Tap(new Vector2(540, 960));
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUEContinueLevelPopup>(), "the third tutorial");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Changing_the_language_in_the_first_level_repeats_the_first_tutorial_step()
    {
        var game = StartTutorial("en");
        MakeMove<FTUECategoryPopup>();
        game.Wait(2);
        game.Screen.Tap(new Vector2(540, 960));
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUEMergePopup>(), "the second tutorial");
        game.Wait(0.5);

        game.Screen.PressBack();
        game.Wait(0.5);
        game.Tap("Language");
        game.Wait(0.5);
        game.Tap("Deutsch");
        game.Wait(0.5);
        // The button is already in German, since the choice of the language takes effect at once.
        game.Tap("Weiter");
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUECategoryPopup>(), "the repeated tutorial");
        // Unlike a restart, the new language goes back to the first step, because the board begins
        // again without any completed category.
        Assert.Empty(Board.CompletedCategories);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Winning_the_first_level_early_also_completes_its_tutorial()
    {
        var game = StartTutorial("en");
        // Solves the level without waiting for the tutorials, so their completion has to come from
        // the win.
        game.PlayTutorial();
        Assert.True(SaveManager.IsContinueLevelCompleted);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Popup_that_interrupts_the_tutorial_drag_leaves_the_tutorial_step_unchanged()
    {
        var game = StartTutorial("en");
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUECategoryPopup>(), "the first tutorial");
        game.Wait(0.5);
        var hand = game.Screen.Stage.FindAll<GuidingHand>().Single();
        var word = WordManager.Instance.GetWordAtGridIndex(FTUECategoryPopup.From)!;
        game.Screen.Press(TestGame.PositionOf(word));
        game.Screen.Move(TestGame.PositionOf(word) + new Vector2(0, 60));
        game.Wait(0.3);
        // The hand hides while the player drags the tile.
        Assert.False(hand.IsActiveAndEnabled);

        // Opens a popup in the middle of the drag. The button is released only afterwards, so the
        // release must not drop the tile on the board.
        game.Screen.PressBack();
        game.Wait(0.5);
        game.Release();
        game.Screen.PressBack();
        game.Wait(1);
        Assert.True(hand.IsActiveAndEnabled);
        // The instruction still names the same tile, which shows that the step is neither
        // completed nor replaced.
        Assert.Contains(game.Texts, text => text.StartsWith($"Drag {word.WordText.ToUpperInvariant()} onto"));
        Assert.All(WordManager.Instance.visibleWords, static tile =>
            Assert.Equal(WordState.None, tile.currentWordState)
        );
    }

    [Theory]
    [InlineData(2)]
    [InlineData(6)]
    public void Leaving_the_board_while_a_tutorial_popup_opens_closes_the_tutorial(int level)
    {
        game = new();
        // Marks the tutorial of the other level as completed, so that only the one under test can
        // open.
        SaveManager.IsHintCompleted = level != 2;
        SaveManager.IsEnergyFTUECompleted = level != 6;
        // The delays are spread so that the board is left before, during and after the opening of
        // the popup.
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
    public void Tutorial_drag_is_valid_only_while_it_would_complete_a_category()
    {
        var game = StartTutorial("en");
        var board = WordManager.Instance;
        // Already true before the popup opens, as the answer depends on the board and not on the
        // tutorial.
        Assert.True(DragTutorial.Completes(FTUECategoryPopup.From, FTUECategoryPopup.To));
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUECategoryPopup>(), "the first tutorial");
        // Without the tutorial, tiles other than the shown one can be dragged.
        PopUpsManager.CurrentPopUp!.Closed();
        game.Wait(0.5);
        // This move changes the board so that the tutorial's drag would no longer complete a
        // category.
        game.Drag(board.GetWordAtGridIndex(8)!.SequenceIndex, board.GetWordAtGridIndex(0)!.SequenceIndex);
        Assert.False(DragTutorial.Completes(FTUECategoryPopup.From, FTUECategoryPopup.To));
    }

    [Fact]
    public void Moves_tutorial_highlights_the_move_counter()
    {
        game = new();
        game.Open(6);
        var tutorial = game.Open<FTUEEnergyPopup>();
        game.Wait(0.5);
        var counter = TestGame.PositionOf(game.Screen.Stage.FindAll<EnergyTopUIView>().Single());
        // The glow has to be centred on the counter to within one canvas unit.
        Assert.InRange(Vector2.Distance(counter, tutorial.Object.Find<TargetGlow>()!.Box.CanvasCenter), 0, 1);

        // In a wide window, the board fills the whole height, so the text has to be next to it.
        game.Screen.Resize(1280, 720);
        game.Wait(0.5);
        Assert.False(WordManager.Instance.Grid.Box.CanvasRect.Contains(game.Screen.PositionOf("Click to continue")));
    }

    public void Dispose()
    {
        // The game goes first because it may still use the files. It is null if a test fails
        // before creating it.
        game?.Dispose();
        files.Dispose();
    }

    /// <summary>Waits for a tutorial and makes the move that it shows.</summary>
    private void MakeMove<T>()
        where T : DragTutorial
    {
        // Makes the same move as Follow in the first test, but doesn't check the hand or close the
        // tutorial. Callers tap the screen for that when they need the next step.
        game!.WaitFor(
            static () => PopUpsManager.IsOpen<T>(out var tutorial) && tutorial.TileToDrag != null,
            typeof(T).Name
        );
        game.Wait(0.5);
        PopUpsManager.IsOpen<T>(out var tutorial);
        game.Drag(
            tutorial!.TileToDrag!.SequenceIndex,
            WordManager.Instance.GetWordAtGridIndex(tutorial.gridIndexOfTargetWord)!.SequenceIndex
        );
    }

    /// <summary>Starts the game as a new player and closes the welcome popup.</summary>
    private TestGame StartTutorial(string language)
    {
        // Has to be saved before the game is created, so that it already starts in this language.
        Locally.SaveDeviceLanguageCode(language);
        // Stored in the field as well as returned, so that Dispose ends the game even if one of
        // the next steps fails.
        game = new(BootScene.Build()) { IsNewPlayer = true };
        game.ClosePopupsUntil(static () => PopUpsManager.IsOpen<FTUEFirstOpenPopup>(), "the welcome popup");
        game.Wait(1);
        // The button is found by its translated text, so the lookup has to use the language set
        // above.
        game.Tap(Locally.GetLocal(LocallyKeys.PLAY)!);
        return game;
    }
}
