namespace Lexora.Game.Tests.LevelFlow;

public sealed class EnergyTests : FlowTest
{
    private static EnergyManager Energy => EnergyManager.Instance;

    [Fact]
    public void Early_levels_have_moves_without_limit()
    {
        StartGame();
        var changes = Hear<EnergyChangedEvent>();
        Play(1);
        Move();

        Assert.Equal((-1, -1), (Energy.CurrentEnergy, Energy.TotalEnergy));
        Assert.Empty(changes);
    }

    [Fact]
    public void After_the_last_move_there_are_more_once_the_board_has_come_to_rest()
    {
        StartGame();
        Play(7);
        var total = Energy.TotalEnergy;

        UseUp();
        Assert.Equal(
            (0, total, total),
            (Energy.CurrentEnergy, Energy.TotalEnergy, SaveManager.GetEnergySpentInLevelAttempt(GameType.MainGame))
        );
        Assert.False(GameManager.AcceptInput);
        Run(0.3);
        Assert.Empty(Messages);
        Run(0.2);
        AnswerMessage();

        Assert.Equal(ConfigController.Instance.GetConfig<GeneralSettings>().ExtraEnergy[0], Energy.CurrentEnergy);
        Assert.True(GameManager.AcceptInput);
    }

    [Fact]
    public void Nothing_moves_without_moves_until_there_are_more()
    {
        StartGame();
        Play(7);
        UseUp();
        Run(0.6);
        Assert.Single(Messages);
        Assert.False(GameManager.AcceptInput);

        // Whatever still counts as a move brings no second message.
        EventManager.Instance.Notify(new MoveMadeEvent());
        var restarts = Hear<LevelRestartEvent>();
        Run(1);
        Assert.Single(Messages);
        Assert.Empty(restarts);

        Energy.AddEnergy(5);
        Assert.True(GameManager.AcceptInput);
    }

    [Fact]
    public void Who_runs_out_again_at_once_is_offered_more_again()
    {
        StartGame();
        Play(7);
        UseUp();
        Run(0.6);
        var restarts = Hear<LevelRestartEvent>();
        AnswerMessage();
        UseUp();
        Run(1.5);
        Assert.True(Assert.IsType<OutOfEnergyPopup>(Messages.Single()).InputEnabled);
        Assert.Empty(restarts);
    }

    [Theory]
    [InlineData("wins")]
    [InlineData("is followed by a new attempt")]
    [InlineData("is followed by the way home")]
    public void The_last_move_ends_nothing_when_it(string outcome)
    {
        StartGame();
        Play(7);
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

        Assert.Empty(Messages);
    }

    [Fact]
    public void A_board_that_was_left_without_moves_comes_back_without_them()
    {
        StartGame();
        Play(7);
        UseUp();
        Run();

        StartGame();
        Select(7);
        Assert.Equal(0, Energy.CurrentEnergy);
        Run(0.1);
        Assert.IsType<OutOfEnergyPopup>(Messages.Single());
    }

    [Fact]
    public void More_moves_raise_the_total_where_they_exceed_it()
    {
        StartGame();
        Play(7);
        Energy.Test_RunOutOfEnergy();
        Energy.AddEnergy(500);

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

    /// <summary>Makes the last move.</summary>
    private static void UseUp()
    {
        Energy.Test_RunOutOfEnergy();
        EventManager.Instance.Notify(new MoveMadeEvent());
    }
}
