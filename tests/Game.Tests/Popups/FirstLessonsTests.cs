/*
 * Plays the lessons with simulated presses, drags and waits, and checks the board, the open popups
 * and the saved progress. Begin boots the game as a new player and taps through the welcome; the
 * tests about levels 2 and 6 create a plain game instead. In the first level the lessons come in
 * the order category, merge, continue, and the local Follow methods wait for a lesson and make its
 * drag. State is read from shared managers such as WordManager and SaveManager, so each test has
 * to dispose of its game and files.
 */
namespace Lexora.Game.Tests.Popups;

/// <summary>A new player is led through the first level, and can leave the lessons at any time.</summary>
public sealed class FirstLessonsTests : IDisposable
{
    private readonly OwnFiles files = new();
    /// <summary>
    /// Null until a test creates its game. Begin also stores the game here, so that Dispose can
    /// reach it when an assertion fails.
    /// </summary>
    private PlayedGame? game;

    /// <summary>
    /// Asks the manager at each use, so the model is the current one. It must not be used before a
    /// board exists.
    /// </summary>
    private static BoardModel Board => WordManager.Instance.BoardModel!;

    /// <summary>
    /// Moves are given as grid indexes and not as words, so the same drags must work in all six
    /// languages.
    /// </summary>
    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    [InlineData("es")]
    [InlineData("fr")]
    [InlineData("ar")]
    [InlineData("hi")]
    public void Whoever_reads_nothing_finds_three_categories_and_wins(string language)
    {
        var game = Begin(language);
        Follow<FTUECategoryPopup>(found: 1);
        // The window changes shape between two lessons, so the second drag has to work in the new
        // layout.
        game.Screen.Resize(1280, 720);
        Follow<FTUEMergePopup>(found: 2);

        // Who goes on at once keeps the tile in the hand.
        game.WaitFor(static () => GameManager.AcceptInput, "the board");
        var carried = WordManager.Instance.GetWordAtGridIndex(0)!;
        game.Screen.Press(PlayedGame.PlaceOf(carried));
        game.Screen.Move(PlayedGame.PlaceOf(carried) + new Vector2(0, -40));
        // The tile is held a little off its place for 1.5 seconds. If the next lesson opened over
        // it, isDragging would be false.
        game.Wait(1.5);
        Assert.True(carried.dragData.isDragging);
        game.Release();

        // The picture's way home is shown only to those who wait, and not while they hold a tile.
        game.Wait(2);
        Assert.True(PopUpsManager.IsOpen<FTUEContinueLevelPopup>(out var nudge));
        game.Screen.Press(PlayedGame.PlaceOf(WordManager.Instance.GetWordAtGridIndex(0)!));
        // Seven seconds of holding must leave the popup uncompleted; half a second after the
        // release it must be completed.
        game.Wait(7);
        Assert.False(nudge.IsCompleted);
        game.Release();
        game.Wait(0.5);
        Assert.True(nudge.IsCompleted);
        // Uses the static places of the lesson, because this drag is made after the popup has
        // completed.
        Drag(FTUEContinueLevelPopup.From, FTUEContinueLevelPopup.To);
        game.Wait(1);
        Assert.Equal((3, false), (Board.CompletedCategories.Count, PopUpsManager.IsOpen<FTUEContinueLevelPopup>()));

        game.Learn();
        Assert.Equal(
            (2, true, true),
            (PlayedGame.Level, SaveManager.IsMergeCompleted, SaveManager.IsContinueLevelCompleted)
        );
        Assert.Empty(game.Errors);

        // Waits for the lesson, and does what its hand shows.
        void Follow<T>(int found)
            where T : DragTutorial
        {
            // An open popup is not enough: TileToDrag may still be null, and there is nothing to
            // drag until it is set.
            game.WaitFor(
                static () => PopUpsManager.IsOpen<T>(out var tutorial) && tutorial.TileToDrag != null,
                typeof(T).Name
            );
            game.Wait(0.5);
            // The static lambda above can't hand out its variable, so the popup is fetched again.
            PopUpsManager.IsOpen<T>(out var tutorial);
            Drag(tutorial!.gridIndexOfDraggingWord, tutorial.gridIndexOfTargetWord);
            // Counts all completed categories on the board, not those of this lesson, so the
            // callers pass 1 and then 2.
            Assert.Equal(found, Board.CompletedCategories.Count);
            game.Wait(2);
            game.Screen.Tap(new Vector2(540, 960));
            game.WaitFor(() => !tutorial.IsActiveAndEnabled, "the lesson to end");
        }

        // Lessons name places on the grid, while game.Drag takes sequence indexes. The tiles are
        // looked up at the moment of the drag, since earlier moves can change which tile lies at a
        // place.
        void Drag(int from, int to) =>
            game.Drag(
                WordManager.Instance.GetWordAtGridIndex(from)!.SequenceIndex,
                WordManager.Instance.GetWordAtGridIndex(to)!.SequenceIndex
            );
    }

    [Fact]
    public void A_new_player_is_welcomed_before_the_board_can_be_touched()
    {
        // Begin would tap the welcome away. Here the game runs on until the scene, the tiles and
        // the input are ready, and the welcome must already be open at that moment.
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
    public void Only_the_taught_place_takes_the_tile_and_pause_leads_out_of_the_lesson()
    {
        var game = Begin("en");
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUECategoryPopup>(), "the first lesson");
        game.Wait(0.5);
        var tiles = WordManager.Instance;
        var (word, other) = (tiles.GetWordAtGridIndex(FTUECategoryPopup.From)!, tiles.GetWordAtGridIndex(0)!);
        // Place 0 is not the target of the lesson, so both tiles must keep their places.
        game.Drag(word.SequenceIndex, other.SequenceIndex);
        Assert.Equal((FTUECategoryPopup.From, 0), (word.GridIndex, other.GridIndex));
        // A tile that isn't taught can't even be picked up during the lesson.
        game.Screen.Press(PlayedGame.PlaceOf(other));
        game.Wait(0.2);
        Assert.False(other.dragData.isDragging);
        game.Release();

        game.Screen.PressBack();
        game.Wait(0.5);
        Assert.True(PopUpsManager.IsOpen(PopUpType.Pause, out _));
        // Two taps are needed: one in the pause popup, and another on a button with the same text
        // half a second later.
        game.Tap("Restart");
        game.Wait(0.5);
        game.Tap("Restart");
        game.Wait(3);

        // It was not learnt, so it comes again, and meanwhile nothing is held back.
        Assert.False(SaveManager.IsCategoryCompleted);
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUECategoryPopup>(), "the lesson to come again");
        // Leaves while the lesson is open. It must close and also reset the state it gave to the
        // tiles, which the check for WordState.None shows.
        game.GoTo(ScreenType.MainMenu);
        Assert.False(PopUpsManager.PopUpOpen);
        Assert.All(tiles.visibleWords, static tile => Assert.Equal(WordState.None, tile.currentWordState));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Whoever_begins_anew_within_the_second_lesson_is_taught_it_again_and_what_follows()
    {
        var game = Begin("en");
        var board = WordManager.Instance;
        Follow<FTUECategoryPopup>();
        game.Wait(2);
        game.Screen.Tap(new Vector2(540, 960));
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUEMergePopup>(), "the second lesson");
        // Sends the restart event directly, without the pause popup, while the merge lesson is
        // open and its drag not yet made.
        EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.Restart, GameType.MainGame));
        game.Wait(1);
        Assert.False(SaveManager.IsMergeCompleted);

        // Waits for the merge lesson without answering a category lesson first, so the finished
        // first lesson must not come back.
        Follow<FTUEMergePopup>();
        game.Wait(2);
        game.Screen.Tap(new Vector2(540, 960));
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUEContinueLevelPopup>(), "what follows");
        Assert.Empty(game.Errors);

        // Makes only the drag. The callers wait and tap afterwards, because the restart has to
        // fall between two lessons.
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
    public void Whoever_wins_before_the_last_hand_comes_has_learnt_all()
    {
        var game = Begin("en");
        // No lesson has been followed at this point, yet the flag of the last one must be set
        // after the win.
        game.Learn();
        Assert.True(SaveManager.IsContinueLevelCompleted);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_popup_that_takes_the_taught_tile_out_of_the_hand_leaves_the_lesson_as_it_was()
    {
        var game = Begin("en");
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUECategoryPopup>(), "the first lesson");
        game.Wait(0.5);
        var hand = game.Screen.Stage.FindAll<GuidingHand>().Single();
        var word = WordManager.Instance.GetWordAtGridIndex(FTUECategoryPopup.From)!;
        game.Screen.Press(PlayedGame.PlaceOf(word));
        // Moving the tile by 60 starts the drag, and the guiding hand must be hidden while the
        // player holds the tile.
        game.Screen.Move(PlayedGame.PlaceOf(word) + new Vector2(0, 60));
        game.Wait(0.3);
        Assert.False(hand.IsActiveAndEnabled);

        // The first press of back opens a popup while the tile is still held; the release comes
        // under that popup, and the second press closes it. The hand and the text of the lesson
        // must then return.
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
    public void Whoever_goes_home_while_a_lesson_comes_leaves_nothing_behind(int level)
    {
        // Only the lesson of the given level is left open: level 2 clears the hint flag and sets
        // the energy flag, level 6 does the reverse.
        game = new();
        (SaveManager.IsHintCompleted, SaveManager.IsEnergyFTUECompleted) = (level != 2, level != 6);
        // The different waits leave the level at several moments of the transition and of the
        // opening lesson.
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
    public void No_drag_is_taught_that_would_complete_nothing()
    {
        var game = Begin("en");
        var board = WordManager.Instance;
        Assert.True(DragTutorial.Completes(FTUECategoryPopup.From, FTUECategoryPopup.To));
        game.WaitFor(static () => PopUpsManager.IsOpen<FTUECategoryPopup>(), "the first lesson");
        // Closes the lesson first, because it would refuse a drag other than its own.
        PopUpsManager.CurrentPopUp!.Closed();
        game.Wait(0.5);
        // Moving the tile from place 8 to place 0 changes the board, so the taught drag, which was
        // valid before, no longer completes a category.
        game.Drag(board.GetWordAtGridIndex(8)!.SequenceIndex, board.GetWordAtGridIndex(0)!.SequenceIndex);
        Assert.False(DragTutorial.Completes(FTUECategoryPopup.From, FTUECategoryPopup.To));
    }

    [Fact]
    public void The_lesson_of_the_moves_lights_their_counter()
    {
        game = new();
        game.Open(6);
        var tutorial = game.Open<FTUEEnergyPopup>();
        game.Wait(0.5);
        var counter = PlayedGame.PlaceOf(game.Screen.Stage.FindAll<EnergyTopUIView>().Single());
        // The centre of the ring may be at most one canvas unit away from the counter.
        Assert.InRange(Vector2.Distance(counter, tutorial.Object.Find("Content/Light/Ring")!.Box.CanvasCenter), 0, 1);

        // In a wide window the board takes the whole height.
        game.Screen.Resize(1280, 720);
        game.Wait(0.5);
        // The prompt must lie outside the grid, or it would cover the tiles.
        Assert.False(WordManager.Instance.Grid.Box.CanvasRect.Contains(game.Screen.PlaceOf("Click to continue")));
    }

    public void Dispose()
    {
        // The game is null if a test fails before creating it. The files go last, after the game
        // that was started on them.
        game?.Dispose();
        files.Dispose();
    }

    /// <summary>The first start, up to the board with its first lesson.</summary>
    private PlayedGame Begin(string language)
    {
        // The language is saved before the boot, so that the game starts in it. The play button is
        // later found by its text in that language.
        Locally.SaveDeviceLanguageCode(language);
        game = new(BootScene.Build()) { IsNewPlayer = true };
        game.AnswerUntil(static () => PopUpsManager.IsOpen<FTUEFirstOpenPopup>(), "the welcome");
        game.Wait(1);
        game.Tap(Locally.GetLocal(LocallyKeys.PLAY)!);
        return game;
    }
}
