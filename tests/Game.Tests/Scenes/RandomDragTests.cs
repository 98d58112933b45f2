/*
 * Each case plays 8 rounds of 25 random actions on one level, 200 in all. Act picks the actions,
 * and the SimulatedPlayer draws from the same random source, so a seed fixes both. After each
 * round the test goes back to the board and waits until input is accepted and the board is
 * consistent.
 */
namespace Lexora.Game.Tests.Scenes;

/// <summary>
/// Makes random drags and clicks on the board, while the window is resized, loses the focus and is suspended.
/// </summary>
public sealed class RandomDragTests : IDisposable
{
    private const int Rounds = 8;
    private const int ActionsPerRound = 25;

    private static readonly Vector2 PauseButton = new(88, 96);

    private readonly TestFiles files = new();

    [Theory]
    [InlineData(11, "a merging picture")]
    [InlineData(13, "paint")]
    [InlineData(20, "planks")]
    [InlineData(27, "glue")]
    [InlineData(31, "glue and planks")]
    public void Board_stays_consistent_during_random_input(int level, string feature)
    {
        using var game = new TestGame();
        game.Open(level);
        var random = TestRandom.Create(defaultSeed: level);
        var hand = new SimulatedPlayer(game.Screen, random);
        for (var round = 0; round < Rounds; round++)
        {
            for (var action = 0; action < ActionsPerRound; action++)
            {
                Act(game.Screen, hand, random);
            }

            game.GoToBoard();
            // Waits instead of asserting at once, because pieces can still be moving after the
            // last action.
            game.WaitFor(
                () => GameManager.AcceptInput && SimulatedPlayer.IsBoardConsistent,
                $"a consistent board with {feature}"
            );
        }

        Assert.Empty(game.Errors);
    }

    public void Dispose() => files.Dispose();

    private static void Act(HeadlessGame game, SimulatedPlayer hand, Random random)
    {
        var stage = game.Stage;
        // Values 0 to 4 are one disturbance each. The later cases get what is left: 5 and 6 click
        // anywhere, 7 to 11 make a random move, and 12 to 19 a good one. The order of the cases
        // therefore sets their odds.
        switch (random.Next(20))
        {
            case 0:
                stage.Resize(random.Next(300, 1400), random.Next(400, 1400));
                break;
            case 1:
                stage.NotifyFocus(false);
                stage.NotifyFocus(true);
                break;
            case 2:
                stage.NotifyPause(true);
                game.Wait(0.3);
                stage.NotifyPause(false);
                break;
            case 3:
                EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.Restart, GameType.MainGame));
                break;
            case 4:
                game.Tap(PauseButton);
                break;
            case < 7:
                game.Tap(new Vector2(random.Next(1080), random.Next(1920)));
                break;
            case < 12:
                hand.MakeRandomMove();
                break;
            default:
                hand.MakeGoodMove();
                break;
        }

        // At most 0.4 seconds, so the next action often arrives while the last one is still being
        // animated.
        game.Wait(random.NextDouble() * 0.4);
    }
}
