namespace Lexora.Game.Tests.Gameplay;

/// <summary>The whole game from its start on, by what can be read on the screen.</summary>
public sealed class GameplayScreenTests : IDisposable
{
    private const string Title = "Group the words";

    private readonly OwnFiles files = new();
    private readonly PlayedGame game;

    public GameplayScreenTests()
    {
        Locally.SaveDeviceLanguageCode("en");
        game = new();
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
            game.Open(level);
            return (game.Texts.Contains(Title), game.Texts.Contains($"{Energy.CurrentEnergy}"));
        }
    }

    [Fact]
    public void The_lesson_about_categories_has_no_title_above_it()
    {
        game.Open(2);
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
        game.Open(12);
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
        game.Screen.Stage.FindAll<EnergyTopUIView>().Single().HandleParticleCollision();
        game.Wait();
        Assert.Contains($"{moves + 16}", game.Texts);
    }

    [Fact]
    public void The_player_is_warned_once_of_the_last_moves()
    {
        var warnings = 0;
        void Count(LogLevel level, string line) => warnings += line.Contains("Playing SFX: energy_low_power") ? 1 : 0;
        Log.Written += Count;
        game.Open(12);
        Energy.TryConsumeEnergy(Energy.CurrentEnergy - 6);
        game.Wait(1);
        Assert.Equal(0, warnings);

        for (var move = 0; move < 3; move++)
        {
            Energy.TryConsumeEnergy(1);
            game.Wait(1);
        }

        Log.Written -= Count;
        Assert.Equal(1, warnings);
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(0, false)]
    public void Only_a_level_that_is_not_won_can_be_paused(int remaining, bool isPaused)
    {
        game.Open(3);
        EventManager.Instance.Notify(new CategoriesInitializedEvent([], 4, remaining));
        Assert.Contains($"{4 - remaining}/4", game.Texts);

        game.Screen.Tap(new Vector2(88, 90));
        game.Wait(0.3);
        Assert.Equal(isPaused, game.Texts.Contains("Paused"));
    }

    [Fact]
    public void The_row_below_the_board_keeps_its_place_in_a_window_of_any_shape()
    {
        game.Open(12);
        Assert.Equal(1574, game.Screen.PlaceOf("Hint").Y, 6f);

        game.Screen.Stage.Resize(540, 1200);
        Assert.Equal(1574 + 0.4f * 240, game.Screen.PlaceOf("Hint").Y, 6f);
        game.Screen.Stage.Resize(1920, 1080);
        Assert.Equal(1574, game.Screen.PlaceOf("Hint").Y, 6f);
    }

    [Fact]
    public void A_picture_is_named_beside_its_tile_until_the_next_is_asked_for()
    {
        game.Open(12);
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
        files.Dispose();
        Locally.Cleanup();
    }
}
