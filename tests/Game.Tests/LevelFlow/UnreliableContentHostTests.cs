namespace Lexora.Game.Tests.LevelFlow;

/// <summary>
/// Plays the levels that aren't shipped with the game. At random times, the content host fails or returns, the game
/// restarts with or without downloaded levels, and the player uses another language for a while.
/// </summary>
public sealed class UnreliableContentHostTests : FlowTest
{
    private const int Actions = 200;
    private const int ShippedLevels = 300;
    private const int AllLevels = 350;

    private readonly Random random = TestRandom.Create();
    private readonly List<string> history = [];
    private Level template = null!;

    /// <summary>The level of the pack that the player has to win next.</summary>
    private int next;

    /// <summary>The board of the next level after the player's last move, or null if they haven't started it.</summary>
    private int[]? board;

    [Fact]
    public void Later_levels_are_played_once_and_in_order_and_their_boards_are_kept()
    {
        StartGame();
        Select(1);
        template = Levels.CurrentLoadedLevel!;
        Save.BoardState = null;
        var first = SaveManager.CurrentLevel = random.Next(ShippedLevels - 4, AllLevels - 10);
        next = first;
        StartGame();
        for (var action = 0; action < Actions && next <= AllLevels; action++)
        {
            try
            {
                Act();
            }
            catch (Exception exception)
            {
                Assert.Fail($"{exception.Message}\nAfter:\n{string.Join('\n', history)}");
            }
        }

        Assert.True(next > first + 5, $"Only {next - first} levels were won");

        // Failed downloads are logged as errors.
        TakeErrors();
    }

    private void Act()
    {
        switch (random.Next(16))
        {
            case 0 or 1:
                Note("the content host responds");
                LevelServer.Open((_, first, last) => first > ShippedLevels ? BuildLevels(first, last) : null);
                break;
            case 2:
                Note("the content host fails");
                LevelServer.Close();
                break;
            case 3:
                Note("restart");
                StartGame();
                break;
            case 4:
                Note("restart without downloaded levels");
                foreach (var file in Directory.GetFiles(Files.DataFolder, "*.dat", SearchOption.AllDirectories))
                {
                    File.Delete(file);
                }

                StartGame();
                break;
            case 5:
                Note("use another language");
                Speak("de");
                Speak("en");
                board = null;
                break;
            case 6 or 7:
                Run(random.NextDouble() * 8);
                break;
            default:
                Play(isWon: random.Next(3) > 0);
                break;
        }
    }

    /// <summary>Builds levels with the same words. The spaces after the words give each level another hash.</summary>
    private string BuildLevels(int first, int last) =>
        JsonSerializer.Serialize(
            Enumerable
                .Range(first, last - first + 1)
                .Select(number => new Level
                {
                    levelNumber = number,
                    guid = template.guid,
                    wordsRaw = template.wordsRaw + new string(' ', number),
                    gridSize = template.gridSize,
                    layoutsRaw = template.layoutsRaw,
                    energy = 999,
                }),
            Level.Json
        );

    private void Play(bool isWon)
    {
        // The game validates boards once the cloud save is loaded, before the player reaches them.
        Save.CloudSaveService!.OnSaveSync!("", PlayerSave.CloudSource);
        var loaded = Record<LevelLoadedEvent>();
        Select(SaveManager.CurrentLevel);
        for (var frames = 0; loaded.Count == 0 && frames < 2000; frames++)
        {
            Run();
        }

        var number = Levels.CurrentLoadedLevel!.levelNumber;
        Note($"play level {SaveManager.CurrentLevel}, {number} of the pack, {(isWon ? "and win" : "and leave")}");
        if (number > ShippedLevels || next <= ShippedLevels)
        {
            Assert.Equal(next, number);
            Assert.Equal(board ?? Order(), Order());
        }

        Run(1.2);
        Move();
        Run(0.1);
        if (isWon)
        {
            Win();
            Run(random.NextDouble());
        }

        if (number == next)
        {
            board = isWon ? null : Order();
            next += isWon ? 1 : 0;
        }
    }

    private void Note(string action) =>
        history.Add(
            $"{action} (of {Levels.TotalLevels}, base {Save.LoopBaseTotalNormalLevels}, shift {Save.LoopNewContentShift}, "
                + $"board {Save.BoardState.level}/{Save.BoardState.packLevel}, aside {Save.BoardSetAside.level}/{Save.BoardSetAside.packLevel})"
        );

    private void Speak(string language)
    {
        Locally.ChangeSelectedLanguageId(language);
        Finish(LevelsRepositoryService.Instance.InitializeLevelsRepository());
    }
}
