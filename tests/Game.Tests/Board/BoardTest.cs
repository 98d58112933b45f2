using Lexora.Domain.Tests;
using Lexora.Game.Tests.Save;

namespace Lexora.Game.Tests.Board;

/// <summary>
/// Base class of board tests. Boards are written as they appear on the screen: rows from top to bottom, words from left
/// to right. "A1" is a word of category A, "P1*" a word of picture category P, and "P:Q" the icon P, which belongs to
/// category Q.
/// </summary>
public abstract class BoardTest : SaveTest
{
    private List<string> names = [];

    protected BoardTest()
    {
        Start();
        Stage.Open(
            new Scene("Gameplay")
            {
                new SceneObject("Canvas") { Box.Canvas(), GridController.Build() },
                PopUpsCanvas.Build(),
                new WordManager(),
                new CategoryManager(),
                new PictureCategoryManager(),
            }
        );

        // Found rows need the settings of the language, but no texts.
        Locally.Init(
            new() { LocallyLanguageDataList = [new(Locally.DefaultLanguage, "English")] },
            new LocalizationCollection()
        );

        // Keep the game manager from handling wins.
        GameManager.Instance.Enabled = false;
        SaveManager.Instance.Enabled = true;
        SaveManager.CurrentLevel = 30;
        Colors.Initialize(GameType.MainGame, 1, LevelType.Normal);
    }

    protected static WordManager Board => WordManager.Instance;

    protected static ColorConfig Colors => ConfigController.Instance.GetConfig<ColorConfig>();

    protected GridController Grid => Stage.FindAll<GridController>().Single();

    /// <summary>Loads a new or restored level.</summary>
    /// <param name="hidden">The hidden words, in the order of the level.</param>
    /// <param name="glued">Groups of glued words, such as "A1 B2, C1 C2".</param>
    /// <param name="planks">
    /// Words with a screwdriver and the words whose planks it removes, such as "A1 > B2, A2 > C3".
    /// </param>
    protected void LoadBoard(
        string rows,
        string hidden = "",
        string glued = "",
        string planks = "",
        bool isResumed = false,
        LevelType levelType = LevelType.Normal
    )
    {
        var lines = rows.Split('/', StringSplitOptions.TrimEntries);
        var height = lines.Length;
        var width = lines[0].Split(' ').Length;
        var places = lines.Reverse().SelectMany(line => line.Split(' ').Reverse()).Concat(Split(hidden, ' ')).ToList();
        names = places.Order(StringComparer.Ordinal).ToList();
        int Number(string word) =>
            names.FindIndex(name => name == word || name.StartsWith(word + ':') || name == word + '*');
        var sequence = places.ConvertAll(place => names.IndexOf(place));
        var level = new Level
        {
            layoutsRaw = JsonSerializer.Serialize<List<LevelSequence>>([new() { l = sequence }], Level.Json),
            type = levelType.ToAnalyticsString(),
            gridSize = $"{width}x{height}",
            wordsRaw = JsonSerializer.Serialize(names.ConvertAll(name => TestWords.Words(name)[0]), Level.Json),
            gluedRaw = JsonSerializer.Serialize<List<GluedLayout>>(
                [
                    new()
                    {
                        l =
                        [
                            .. Split(glued, ',')
                                .Select(group => new GluedTiles { g = [.. Split(group, ' ').Select(Number)] }),
                        ],
                    },
                ],
                Level.Json
            ),
            screwdriverRaw = JsonSerializer.Serialize<List<ScrewDriverLayout>>(
                [
                    new()
                    {
                        s = [.. Split(planks, ',').Select(plank => Number(Split(plank, '>')[0]))],
                        p = [.. Split(planks, ',').Select(plank => Number(Split(plank, '>')[1]))],
                    },
                ],
                Level.Json
            ),
        };

        typeof(LevelManager)
            .GetProperty(nameof(LevelManager.CurrentLoadedLevel))!
            .SetValue(LevelManager.Instance, level);
        GameManager.Instance.CurrentGameState = isResumed ? GameState.LoadingSave : GameState.Normal;
        Board.InitializeWords(
            level.GetWords(),
            sequence,
            sequence,
            level.GetPictureCategories(),
            (height, width),
            GameType.MainGame,
            levelType,
            LevelModeUI.Normal,
            GluedTilesManager.Instance.GetGluedData(level, 0, sequence, width, 0),
            ScrewdriverManager.Instance.GetScrewdriverData(level, 0, 0)
        );
        CategoryManager.Instance.InitializeCategories(level.GetWords(), GameType.MainGame, 7, LevelType.Normal);

        // SaveManager saves the starting board only if the level is new. Start the level as a new one if the save has no
        // board for it yet.
        var isContinued = isResumed && SaveManager.Instance.HasBoardState(7, GameType.MainGame);
        EventManager.Instance.Notify(new LevelLoadedEvent(7, isContinued, "", GameType.MainGame));
    }

    /// <summary>Starts the loaded level, as the game does 1.1 s after loading.</summary>
    protected void BeginPlay(bool isResumed = false)
    {
        EventManager.Instance.Notify(new LevelStartedEvent(7, 0, 20, [], isResumed, "basic", GameType.MainGame));
        GameManager.Instance.CurrentGameState = GameState.Normal;
    }

    /// <summary>Waits until a tile is visible and drags it onto another one.</summary>
    protected void Drag(string word, string onto)
    {
        while (Tile(word).canvasGroup.Alpha < 1)
        {
            Run();
        }

        var from = Tile(word).Box.CanvasPosition;
        var to = Tile(onto).Box.CanvasPosition;
        Stage.Pointer.Press(from);
        Run();
        Stage.Pointer.Move(to);
        Run();
        Stage.Pointer.Release(to);
        Run();
    }

    /// <summary>Drags a tile onto another one and waits for all animations.</summary>
    protected void Drop(string word, string onto)
    {
        Drag(word, onto);
        WaitForAnimations();
    }

    protected void Tap(Vector2 place)
    {
        Stage.Pointer.Press(place);
        Run();
        Stage.Pointer.Release(place);
        Run();
    }

    protected void WaitForAnimations()
    {
        Run(1);
        for (var seconds = 0; Board.IsRevealingCategories && seconds < 30; seconds++)
        {
            Run(1);
        }
    }

    protected static WordItem Tile(string word) =>
        Board.GetWord(word) ?? throw new ArgumentException($"There is no tile {word}.");

    /// <summary>The visible words as they are arranged on the screen.</summary>
    protected static string VisibleBoard() =>
        string.Join(
            " / ",
            Board
                .visibleWords.GroupBy(word => MathF.Round(word.Box.CanvasPosition.Y))
                .OrderBy(row => row.Key)
                .Select(row =>
                    string.Join(' ', row.OrderBy(word => word.Box.CanvasPosition.X).Select(word => word.WordText))
                )
        );

    /// <summary>The words as they are arranged in the saved board.</summary>
    protected string SavedBoard()
    {
        var places = SaveManager.Instance.GetBoardState(GameType.MainGame).playerSequence ?? [];
        return string.Join(
            " / ",
            places.Select(word => names[word]).Reverse().Chunk(Grid.VisibleColumns).Select(row => string.Join(' ', row))
        );
    }

    /// <summary>Adds a text to the received events whenever an event of this type is sent.</summary>
    protected void Record<T>(Func<T, string> note) =>
        EventManager.Instance.Subscribe(new EventListener<T>(happened => Received.Add(note(happened))));

    private static string[] Split(string text, char at) =>
        text.Split(at, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
}
