namespace Lexora.Game.Tests.LevelFlow.Markers;

/// <summary>
/// Plays color levels at different speeds, without waiting until painted rows were evaluated. The player knows all
/// categories, so no move may be lost.
/// </summary>
public sealed class QuickPlayerTests : IDisposable
{
    private const int Levels = 10;

    /// <summary>Seconds between the decision where to click and the click.</summary>
    private const double ReactionTime = 0.15;

    private readonly TestFiles files = new();

    /// <param name="interval">Seconds between two clicks on words.</param>
    /// <param name="choosesMarkers">Whether the player clicks a marker before each category.</param>
    [Theory]
    [InlineData("en", 0.3, false)]
    [InlineData("en", 0.8, true)]
    [InlineData("en", 1, false)]
    [InlineData("en", 4, false)]
    [InlineData("ar", 0.3, true)]
    [InlineData("ar", 0.8, false)]
    public void Player_of_any_speed_finds_all_categories_of_color_levels(
        string language,
        double interval,
        bool choosesMarkers
    )
    {
        Locally.SaveDeviceLanguageCode(language);
        using var game = new TestGame();
        var results = new List<string>();
        foreach (var level in FindColorLevels(game))
        {
            game.Open(level);
            results.Add($"level {level}: {Play(game, interval, choosesMarkers)}");
            game.GoToBoard();
        }

        Assert.Equal(Levels, results.Count);
        Assert.All(results, static result =>
            Assert.EndsWith(": 0 categories missing, 0 rows cleared, 0 moves lost", result)
        );
        Assert.Empty(game.Errors);
    }

    public void Dispose() => files.Dispose();

    private static List<int> FindColorLevels(TestGame game)
    {
        var found = new List<int>();
        for (var number = ColorLevelsManager.UnlockLevel; found.Count < Levels; number++)
        {
            var loading = LevelsRepositoryService.Instance.GetMainLevelAsync(number);
            game.WaitFor(() => loading.IsCompleted, $"level {number}");
            if (LevelManager.IsColorLevel(loading.Result))
            {
                found.Add(number);
            }
        }

        return found;
    }

    /// <summary>Paints the categories of a level one after the other. Returns what was found and lost.</summary>
    private static string Play(TestGame game, double interval, bool choosesMarkers)
    {
        var board = WordManager.Instance;
        var markers = MarkersManager.Instance;
        var painted = new HashSet<string>();
        var clicks = 0;
        if (markers.selectedMarker == null)
        {
            Click(markers.markers[0]);
        }

        for (var wait = 0.0; !GameManager.Instance.IsCompleted && wait < 20; )
        {
            var next = board
                .visibleWords.Where(static word => !word.IsRevealed)
                .GroupBy(static word => word.Category)
                .FirstOrDefault(words => words.Count() == board.Grid.VisibleColumns && !painted.Contains(words.Key));
            if (next == null)
            {
                wait += 0.1;
                game.Wait(0.1);
                continue;
            }

            wait = 0;
            painted.Add(next.Key);
            if (
                choosesMarkers && markers.markers.ElementAtOrDefault(painted.Count - 1) is { IsCompleted: false } marker
            )
            {
                Click(marker);
            }

            foreach (var word in next)
            {
                Click(word);
                clicks++;
            }
        }

        var moves = SaveManager.GetSwipesMade(GameType.MainGame);
        var resets = SaveManager.GetColorLevelResetsCount(GameType.MainGame);
        return $"{board.BoardModel!.UncompletedCategories.Count} categories missing, {resets} rows cleared, "
            + $"{Math.Max(0, moves - clicks)} moves lost";

        void Click(Component target)
        {
            var position = TestGame.PositionOf(target);
            var isMoving = target is WordItem { currentWordState: WordState.Dragging };
            game.Wait(ReactionTime);

            // Players can follow a moving word with the pointer, but can't know that a resting one is about to move.
            position = isMoving ? TestGame.PositionOf(target) : position;
            game.Screen.Tap(position);
            game.Wait(interval - ReactionTime);
        }
    }
}
