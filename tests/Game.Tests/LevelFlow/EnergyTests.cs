/*
 * Tests the move counter of a level and the popup that opens when it reaches zero. `Play` starts a
 * level and waits until its opening animation is over, and `UseUp` then spends the last move
 * through the same event that a real move sends. The popup follows after a short delay, so the
 * tests advance time with `Run` and check the state before, during and after that delay.
 */
namespace Lexora.Game.Tests.LevelFlow;

public sealed class EnergyTests : FlowTest
{
    private static EnergyManager Energy => EnergyManager.Instance;

    [Fact]
    public void Early_levels_have_unlimited_moves()
    {
        StartGame();
        var changes = Record<EnergyChangedEvent>();
        Play(1);
        Move();

        // A value of -1 stands for unlimited moves. The counter is not touched by a move then, so
        // no change event is sent either.
        Assert.Equal((-1, -1), (Energy.CurrentEnergy, Energy.TotalEnergy));
        Assert.Empty(changes);
    }

    [Fact]
    public void Out_of_moves_popup_opens_after_the_last_move_has_been_used()
    {
        StartGame();
        Play(7);
        var total = Energy.TotalEnergy;

        UseUp();
        Assert.Equal(
            (0, total, total),
            (Energy.CurrentEnergy, Energy.TotalEnergy, SaveManager.GetEnergySpentInLevelAttempt(GameType.MainGame))
        );
        // Input is blocked at once, while the popup is still waiting for its delay. Otherwise the
        // player could go on moving tiles in between.
        Assert.False(GameManager.AcceptInput);
        Run(0.3);
        Assert.Empty(PopUps);
        Run(0.2);
        AnswerMessage();

        // The first button of the popup grants the first entry of `ExtraEnergy`. The counter was
        // at 0, so it now equals that entry exactly.
        Assert.Equal(ConfigController.Instance.GetConfig<GeneralSettings>().ExtraEnergy[0], Energy.CurrentEnergy);
        Assert.True(GameManager.AcceptInput);
    }

    [Fact]
    public void Board_input_is_blocked_while_no_moves_are_left()
    {
        StartGame();
        Play(7);
        UseUp();
        Run(0.6);
        Assert.Single(PopUps);
        Assert.False(GameManager.AcceptInput);

        // Further moves don't open a second popup.
        EventManager.Instance.Notify(new MoveMadeEvent());
        var restarts = Record<LevelRestartEvent>();
        Run(1);
        Assert.Single(PopUps);
        Assert.Empty(restarts);

        // Input depends on the remaining moves and not on the popup, which has not been answered
        // here.
        Energy.AddEnergy(5);
        Assert.True(GameManager.AcceptInput);
    }

    [Fact]
    public void Out_of_moves_popup_opens_each_time_the_player_runs_out()
    {
        StartGame();
        Play(7);
        UseUp();
        Run(0.6);
        var restarts = Record<LevelRestartEvent>();
        AnswerMessage();
        UseUp();
        Run(1.5);
        // `Single` also proves that the first popup has gone, and `InputEnabled` that the second
        // one can be answered.
        Assert.True(Assert.IsType<OutOfEnergyPopup>(PopUps.Single()).InputEnabled);
        Assert.Empty(restarts);
    }

    [Theory]
    [InlineData("wins")]
    [InlineData("is followed by a new attempt")]
    [InlineData("is followed by the way home")]
    public void Out_of_moves_popup_does_not_open_if_the_level_was_won_or_left_meanwhile(string outcome)
    {
        StartGame();
        Play(7);
        // The popup is now pending. Each outcome below happens within its delay and must cancel
        // it.
        UseUp();
        switch (outcome)
        {
            case "wins":
                WordManager.Instance.BoardModel!.DebugMarkAllCategoriesCompleted();
                break;
            case "is followed by a new attempt":
                Restart();
                break;
            default:
                EventManager.Instance.Notify(new HomeButtonClickedEvent());
                break;
        }

        Run(2);

        Assert.Empty(PopUps);
    }

    [Fact]
    public void Restoring_a_board_without_remaining_moves_opens_the_out_of_moves_popup()
    {
        StartGame();
        Play(7);
        UseUp();
        Run();

        // The second start keeps the save, so selecting the level restores the board with 0 moves.
        StartGame();
        Select(7);
        Assert.Equal(0, Energy.CurrentEnergy);
        // No move is made after a restore, so the popup must come from loading the board. It opens
        // within 0.1 seconds, sooner than after a last move.
        Run(0.1);
        Assert.IsType<OutOfEnergyPopup>(PopUps.Single());
    }

    [Fact]
    public void Maximum_of_the_move_counter_increases_if_extra_moves_exceed_it()
    {
        StartGame();
        Play(7);
        Energy.Test_RunOutOfEnergy();
        Energy.AddEnergy(500);

        // One move is left before 500 are added, which gives 501. The total is raised to match,
        // while the save counts just the 500 added ones.
        Assert.Equal(
            (501, 501, 500),
            (Energy.CurrentEnergy, Energy.TotalEnergy, SaveManager.GetEnergyAddedInLevelAttempt(GameType.MainGame))
        );
    }

    private void Play(int level)
    {
        SaveManager.CurrentLevel = level;
        Select(level);
        Run(1.2);
    }

    /// <summary>Uses up all moves.</summary>
    private static void UseUp()
    {
        // This leaves one move, so the event below is the one that brings the counter to 0 and
        // triggers what follows a last move.
        Energy.Test_RunOutOfEnergy();
        EventManager.Instance.Notify(new MoveMadeEvent());
    }
}
