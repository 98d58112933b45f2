/*
 * Plays each given level with random drags, taps, resizes, focus losses, pauses and restarts, and
 * checks that the board recovers. After each stretch of actions the test returns to the board and
 * waits until input is accepted and the rules hold again. Logged errors are checked once, at the
 * end. One Random seeded with the level feeds both Act and the hand, so adding or reordering a
 * draw changes everything that follows.
 */
namespace Lexora.Game.Tests.Scenes;

/// <summary>Drags and taps at random, too early and too late, in a window that changes its size, loses the mouse and is hidden.</summary>
public sealed class ClumsyPlayerTests : IDisposable
{
    private const int Stretches = 8;
    private const int Actions = 25;

    private static readonly Vector2 Pause = new(88, 96);

    private readonly OwnFiles files = new();

    [Theory]
    [InlineData(11, "a picture that merges")]
    [InlineData(13, "paint")]
    [InlineData(20, "planks")]
    [InlineData(25, "glue")]
    [InlineData(32, "glue and planks")]
    public void Nothing_that_a_player_does_confuses_the_board(int level, string with)
    {
        using var game = new PlayedGame();
        game.Open(level);
        var random = new Random(level);
        var hand = new ClumsyHand(game.Screen, random);
        for (var stretch = 0; stretch < Stretches; stretch++)
        {
            for (var action = 0; action < Actions; action++)
            {
                Act(game.Screen, hand, random);
            }

            game.GoToBoard();
            game.WaitFor(() => GameManager.AcceptInput && ClumsyHand.IsBoardAsTheRulesHaveIt, $"{with} to rest");
        }

        Assert.Empty(game.Errors);
    }

    public void Dispose() => files.Dispose();

    private static void Act(HeadlessGame game, ClumsyHand hand, Random random)
    {
        var stage = game.Stage;
        // Of 20 equally likely numbers, 0 to 4 each trigger one disturbance, 5 and 6 tap anywhere,
        // 7 to 11 drag anything, and 12 to 19 drag well, which is 40% of the actions.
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
                game.Tap(Pause);
                break;
            case < 7:
                game.Tap(new Vector2(random.Next(1080), random.Next(1920)));
                break;
            case < 12:
                hand.DragAnything();
                break;
            default:
                hand.DragWell();
                break;
        }

        // The gap may be close to 0, so the next action can arrive while the game still reacts to
        // this one.
        game.Wait(random.NextDouble() * 0.4);
    }
}
