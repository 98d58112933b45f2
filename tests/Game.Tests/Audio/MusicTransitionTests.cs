/*
 * Checks the one looping music source while the game changes screens. The constructor opens a hard
 * level and lets its music play, then Leave starts a transition and stops partway, where a test
 * inspects or interrupts the fade. Game time and audio time advance separately: game.Wait moves
 * the game and Hear mixes samples, so a fade needs both.
 */
namespace Lexora.Game.Tests.Audio;

/// <summary>Goes from a hard level to the lobby, which has another track, and back.</summary>
public sealed class MusicTransitionTests : IDisposable
{
    private const int HardLevel = 21;

    private readonly TestFiles files = new();
    private readonly TestGame game = new();
    private readonly SoundSource music;

    public MusicTransitionTests()
    {
        // The mixer is shared, so sounds and pauses left by an earlier test must be removed first.
        Mixer.Main.Clear();
        Mixer.Main.Resume(nameof(AudioService));
        // With effects off, whatever Hear measures is music.
        SaveManager.SoundEnabled = false;
        // Single throws unless exactly one source loops. Tests keep this reference, because a
        // track change replaces the source's clip and not the source.
        music = AudioService.Instance.Object.FindAll<SoundSource>().Single(source => source.Loops);
        game.Open(HardLevel);
        Assert.Equal(LevelDifficultyState.Hard, LevelManager.Instance.GetCurrentLevelDifficulty());
        Hear(2);
    }

    [Fact]
    public void Music_fades_out_while_the_screen_is_covered_before_and_after_a_hard_level()
    {
        var hard = music.Clip;
        Leave(ScreenType.MainMenu);
        Assert.True(music.IsFadingOut);
        game.WaitFor(() => music.Clip != hard, "the music of the lobby");
        Assert.InRange(Hear(0.3), 0.001, 1);

        game.Wait(3);
        Leave(ScreenType.Gameplay);
        Assert.True(music.IsFadingOut);
        game.WaitFor(() => music.Clip == hard, "the music of the level");
    }

    [Fact]
    public void Music_continues_if_the_next_screen_has_the_same_track()
    {
        // Level 22 has the same track as the lobby, so the transition may neither start a fade nor
        // change the clip.
        game.Open(HardLevel + 1);
        Hear(2);
        var track = music.Clip;
        Leave(ScreenType.MainMenu);
        Assert.False(music.IsFadingOut);
        game.Wait(3);
        Assert.Equal(track, music.Clip);
    }

    [Theory]
    [InlineData("returns to the level")]
    [InlineData("turns the music off and on")]
    [InlineData("minimizes the game")]
    [InlineData("restarts the level")]
    public void Exactly_one_track_plays_after_the_player_interrupts_a_fade(string action)
    {
        Leave(ScreenType.MainMenu);
        switch (action)
        {
            case "returns to the level":
                EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.Gameplay, playAnimation: true));
                break;
            case "turns the music off and on":
                SaveManager.MusicEnabled = false;
                game.Wait(0.05);
                SaveManager.MusicEnabled = true;
                break;
            case "minimizes the game":
                game.Screen.Stage.Pause(action);
                // Mixes a second of audio while the stage is paused, so the interruption lasts in
                // audio time as well as in game time.
                Hear(1);
                game.Wait(1);
                game.Screen.Stage.Resume(action);
                break;
            default:
                EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.Restart, GameType.MainGame));
                break;
        }

        game.Wait(3);
        Hear(2);

        Assert.False(music.IsFadingOut);
        Assert.InRange(Hear(1), 0.001, 1);
        // Stops the one known track. If a second one had been left playing, the mixer would not be
        // silent after this.
        AudioService.Instance.StopMusic();
        Hear(0.1);
        Assert.True(Mixer.Main.IsSilent);
    }

    public void Dispose()
    {
        game.Dispose();
        files.Dispose();
    }

    /// <summary>Goes to another screen, and stops while the current one is half covered.</summary>
    private void Leave(ScreenType next)
    {
        EventManager.Instance.Notify(new ScreenTransitionEvent(next, playAnimation: true));
        game.Wait(0.15);
        Hear(0.15);
    }

    /// <summary>Mixes the given number of seconds and returns their peak.</summary>
    private static float Hear(double seconds)
    {
        var frames = new float[(int)(seconds * Mixer.Rate) * 2];
        Mixer.Main.Mix(frames);
        return frames.Max();
    }
}
