/*
 * Plays real levels and measures the resulting sound, both its timing and its loudness. Recorder
 * is a component in the game's stage: on each late update it mixes as much audio as game time has
 * passed, and it notes from the log when each effect starts. Tests take times from its clock and
 * then analyse the recording. Music is off, so it does not blur the measurements.
 */
using Lexora.SoundMaker;

namespace Lexora.Game.Tests.Audio;

/// <summary>Records what the player hears when a level is won.</summary>
public sealed class WinSoundTests : IDisposable
{
    private readonly TestFiles files = new();
    private readonly TestGame game = new();
    private readonly Recorder recorder = new();

    public WinSoundTests()
    {
        Mixer.Main.Clear();
        Mixer.Main.Resume(nameof(AudioService));
        SaveManager.MusicEnabled = false;
        game.Screen.Stage.Root.Add(new("Recorder") { recorder });
    }

    [Theory]
    [InlineData(LevelType.Normal)]
    [InlineData(LevelType.Emoji)]
    [InlineData(LevelType.Color)]
    public void Chord_of_a_won_level_sounds_when_the_card_appears(LevelType type)
    {
        game.Open(5);
        // Overwrites the type of the loaded level, so the three cases share one level and differ
        // only in this value.
        LevelManager.Instance.CurrentLoadedLevel!.type = type.ToAnalyticsString();
        game.Wait(3);
        var start = recorder.Time;
        var card = PopUpsManager.ShowPopUp(PopUpType.LevelComplete)!.Object.Find("Content")!.Get<Group>()!;
        game.WaitFor(() => card.Alpha > 0.5f, "the card");
        var cardTime = recorder.Time;
        // The recording must go on past the card, because the onset search compares the energy
        // before and after each moment.
        game.Wait(1);
        Assert.Equal(cardTime, recorder.FindLoudestOnset(start), 0.1);
    }

    [Theory]
    [InlineData(8)]
    [InlineData(20)]
    public void Win_is_louder_than_a_completed_row_and_a_row_is_louder_than_counting_coins(int moves)
    {
        ConfigController.Instance.GetConfig<GameplaySettings>().coinEconomy = 1;
        game.Open(12);
        game.Solve();
        EnergyManager.Instance.CurrentEnergy = moves;
        game.WaitForPopup();
        game.Wait(4);
        game.Tap("Collect");
        game.Wait(1);

        var win = recorder.GetLoudness("level_complete_appear", 2.3);

        // Stop before the next tile is picked up, because dropping it is louder.
        var row = recorder.GetLoudness("category_complete", 0.8);
        var counting = recorder.GetLoudness("move_to_coin_1", 3);
        var click = recorder.GetLoudness("button_click", 0.1);
        // The margins are in LUFS: with a row at -20, the win must be above -18, and both the
        // counting and the click below -21.
        Assert.True(
            win > row + 2 && row > counting + 1 && row > click + 1,
            $"Win {win:0.0}, row {row:0.0}, counting {counting:0.0}, click {click:0.0} LUFS"
        );
    }

    public void Dispose()
    {
        recorder.Dispose();
        game.Dispose();
        files.Dispose();
    }

    /// <summary>Records all sounds in game time, and when each effect starts.</summary>
    private sealed class Recorder : Component, ILateUpdated, IDisposable
    {
        private readonly List<float> samples = [];
        private readonly List<(string Name, double Time)> effects = [];

        public Recorder() => Log.LineWritten += Listen;

        /// <summary>Seconds since the start of the recording.</summary>
        public double Time => samples.Count / 2.0 / Mixer.Rate;

        public void Dispose() => Log.LineWritten -= Listen;

        /// <summary>Returns the time after <paramref name="start"/> at which the level rises the most.</summary>
        public double FindLoudestOnset(double start)
        {
            // Compares two adjacent windows of 0.05 s at steps of 0.01 s. Two seconds of recording
            // give about 190 steps, the last at start + 1.9, so its second window still ends
            // inside the recording. The first window reaches back to start - 0.04, and fewer than
            // about 0.11 s after start leave no step to choose from.
            const double Window = 0.05;
            return Enumerable
                .Range(1, (int)((Time - start) / Window * 5) - 10)
                .Select(step => start + step * Window / 5)
                .MaxBy(time => GetEnergy(time, time + Window) - GetEnergy(time - Window, time));
        }

        /// <summary>Returns the loudness in LUFS during the given time after the first start of an effect.</summary>
        public double GetLoudness(string effect, double seconds)
        {
            // First throws if the effect was never played, so a missing sound fails the test. A
            // period that runs past the recording is cut at its end.
            var start = effects.First(played => played.Name == effect).Time;
            var part = Cut(start, Math.Min(start + seconds, Time));
            var sound = new Stereo(part.Length / 2);
            for (var n = 0; n < sound.Length; n++)
            {
                sound.Left[n] = part[2 * n];
                sound.Right[n] = part[2 * n + 1];
            }

            return Mastering.Loudness(sound);
        }

        void ILateUpdated.OnLateUpdate()
        {
            // Rounds to whole frames. At a rate of 48,000, a delta of 0.02 s gives 960 frames, or
            // 1,920 samples.
            var frames = new float[2 * (int)Math.Round(Clock.UnscaledDelta * Mixer.Rate)];
            Mixer.Main.Mix(frames);
            samples.AddRange(frames);
        }

        private double GetEnergy(double start, double end) => Cut(start, end).Sum(static value => value * value);

        /// <summary>
        /// Rounds to whole frames before doubling, so a cut begins with a left sample and the
        /// channels stay paired.
        /// </summary>
        private float[] Cut(double start, double end) =>
            [.. samples[(2 * (int)(start * Mixer.Rate))..(2 * (int)(end * Mixer.Rate))]];

        private void Listen(LogLevel level, string line)
        {
            if (line.StartsWith("[AudioManager] Playing SFX: ", StringComparison.Ordinal))
            {
                // Index 3 is the word after "[AudioManager] Playing SFX:". Time is the end of what
                // has been mixed so far, which is where the new effect will begin.
                effects.Add((line.Split(' ')[3], Time));
            }
        }
    }
}
