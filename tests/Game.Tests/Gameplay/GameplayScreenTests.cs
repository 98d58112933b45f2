namespace Lexora.Game.Tests.Gameplay;

/// <summary>The whole game from its start on, by what can be read on the screen.</summary>
public sealed class GameplayScreenTests : IDisposable
{
    private const string Title = "Group the words";

    private readonly OwnFiles files = new();
    private readonly HeadlessGame game = new();
    private readonly List<string> told = [];

    public GameplayScreenTests()
    {
        Log.ToConsole = false;
        Log.Written += Listen;
        Locally.SaveDeviceLanguageCode("en");
        game.Stage.Open(BootScene.Build());
        WaitFor(() => game.Stage.FindAll<GameplayController>().Any());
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
            Play(level);
            return (game.Texts.Contains(Title), game.Texts.Contains($"{Energy.CurrentEnergy}"));
        }
    }

    [Fact]
    public void The_lesson_about_categories_has_no_title_above_it()
    {
        Play(2);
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
        Play(12);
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
        game.Stage.FindAll<EnergyTopUIView>().Single().HandleParticleCollision();
        game.Wait();
        Assert.Contains($"{moves + 16}", game.Texts);
    }

    [Fact]
    public void The_player_is_warned_once_of_the_last_moves()
    {
        Play(12);
        Energy.TryConsumeEnergy(Energy.CurrentEnergy - 6);
        game.Wait(1);
        Assert.Equal(0, Warnings());

        for (var move = 0; move < 3; move++)
        {
            Energy.TryConsumeEnergy(1);
            game.Wait(1);
        }

        Assert.Equal(1, Warnings());

        int Warnings() => told.Count(line => line.Contains("Playing SFX: energy_low_power"));
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(0, false)]
    public void Only_a_level_that_is_not_won_can_be_paused(int remaining, bool isPaused)
    {
        Play(3);
        EventManager.Instance.Notify(new CategoriesInitializedEvent([], 4, remaining));
        Assert.Contains($"{4 - remaining}/4", game.Texts);

        game.Tap(new Vector2(88, 90));
        game.Wait(0.3);
        Assert.Equal(isPaused, game.Texts.Contains("Paused"));
    }

    [Fact]
    public void The_row_below_the_board_keeps_its_place_in_a_window_of_any_shape()
    {
        Play(12);
        Assert.Equal(1574, game.PlaceOf("Hint").Y, 6f);

        game.Stage.Resize(540, 1200);
        Assert.Equal(1574 + 0.4f * 240, game.PlaceOf("Hint").Y, 6f);
        game.Stage.Resize(1920, 1080);
        Assert.Equal(1574, game.PlaceOf("Hint").Y, 6f);
    }

    [Fact]
    public void A_picture_is_named_beside_its_tile_until_the_next_is_asked_for()
    {
        Play(12);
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
        Log.Written -= Listen;
        files.Dispose();
        Locally.Cleanup();
    }

    private void Play(int level)
    {
        SaveManager.CurrentLevel = level;
        var screen = game.Stage.FindAll<GameplayController>(includeInactive: true).Single();
        screen.Hide();
        screen.Show();
        WaitFor(() => told.Exists(line => line == $"[GameplayController] Level loaded: {level}"));
        game.Wait(1.5);
    }

    /// <summary>Runs frames until work on other threads is done too.</summary>
    private void WaitFor(Func<bool> condition)
    {
        for (var patience = 0; !condition(); patience++)
        {
            Assert.True(patience < 5000);
            game.Wait();
            Thread.Sleep(1);
        }
    }

    private void Listen(LogLevel level, string line)
    {
        lock (told)
        {
            told.Add(line);
        }
    }
}
