namespace Lexora.Services;

/// <summary>Plays the game's music and effects by name, as far as the player has them switched on.</summary>
public sealed class AudioService : SceneSingleton<AudioService>, IService
{
    private const int maxSFXSources = 5;

    /// <summary>Seconds in which several of the same effect are heard as one, only louder.</summary>
    private const double MergeInterval = 0.05;

    private readonly AudioClips musicClips;
    private readonly AudioClips sfxClips;
    private readonly SoundSource musicSource = new() { Loops = true };
    private readonly SoundSource sfxSource = new();
    private readonly SoundSource[] sfxSources = [.. Enumerable.Range(0, maxSFXSources).Select(_ => new SoundSource())];
    private readonly Dictionary<string, double> started = [];
    private int currentSFXSourceIndex;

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

    /// <summary>Plays a track for ever. The one that plays already just goes on.</summary>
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

        var (track, received) = musicClips.Pick(musicName);
        if (musicSource.IsPlaying && !musicSource.IsFadingOut && musicSource.Clip == track.clip)
        {
            Log.Info($"[AudioManager] Music: already playing: {musicName}");
            return;
        }

        musicSource.Play(track.clip, track.data.Volume, fadeInDuration);
        Log.Info($"[AudioManager] Music: {received}");
    }

    public void StopMusic(float fadeOutDuration = 0)
    {
        if (musicSource.IsPlaying)
        {
            musicSource.Stop(fadeOutDuration);
            Log.Info("[AudioManager] Music stopped");
        }
    }

    public void StopAllSFX()
    {
        sfxSource.Stop();
        Array.ForEach(sfxSources, source => source.Stop());
        Log.Info("[AudioManager] All SFX stopped");
    }

    /// <summary>What was switched off falls silent at once.</summary>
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

    protected override void OnEnabled() => Object.Stage!.PauseChanged += Pause;

    protected override void OnDisabled()
    {
        Object.Stage!.PauseChanged -= Pause;
        // Nobody would tell the mixer when the window is shown again.
        Pause(false);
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

    /// <summary>Reads the files once, so that no sound waits for a slow disk when it is first played.</summary>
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

        // What nobody hears now would come much too late.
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
        var (take, received) = sfxClips.Pick(sfxName);
        FindFreeSource().Play(take.clip, take.data.Volume);
        Log.Info($"[AudioManager] Playing SFX: {received}");
    }

    /// <summary>A source that is free, else the one in whose turn it is: its sound is cut off.</summary>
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
