/*
 * Tests the life of a level from selection to win: loading, the delayed start, saving and
 * restoring the board, and the choice of the level that a player gets. Selecting a level loads it
 * at once, but it counts as started only after its opening animation of a little over a second.
 * Without a server the 300 shipped levels are used, and `Serve` or `Host` make later ones
 * available. `Levels` shows which pack level was chosen, while `SaveManager.CurrentLevel` is the
 * player's own count, which keeps growing when levels repeat.
 */
namespace Lexora.Game.Tests.LevelFlow;

public sealed class LevelTests : FlowTest
{
    /// <summary>
    /// This is the live state and not a copy, so tests can damage or clear it and the next `Select`
    /// sees the change.
    /// </summary>
    private static BoardState Saved => SaveManager.Instance.GetBoardState(GameType.MainGame);

    [Fact]
    public void Level_starts_only_after_its_opening_animation()
    {
        StartGame();
        var loaded = Record<LevelLoadedEvent>();
        var started = Record<LevelStartedEvent>();

        Select(1);

        // The loaded event is sent during `Select`, before any time has passed.
        Assert.Equal([new(1, false, Levels.CurrentLoadedLevel!.levelDifficulty!, GameType.MainGame)], loaded);
        Assert.Equal(Levels.TotalWords, WordManager.Instance.words.Count);
        Run(1);
        // The start falls between 1 and 1.2 seconds, which is why other tests wait 1.2 seconds
        // before they play.
        Assert.Empty(started);
        Run(0.2);
        Assert.Equal(
            (1, 0, false, "basic"),
            (started.Single().level, started[0].sequence, started[0].isContinued, started[0].levelType)
        );
        Assert.Equal(1, SaveManager.GetLevelAttempts(GameType.MainGame));
    }

    /// <summary>
    /// From level 4, winning level 9 moves the player on to 10, but winning level 2 leaves them at
    /// 4.
    /// </summary>
    [Theory]
    [InlineData(9, 10)]
    [InlineData(2, 4)]
    public void Winning_an_earlier_level_does_not_reduce_the_players_progress(int asked, int next)
    {
        StartGame();
        SaveManager.CurrentLevel = 4;
        Select(asked);
        Assert.Equal(asked, Levels.CurrentLoadedLevel!.levelNumber);

        Win();
        Assert.Equal(next, SaveManager.CurrentLevel);
    }

    [Fact]
    public void Board_and_moves_are_restored_after_a_restart_of_the_game()
    {
        StartGame();
        SaveManager.CurrentLevel = 7;
        Select(7);
        // The restart makes this the second attempt, so the test also shows that the attempt's
        // sequence number, 1, is restored.
        Restart();
        Run(1.2);
        Move();
        var order = Order();
        var energy = EnergyManager.Instance.CurrentEnergy;
        Run();

        // Builds new managers over the same save, like closing and reopening the game.
        StartGame();
        var started = Record<LevelStartedEvent>();
        Select(7);

        Assert.Equal(order, Order());
        Assert.Equal(energy, EnergyManager.Instance.CurrentEnergy);
        Assert.True(Game.IsLoadingSave);
        Run(1.2);
        Assert.Equal((1, true), (started.Single().sequence, started[0].isContinued));
        // Two attempts are the first start and the restart. Continuing a saved board doesn't count
        // as another one.
        Assert.Equal((GameState.Normal, 2), (Game.CurrentGameState, SaveManager.GetLevelAttempts(GameType.MainGame)));
    }

    [Theory]
    [InlineData("a word in two places")]
    [InlineData("a word that the level lacks")]
    [InlineData("other words")]
    public void Saved_board_that_does_not_match_its_level_is_discarded(string fault)
    {
        StartGame();
        Select(1);
        // Taken before the move, so it is the level's own starting order and differs from the
        // saved one.
        var order = Order();
        Run(1.2);
        Move();
        // Hints refer to words of the saved board, so they must be dropped together with it.
        Saved.hintedWordsIndices = [2, 5];
        switch (fault)
        {
            case "a word in two places":
                Saved.playerSequence![0] = Saved.playerSequence[1];
                break;
            case "a word that the level lacks":
                // An index of 99 is beyond the words of this level.
                Saved.playerSequence![0] = 99;
                break;
            default:
                // The indices remain valid here, but the hash no longer matches the level's words,
                // as after a change of the level's content.
                Saved.levelWordsSHA = "0a";
                break;
        }

        Select(1);

        Assert.False(Game.IsLoadingSave);
        Assert.Equal(order, Order());
        Assert.Null(Saved.hintedWordsIndices);
    }

    [Fact]
    public void Winning_a_restarted_level_unlocks_the_next_level()
    {
        StartGame();
        Select(1);
        var first = Order();
        Run(1.2);
        SaveManager.WinStreak = 4;

        Restart();
        Assert.NotEqual(first, Order());
        // A restart counts as a failed attempt: the streak falls from 4 to 0 and the level stays
        // the same.
        Assert.Equal((1, 0, 1), (SaveManager.TotalAttempts, SaveManager.WinStreak, SaveManager.CurrentLevel));
        Run(1.2);

        var completed = Record<LevelCompletedEvent>();
        Win();
        // The second win event must have no effect, or the player would skip a level and the
        // counters below would be 2.
        Win();
        Assert.Single(completed);
        Assert.Equal((2, 1, 1), (SaveManager.CurrentLevel, SaveManager.WinStreak, SaveManager.TotalLevelCompleted));
        // A won board is removed from the save, so that selecting the level again doesn't restore
        // it.
        Assert.Null(Saved.playerSequence);
        Assert.True(PopUpsManager.PopUpOpen);

        Select(2);
        Assert.Equal(2, Levels.CurrentLoadedLevel!.levelNumber);
        // The win had opened a popup. Loading the next level must still leave the board open for
        // input.
        Assert.True(GameManager.AcceptInput);
        Run(1.2);
        Assert.Equal((2, 0), (Saved.level, Saved.sequence));
        TakeErrors();
    }

    [Fact]
    public void Leaving_a_level_before_its_start_animation_ends_cancels_the_level_start()
    {
        StartGame();
        var started = Record<LevelStartedEvent>();

        Select(1);
        Run(0.5);
        // Half a second is inside the opening animation, so the start is still pending when the
        // player leaves.
        EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.MainMenu, true));
        Run(2);
        Assert.Empty(started);

        Select(1);
        Run(0.5);
        // The second selection replaces the pending start of the first, so one start event is sent
        // and not two.
        Select(1);
        Run(2);
        Assert.Single(started);

        Restart();
        // Winning during the animation must cancel the pending start as well, so the count stays
        // at one.
        Win();
        Run(2);
        Assert.Single(started);
        TakeErrors();
    }

    /// <summary>
    /// A repeated level that was already started is kept, so 301 still gives 11 and 302 gives the
    /// first new level, 301. If it wasn't started, the player gets 301 right away, even when their
    /// own count has reached 310.
    /// </summary>
    [Theory]
    [InlineData(301, true, 11, 301)]
    [InlineData(301, false, 301, 302)]
    [InlineData(310, false, 301, 302)]
    public void Offline_player_past_the_last_shipped_level_repeats_levels_until_new_ones_load(
        int nextLevel,
        bool isStarted,
        int first,
        int second
    )
    {
        StartGame();
        var collection = ConfigController
            .Instance.GetConfig<LevelCollectionConfig>()
            .levelCollectionConfigData.Single(pack => pack.language == "en");
        // The config promises 500 levels, but no server is open yet, so the total falls back to
        // the 300 shipped ones and level 301 repeats level 11.
        collection.totalLevels = 500;
        SaveManager.CurrentLevel = 301;
        Finish(LevelsRepositoryService.Instance.InitializeLevelsRepository());

        Select(301);

        Assert.Equal((11, 300), (Levels.CurrentLoadedLevel!.levelNumber, Levels.TotalLevels));
        Assert.True(Levels.IsLoopedLevel(GameType.MainGame));

        // Make new levels available. The player now gets them in order, no matter how many old levels they have
        // repeated.
        Saved.playerSequence = isStarted ? Saved.playerSequence : null;
        SaveManager.CurrentLevel = nextLevel;
        Serve(Levels.CurrentLoadedLevel!);
        Assert.Equal(
            [first, second],
            new[] { nextLevel, nextLevel + 1 }.Select(level =>
            {
                SaveManager.CurrentLevel = level;
                var served = LevelsRepositoryService.Instance.GetCurrentLevelAsync();
                Finish(served);
                return served.Result!.levelNumber;
            })
        );

        TakeErrors();
    }

    [Fact]
    public void Player_continues_with_the_next_new_level_after_repeating_levels_offline()
    {
        StartGame();
        Select(1);
        var level = Levels.CurrentLoadedLevel!;
        ConfigController
            .Instance.GetConfig<LevelCollectionConfig>()
            .levelCollectionConfigData.Single(pack => pack.language == "en")
            .totalLevels = 350;
        SaveManager.CurrentLevel = 320;
        // The player has repeated levels since 300, so their count of 320 is 20 ahead although no
        // new level was played.
        Save.LoopBaseTotalNormalLevels = 300;
        Save.BoardState = null;
        Serve(level);
        Assert.Equal([301, 302], WinTwo());

        LevelServer.Close();
        // Removes the downloaded levels too. Otherwise 303 could still be read from the cache
        // while offline.
        Directory.Delete(Path.Combine(Files.DataFolder, "configs"), recursive: true);
        Finish(LevelsRepositoryService.Instance.InitializeLevelsRepository());
        Assert.All(WinTwo(), repeated => Assert.InRange(repeated, 11, 300));

        Serve(level);
        // The player's count is 324 by now, but two new levels have been won, so 303 is next. The
        // two repeated wins in between must not use up new levels.
        Assert.Equal([303, 304], WinTwo());
        TakeErrors();

        List<int> WinTwo() =>
            [
                .. Enumerable
                    .Range(0, 2)
                    .Select(_ =>
                    {
                        // Read anew in each round, because the win below advances the current
                        // level.
                        Select(SaveManager.CurrentLevel);
                        var number = Levels.CurrentLoadedLevel!.levelNumber;
                        Win();
                        Run(1);
                        return number;
                    }),
            ];
    }

    [Fact]
    public void Shipped_level_replaces_a_daily_challenge_that_cannot_be_downloaded()
    {
        StartGame();
        var collection = ConfigController
            .Instance.GetConfig<EmojiLevelCollectionConfig>()
            .levelCollectionConfigData.Single(pack => pack.language == "en");
        var shipped = collection.totalLevels;
        collection.totalLevels = 5000;
        Select(1);
        Serve(Levels.CurrentLoadedLevel!);
        // The repository was set up with the server running and still expects 5000 levels when the
        // download fails.
        LevelServer.Close();

        // After three full rounds of the shipped levels, the second level is due. Daily challenges
        // repeat from level 1, unlike main levels, which repeat from 11.
        var level = LevelsRepositoryService.Instance.GetDailyChallengeLevelAsync(shipped * 3 + 2);
        Finish(level);

        Assert.Equal(
            (2, shipped),
            (level.Result?.levelNumber, LevelsRepositoryService.Instance.TotalDailyChallengeLevels)
        );
        TakeErrors();
    }

    [Fact]
    public void Level_path_in_the_lobby_shows_repeated_levels_after_the_last_level()
    {
        StartGame();
        ConfigController
            .Instance.GetConfig<LevelCollectionConfig>()
            .levelCollectionConfigData.Single(pack => pack.language == "en")
            .totalLevels = 300;
        Finish(LevelsRepositoryService.Instance.InitializeLevelsRepository());
        var ahead = LevelsRepositoryService.Instance.GetLevelTypeAroundAsync(300);
        var again = LevelsRepositoryService.Instance.GetLevelTypeAroundAsync(11);
        Finish(Task.WhenAll(ahead, again));

        // Ten levels to each side of 300. The upper ten don't exist in the pack, so their types
        // must be those of 11 to 20.
        Assert.Equal(Enumerable.Range(290, 21), ahead.Result.Keys);
        Assert.Equal(
            Enumerable.Range(11, 10).Select(level => again.Result[level]),
            Enumerable.Range(301, 10).Select(level => ahead.Result[level])
        );
    }

    [Fact]
    public void Switching_to_a_language_with_fewer_levels_and_back_keeps_the_level()
    {
        StartGame();
        SaveManager.CurrentLevel = 250;

        // German has 200 levels, so 250 is 50 past the end and gives 11 + 49 = 60. English has
        // 350, so 250 is level 250 again, and nothing of the German mapping may stick.
        Assert.Equal(
            [(200, 60), (350, 250)],
            new[] { "de", "en" }.Select(language =>
            {
                Speak(language);
                Select(250);
                return (Levels.TotalLevels, Levels.CurrentLoadedLevel!.levelNumber);
            })
        );
        TakeErrors();
    }

    [Fact]
    public void English_levels_are_used_for_a_language_without_levels()
    {
        StartGame();
        ConfigController
            .Instance.GetConfig<LevelCollectionConfig>()
            .levelCollectionConfigData.Single(pack => pack.language == "de")
            .totalLevels = 0;
        Speak("de");
        Assert.Equal(350, Levels.TotalLevels);
    }

    [Fact]
    public void Later_levels_are_available_again_once_the_network_is_back()
    {
        StartGame();
        Select(1);
        var level = Levels.CurrentLoadedLevel!;
        SaveManager.CurrentLevel = 295;
        // The range around 295 reaches 305, which can't be loaded offline, so this lowers the
        // total to 300.
        Finish(LevelsRepositoryService.Instance.GetLevelTypeAroundAsync(295));
        Assert.Equal(300, Levels.TotalLevels);

        // The repository isn't initialized again here. It must notice on its own that the server
        // is back, hence the polling with a limit of 5 seconds.
        Host(level);
        Finish(Task.Run(() => SpinWait.SpinUntil(() => Levels.TotalLevels > 300, 5000)));
        Assert.Equal(350, Levels.TotalLevels);
        Select(301);
        Assert.Equal(301, Levels.CurrentLoadedLevel!.levelNumber);
    }

    [Fact]
    public void Level_that_is_loading_when_later_levels_arrive_is_replaced_by_the_next_new_level()
    {
        StartGame();
        Select(1);
        var level = Levels.CurrentLoadedLevel!;
        SaveManager.CurrentLevel = 295;
        Finish(LevelsRepositoryService.Instance.InitializeLevelsRepository());
        Finish(LevelsRepositoryService.Instance.GetLevelTypeAroundAsync(295));
        SaveManager.CurrentLevel = 301;

        // Without the later levels, level 301 repeats level 11, which must be downloaded.
        var response = new TaskCompletionSource();
        LevelServer.Delay = response.Task;
        Host(level);
        var loading = LevelsRepositoryService.Instance.GetMainLevelAsync(301);
        Finish(Task.Run(() => SpinWait.SpinUntil(() => Levels.TotalLevels > 300, 5000)));
        response.SetResult();
        Finish(loading);
        // The mapping must be redone after the download, or the player would get level 11 although
        // 301 is available.
        Assert.Equal(301, loading.Result!.levelNumber);
    }

    [Fact]
    public void Switching_the_language_and_back_does_not_skip_new_levels()
    {
        StartGame();
        SaveManager.CurrentLevel = 330;
        Save.LoopBaseTotalNormalLevels = 300;
        Save.LoopNewContentShift = -20;
        Speak("de");
        Speak("en");
        // The shift gives 330 - 20 = 310. If the shorter German pack had reset it, the player
        // would land at 330 and miss 20 new levels.
        Assert.Equal(310, LevelsRepositoryService.Instance.GetMappedNormalIndexForDifficulty(330, 350));
        TakeErrors();
    }

    private void Speak(string language)
    {
        Locally.ChangeSelectedLanguageId(language);
        // The repository chooses its pack when it is initialized, so a change of language must be
        // followed by this.
        Finish(LevelsRepositoryService.Instance.InitializeLevelsRepository());
    }

    [Fact]
    public void Invalid_downloaded_level_is_replaced_by_the_shipped_one()
    {
        StartGame();
        Select(1);
        var shipped = Levels.CurrentLoadedLevel!;
        // The served level differs from the shipped one in its empty layouts, which later tells
        // the two apart.
        Serve(
            new Level
            {
                wordsRaw = shipped.wordsRaw,
                gridSize = shipped.gridSize,
                layoutsRaw = "[]",
            }
        );
        Select(1);
        // Damages the loaded object in memory, so the next start finds a level that can't be
        // built.
        Levels.CurrentLoadedLevel!.gridSize = "0x0";

        Finish(Game.StartLevel(1, GameType.MainGame));

        Assert.Equal(shipped.layoutsRaw, Levels.CurrentLoadedLevel!.layoutsRaw);
        Assert.Empty(PopUps);
        TakeErrors();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Unreadable_level_shows_a_message_and_returns_to_the_lobby(bool isShipped)
    {
        StartGame();
        Select(1);
        if (!isShipped)
        {
            Serve(Levels.CurrentLoadedLevel!);
            // The shipped copy would normally replace a bad download. An empty content folder
            // takes that way out, so both cases end with the message.
            Files.ContentFolder = Path.Combine(Files.DataFolder, "nothing");
            Select(1);
        }

        Levels.CurrentLoadedLevel!.gridSize = "0x0";
        // Recording starts after the setup, so events of the first selections are not counted.
        var errors = Record<LevelErrorEvent>();
        var screens = Record<ScreenTransitionEvent>();

        Finish(Game.StartLevel(1, GameType.MainGame));
        Assert.Contains(PopUps.Single().Object.FindAll<Caption>(), static caption =>
            caption.Words == LexoraKeys.LEVEL_UNREADABLE
        );
        // The return to the lobby is checked after the message has been answered.
        AnswerMessage();

        Assert.Equal(1, errors.Single().attemptedLevelIndex);
        Assert.Equal(ScreenType.MainMenu, screens.Single().screen);
        TakeErrors();
    }

    [Fact]
    public void Level_without_starting_layouts_is_shuffled_and_stays_solvable()
    {
        StartGame();
        Select(1);
        var picture = Levels.CurrentLoadedLevel!.GetPictureCategories().Single();
        Serve(
            new Level
            {
                wordsRaw = Levels.CurrentLoadedLevel.wordsRaw,
                gridSize = Levels.CurrentLoadedLevel.gridSize,
                layoutsRaw = "[]",
            }
        );

        Select(1);

        var board = WordManager.Instance.BoardModel!;
        // Sorted, the indices must be 0 to n - 1, so the shuffle neither loses nor doubles a word.
        Assert.Equal(Enumerable.Range(0, Levels.TotalWords), Order().Order());
        // The picture category's name starts hidden while its pictures are visible, so the player
        // can find it from them.
        Assert.True(board.Cells.Single(cell => cell.WordText == picture).IsHidden);
        Assert.All(board.Cells.Where(cell => cell.IsPictureCategory), cell => Assert.False(cell.IsHidden));
        // No row may be complete from the start. A row that begins with a hidden cell is exempt,
        // as it may hold a single category.
        Assert.All(board.Cells.Chunk(board.Columns), row =>
            Assert.True(row[0].IsHidden || row.DistinctBy(cell => cell.Category).Count() > 1)
        );
    }

    [Fact]
    public void Saved_board_can_be_restored_if_its_level_has_glued_words_but_no_starting_layouts()
    {
        StartGame();
        Select(1);
        var words = Levels.CurrentLoadedLevel!.wordsRaw;
        var grid = Levels.CurrentLoadedLevel.gridSize;
        Serve(
            new Level
            {
                wordsRaw = words,
                gridSize = grid,
                layoutsRaw = "[]",
                gluedRaw = """[{"l":[{"g":[0,1]}]}]""",
            }
        );
        SaveManager.CurrentLevel = 30;
        Select(30);
        // The order comes from a shuffle, as there are no layouts. Equal orders after the second
        // selection thus show a restored board and not a rebuilt one.
        var order = Order();

        Select(30);

        Assert.True(Game.IsLoadingSave);
        Assert.Equal(order, Order());
        Assert.Empty(PopUps);
    }

    /// <summary>Starts a content server that returns this level for every number.</summary>
    private void Serve(Level level)
    {
        // The server must be open before the repository is initialized, so that the later levels
        // are found right away.
        Host(level);
        Finish(LevelsRepositoryService.Instance.InitializeLevelsRepository());
    }

    /// <summary>Starts a content server whose levels all have the same words.</summary>
    private static void Host(Level level) =>
        LevelServer.Open(number => new Level
        {
            levelNumber = number,
            guid = level.guid,
            wordsRaw = level.wordsRaw,
            gridSize = level.gridSize,
            layoutsRaw = level.layoutsRaw,
            gluedRaw = level.gluedRaw,
        });
}
