namespace Lexora.Services;

/// <summary>Starts the game's texts and keeps the countdowns in the player's language.</summary>
public sealed class LocallyService : SceneSingleton<LocallyService>, IService
{
    public event Action? OnInitialized;

    /// <summary>Never comes: without texts the game still shows their names.</summary>
    public event Action? OnFailedToInitialize
    {
        add { }
        remove { }
    }

    public void Initialize()
    {
        // It starts by itself, and whoever starts it again waits for its word.
        if (Locally.IsInitialised)
        {
            OnInitialized?.Invoke();
            return;
        }

        Locally.LocallyInitialisedEvent += OnLocallyInitialized;
        Locally.Init(GetPlayableSettings(), ConfigController.Instance.GetConfig<LocalizationCollection>());
        InitializeTimeExtension();
    }

    /// <summary>Levels have come or gone with the settings from afar: the game speaks the language of its words.</summary>
    public static void UpdateAvailableLanguages()
    {
        if (Locally.IsInitialised)
        {
            Locally.UpdateSettings(GetPlayableSettings());
        }
    }

    public static void InitializeTimeExtension() =>
        TimeExtensions.Initialize(
            Locally.GetLocal(LocallyKeys.SHORT_DAYS),
            Locally.GetLocal(LocallyKeys.SHORT_HOURS),
            Locally.GetLocal(LocallyKeys.SHORT_MINUTES),
            Locally.GetLocal(LocallyKeys.SHORT_SECONDS)
        );

    protected override void OnCreated()
    {
        base.OnCreated();
        // In the tests one game follows another in the same process.
        if (Instance == this)
        {
            Locally.Cleanup();
        }
    }

    protected override void OnEnabled() => Locally.LocallyLanguageChangeEvent += InitializeTimeExtension;

    protected override void OnStarted() =>
        Run(async token =>
        {
            await Frame.Delay(0.09, token);
            Initialize();
        });

    protected override void OnDisabled() => Locally.LocallyLanguageChangeEvent -= InitializeTimeExtension;

    /// <summary>A language without levels is not offered. English is the last resort.</summary>
    private static LocallySettings GetPlayableSettings() =>
        new()
        {
            LocallyLanguageDataList =
            [
                .. (
                    from language in ConfigController.Instance.GetConfig<LanguagesReferenceConfig>().languages
                    where
                        language.code == Locally.DefaultLanguage
                        || ConfigController.Instance.GetConfig<LevelCollectionConfig>().HasLevels(language.code)
                    select new LocallyLanguageData(language.code, language.name)
                ).DefaultIfEmpty(new(Locally.DefaultLanguage, "English")),
            ],
        };

    private void OnLocallyInitialized()
    {
        Locally.LocallyInitialisedEvent -= OnLocallyInitialized;
        OnInitialized?.Invoke();
        Numbers.SendUserProperty(UserPropertyKeys.Locale, Locally.SelectedLanguage);
    }
}
