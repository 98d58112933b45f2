/*
 * Exercises the audio service, the animation sound player and the haptics manager without a sound
 * device. Tests observe them in three ways: through the log lines that Keep collects, through the
 * state of the sound sources, and through samples that Hear pulls from the shared mixer. Run
 * advances the stage while Hear advances the audio, so a test picks the one whose time matters.
 * The constructor attaches a static log handler, which Dispose must detach.
 */
namespace Lexora.Game.Tests.Audio;

public sealed class AudioServiceTests : StageTest, IDisposable
{
    private readonly TestFiles files = new();
    private readonly List<string> lines = [];

    public AudioServiceTests()
    {
        Log.LineWritten += Keep;

        // All tests share one mixer, which an earlier test may have left paused.
        Mixer.Main.Resume(nameof(AudioService));
        PlayerSave.Instance.Initialize(
            new NullSaveService(),
            new LocalStoreService("save"),
            new CloudSaveConfigs(),
            new LocalSaveConfigs()
        );
    }

    private static AudioService Audio => AudioService.Instance;

    /// <summary>
    /// Clips of the playing sources that do not loop, which leaves out the music. The order is that
    /// of the sources in the object tree, not that in which the effects started.
    /// </summary>
    private static SoundClip?[] PlayingEffects =>
        [
            .. Audio
                .Object.FindAll<SoundSource>()
                .Where(source => !source.Loops && source.IsPlaying)
                .Select(source => source.Clip),
        ];

    [Fact]
    public void All_configured_sound_files_exist()
    {
        var settings = ConfigController.Instance.GetConfig<AudioConfigs>();

        Audio.LoadAudioClips();

        // Each loaded file writes one line, so a missing music or effect file makes the count too
        // low.
        Assert.Equal(
            settings.Musics.Count + settings.SFX.Count,
            lines.Count(line => line.StartsWith("[AudioManager] Loaded "))
        );
    }

    [Fact]
    public void Seventh_concurrent_sound_effect_replaces_the_oldest()
    {
        foreach (
            var name in (string[])
                ["level_start", "hint_appear", "glue_tiles", "unglue_tiles", "merge_into_icon", "extra_coins"]
        )
        {
            AudioService.PlaySFX(name);
        }

        var first = PlayingEffects;
        AudioService.PlaySFX("out_of_energy");
        AudioService.PlaySFX("welcome_appear");

        // Compares by position: the two new effects take over the sources at indices 1 and 2, and
        // the other four keep their clips. The length must stay six, so no extra source may start.
        Assert.Equal([false, true, true, false, false, false], PlayingEffects.Select((clip, i) => clip != first[i]));
        // Four seconds of mixing let the effects play to their end.
        Hear(4);
        Assert.Empty(PlayingEffects);
    }

    [Fact]
    public void Identical_sound_effects_in_one_frame_play_once()
    {
        for (var pair = 0; pair < 4; pair++)
        {
            AudioService.PlaySFX("glue_tiles");
        }

        Assert.Single(PlayingEffects);
        // Moves past the frame of the four identical calls, so the next call starts a second copy
        // while the first still plays.
        Run(0.06f);
        AudioService.PlaySFX("glue_tiles");
        Assert.Equal(2, PlayingEffects.Length);
    }

    [Fact]
    public void Variants_of_a_sound_effect_never_play_twice_in_a_row()
    {
        for (var click = 0; click < 30; click++)
        {
            AudioService.PlaySFX("button_click");
            Run(0.06);
        }

        var played = lines.FindAll(line => line.StartsWith("[AudioManager] Playing SFX: button_click"));
        Assert.Equal(30, played.Count);
        Assert.Equal(3, played.Distinct().Count());
        // Zipping the list with itself shifted by one gives 29 neighbouring pairs, and the two log
        // lines of a pair must name different variants.
        Assert.All(played.Zip(played[1..]), static pair => Assert.NotEqual(pair.First, pair.Second));
    }

    [Fact]
    public void Restarting_music_during_a_fade_out_restores_its_volume()
    {
        Audio.PlayMusic("background_music");
        Hear(1);
        Audio.PlayMusic("background_music", 1);
        Assert.Contains("[AudioManager] Music: already playing: background_music", lines);

        Audio.StopMusic(1);
        // Stops halfway through the fade of one second, so the next call has to cancel a fade that
        // is still running.
        Hear(0.5);
        Audio.PlayMusic("background_music");

        // Only the last 0.1 s of these two seconds is measured. The old fade would have ended by
        // then, so a fade that was not cancelled would give silence here.
        Assert.True(Hear(2) > 0.01);
        Assert.True(Audio.IsMusicPlaying);
        Audio.StopMusic();
        Assert.False(Audio.IsMusicPlaying);
    }

    [Fact]
    public void Music_stops_when_another_track_replaces_it()
    {
        Audio.PlayMusic("background_music");
        var before = Hear(1);
        Audio.PlayMusic("background_music_hard_mode", 5);
        Assert.InRange(Hear(0.2), 0, before / 2);
    }

    [Fact]
    public void Music_and_sound_effects_stop_when_they_are_switched_off()
    {
        Audio.PlayMusic("background_music");
        AudioService.PlaySFX("level_start");

        SaveManager.MusicEnabled = false;
        SaveManager.SoundEnabled = false;
        Audio.PlayMusic("background_music");
        AudioService.PlaySFX("level_start");

        Assert.False(Audio.IsMusicPlaying);
        Assert.Empty(PlayingEffects);
        Assert.Contains("[AudioManager] Music disabled, skipping: background_music", lines);
        Assert.Contains("[AudioManager] SFX disabled, skipping: level_start", lines);
    }

    [Fact]
    public void Animation_sounds_respect_the_sound_setting()
    {
        var clip = new SoundClip(Path.Combine(Files.ContentFolder, "sounds", "level_start.flac"));
        // 70% of the clip's length in seconds. After two such waits the first source has passed
        // 140% and ended, while the second, started between them, is at 70% and still playing.
        var max = 0.7 * clip.Frames / Mixer.Rate;
        var first = new SoundSource { Clip = clip };
        var second = new SoundSource { Clip = clip };
        var player = new AudioAnimatorPlayer { AudioSources = [first, second] };
        Stage.Root.Add(new("Gift") { player, first, second });
        Assert.False(first.IsPlaying);

        player.PlaySound();
        Hear(max);
        player.PlaySounds(1);
        Hear(max);
        Assert.Equal((false, true), (first.IsPlaying, second.IsPlaying));

        SaveManager.SoundEnabled = false;
        player.PlaySound();
        Assert.False(first.IsPlaying);
    }

    [Fact]
    public void Sound_files_outside_of_the_content_folder_are_not_played()
    {
        // Copies a valid clip, so a refusal to play it cannot come from a broken file.
        File.Copy(
            Path.Combine(Files.ContentFolder, "sounds", "level_start.flac"),
            Path.Combine(files.Folder, "spy.flac")
        );
        files.WriteSettings<AudioConfigs>(
            """{ "SFX": [{ "Name": "spy", "Path": "../spy.flac" }, { "Name": "lost", "Path": "lost.wav" }] }"""
        );

        AudioService.PlaySFX("spy");
        AudioService.PlaySFX("lost");
        AudioService.PlaySFX("unheard");

        Assert.Empty(PlayingEffects);
        // The last word of each line is the effect's name. The three cases are a path that leaves
        // the content folder, a file that does not exist and a name that is not configured.
        Assert.Equal(
            ["spy", "lost", "unheard"],
            lines
                .Where(line => line.StartsWith("[AudioManager] Failed to load SFX: "))
                .Select(line => line.Split(' ')[^1])
        );
    }

    [Fact]
    public void Haptics_respect_the_haptics_setting()
    {
        var felt = new List<HapticPreset>();
        HapticsManager.Vibrate = felt.Add;

        HapticsManager.Instance.PlayLightImpact();
        SaveManager.HapticEnabled = false;
        HapticsManager.Instance.PlaySuccess();

        Assert.Equal([HapticPreset.LightImpact], felt);
        Assert.Contains("[HapticsManager] Haptic disabled", lines);
        HapticsManager.Vibrate = null;
    }

    /// <summary>
    /// Hides the base method. Because the class lists IDisposable again, a call through the
    /// interface also arrives here, and the finally block detaches the static log handler even if
    /// the base throws.
    /// </summary>
    public new void Dispose()
    {
        try
        {
            base.Dispose();
        }
        finally
        {
            Log.LineWritten -= Keep;
            files.Dispose();
        }
    }

    private void Keep(LogLevel level, string line) => lines.Add(line);

    /// <summary>Mixes the given number of seconds and returns the peak of the last 0.1 s.</summary>
    private static float Hear(double seconds)
    {
        // Samples are interleaved stereo, so a second takes twice the mixer rate in floats, and
        // Rate / 5 floats cover 0.1 s. The argument must be at least 0.1, or the range below would
        // start before the array.
        var frames = new float[(int)(seconds * Mixer.Rate) * 2];
        Mixer.Main.Mix(frames);
        return frames[^(Mixer.Rate / 5)..].Max();
    }
}
