namespace Lexora.Services;

/// <summary>Plays music and sound effects by name, unless the player has switched them off.</summary>
public sealed class AudioService : SceneSingleton<AudioService>, IService
{
    private const int maxSFXSources = 5;

    /// <summary>Seconds within which repeated requests for the same effect are ignored.</summary>
    private const double MergeInterval = 0.05;

    private readonly AudioClips musicClips;
    private readonly AudioClips sfxClips;
    private readonly SoundSource musicSource = new() { Loops = true };
    private readonly SoundSource sfxSource = new();
    private readonly SoundSource[] sfxSources = [.. Enumerable.Range(0, maxSFXSources).Select(_ => new SoundSource())];
    private readonly Dictionary<string, double> started = [];
    private int currentSFXSourceIndex;
    private string currentMusic = "";

    public AudioService()
    {
        musicClips = new("music", () => audioConfigs.Musics);
        sfxClips = new("SFX", () => audioConfigs.SFX);
    }

    public event Action? OnInitialized;

    public event Action? OnFailedToInitialize;

    public bool IsMusicPlaying => musicSource.IsPlaying;

    private static bool isMusicEnabled => KitHost.MusicEnabled();

    private static bool isSFXEnabled => KitHost.SoundEnabled();

    private AudioConfigs audioConfigs => ConfigController.ConfigNullChecker(ref field);

    public static void PlaySFX(string sfxName) => Instance?.PlayEffect(sfxName);

    public static string GetMusicNameForDifficulty(LevelDifficultyState difficulty) =>
        difficulty == LevelDifficultyState.Hard ? "background_music_hard_mode" : "background_music";

    /// <summary>Plays a track in a loop. If it is already playing, it continues.</summary>
    public void PlayMusic(string musicName, float fadeInDuration = 0)
    {
        if (!isMusicEnabled)
        {
            Log.Info($"[AudioManager] Music disabled, skipping: {musicName}");
            return;
        }

        if (!LoadMusicOnDemand(musicName))
        {
            Log.Warning($"[AudioManager] Failed to load music: {musicName}");
            return;
        }

        var (track, description) = musicClips.Pick(musicName);
        if (musicSource.IsPlaying && !musicSource.IsFadingOut && musicSource.Clip == track.clip)
        {
            Log.Info($"[AudioManager] Music: already playing: {musicName}");
            return;
        }

        currentMusic = musicName;
        musicSource.Play(track.clip, track.data.Volume, fadeInDuration);
        Log.Info($"[AudioManager] Music: {description}");
    }

    public void StopMusic(float fadeOutDuration = 0)
    {
        if (musicSource.IsPlaying)
        {
            musicSource.Stop(fadeOutDuration);
            Log.Info("[AudioManager] Music stopped");
        }
    }

    /// <summary>Fades out the current track if another one will follow.</summary>
    /// <param name="musicName">The track that will follow.</param>
    public void FadeOutBefore(string musicName, float duration)
    {
        if (musicName != currentMusic)
        {
            StopMusic(duration);
        }
    }

    public void StopAllSFX()
    {
        sfxSource.Stop();
        Array.ForEach(sfxSources, source => source.Stop());
        Log.Info("[AudioManager] All SFX stopped");
    }

    /// <summary>Stops music and effects that the player has switched off.</summary>
    public void ApplySettings()
    {
        if (!isMusicEnabled)
        {
            StopMusic();
        }

        if (!isSFXEnabled)
        {
            StopAllSFX();
        }
    }

    public bool LoadMusicOnDemand(string musicName) => musicClips.LoadOnDemand(musicName);

    public bool LoadSFXOnDemand(string sfxName) => sfxClips.LoadOnDemand(sfxName);

    public void LoadAudioClips()
    {
        LoadMusicClips();
        LoadSFXClips();
    }

    public void LoadMusicClips() => musicClips.LoadAll();

    public void LoadSFXClips() => sfxClips.LoadAll();

    public void DebugListLoadedMusic()
    {
        Log.Info("[AudioManager] Loaded Music:");
        musicClips.DebugList();
    }

    public void DebugListLoadedSFX()
    {
        Log.Info("[AudioManager] Loaded SFX:");
        sfxClips.DebugList();
    }

    public void Initialize()
    {
        OnInitialized?.Invoke();
        Log.Info("[AudioManager] Audio Manager initialized successfully");
    }

    public void InitializeFailed() => OnFailedToInitialize?.Invoke();

    protected override void OnCreated()
    {
        base.OnCreated();
        Object.Add(new SceneObject("MusicSource") { musicSource });
        Object.Add(new SceneObject("SFXSource") { sfxSource });
        for (var i = 0; i < maxSFXSources; i++)
        {
            Object.Add(new SceneObject($"SFXSource_{i}") { sfxSources[i] });
        }
    }

    protected override void OnStarted() => Run(OpenDevice);

    protected override void OnEnabled()
    {
        var stage = Object.Stage!;
        Subscribe(Pause, on => stage.PauseChanged += on, off => stage.PauseChanged -= off);
        Subscribe(PrepareDevice, on => stage.Pointer.InputReceived += on, off => stage.Pointer.InputReceived -= off);
    }

    protected override void OnDisabled()
    {
        // The mixer outlives this component, so resume it now. Otherwise it would stay paused.
        Pause(false);
    }

    /// <summary>Lets the next click be heard at once, even if the player has paused for a while.</summary>
    private static void PrepareDevice()
    {
        if (isSFXEnabled)
        {
            SoundDevice.Prepare();
        }
    }

    private static void Pause(bool paused)
    {
        if (paused)
        {
            Mixer.Main.Pause(nameof(AudioService));
        }
        else
        {
            Mixer.Main.Resume(nameof(AudioService));
        }
    }

    private static async Task OpenDevice(CancellationToken token)
    {
        await Frame.End(token);
        if (SoundDevice.Open())
        {
            await Frame.OnWorker(PreloadFiles, token);
        }
    }

    /// <summary>Reads all sound files once, so that the first use of a sound doesn't wait for the disk.</summary>
    private static void PreloadFiles()
    {
        foreach (var path in Directory.GetFiles(Path.Combine(Files.ContentFolder, "sounds")))
        {
            using var file = File.OpenRead(path);
            file.CopyTo(Stream.Null);
        }
    }

    private void PlayEffect(string sfxName)
    {
        if (!isSFXEnabled)
        {
            Log.Info($"[AudioManager] SFX disabled, skipping: {sfxName}");
            return;
        }

        // Skip the effect while the mixer is paused, for example because the window is minimized. It would be heard too
        // late.
        if (Mixer.Main.IsPaused)
        {
            return;
        }

        if (!LoadSFXOnDemand(sfxName))
        {
            Log.Warning($"[AudioManager] Failed to load SFX: {sfxName}");
            return;
        }

        if (started.TryGetValue(sfxName, out var last) && Clock.Real - last < MergeInterval)
        {
            return;
        }

        started[sfxName] = Clock.Real;
        var (clip, description) = sfxClips.Pick(sfxName, canRepeat: false);
        FindFreeSource().Play(clip.clip, clip.data.Volume);
        Log.Detail($"[AudioManager] Playing SFX: {description}");
    }

    /// <summary>Returns an idle source. If all are busy, returns the next one in turn and cuts off its sound.</summary>
    private SoundSource FindFreeSource()
    {
        if (!sfxSource.IsPlaying)
        {
            return sfxSource;
        }

        var free = Enumerable
            .Range(currentSFXSourceIndex, maxSFXSources)
            .Select(index => index % maxSFXSources)
            .FirstOrDefault(index => !sfxSources[index].IsPlaying, currentSFXSourceIndex);
        currentSFXSourceIndex = (free + 1) % maxSFXSources;
        return sfxSources[free];
    }
}
