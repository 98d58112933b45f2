namespace Lexora.Services;

/// <summary>Initializes the localization and sets the time units of countdowns in the player's language.</summary>
public sealed class LocallyService : SceneSingleton<LocallyService>, IService
{
    public event Action? OnInitialized;

    /// <summary>Never raised, because the game shows the keys of missing texts.</summary>
    public event Action? OnFailedToInitialize
    {
        add { }
        remove { }
    }

    public void Initialize()
    {
        // Raise the event even if the texts are already initialized, because the caller waits for it.
        if (Locally.IsInitialised)
        {
            OnInitialized?.Invoke();
            return;
        }

        Locally.LocallyInitialisedEvent += OnLocallyInitialized;
        Locally.Init(GetPlayableSettings(), ConfigController.Instance.GetConfig<LocalizationCollection>());
        InitializeTimeExtension();
    }

    /// <summary>
    /// Updates the available languages after remote settings have changed which languages have levels.
    /// </summary>
    public static void UpdateAvailableLanguages()
    {
        if (!Locally.IsInitialised)
        {
            return;
        }

        var previousLanguage = Locally.SelectedLanguage;
        Locally.UpdateSettings(GetPlayableSettings());
        if (Locally.SelectedLanguage != previousLanguage)
        {
            SendLanguage();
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
        // Reset the texts of a previous game, because tests run several games in one process.
        if (Instance == this)
        {
            Locally.Cleanup();
        }
    }

    protected override void OnEnabled() =>
        Subscribe(
            InitializeTimeExtension,
            on => Locally.LocallyLanguageChangeEvent += on,
            off => Locally.LocallyLanguageChangeEvent -= off
        );

    protected override void OnStarted() =>
        Run(async token =>
        {
            await Frame.Delay(0.09, token);
            Initialize();
        });

    /// <summary>The languages that have levels. English is always included.</summary>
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
        SendLanguage();
    }

    private static void SendLanguage() => Numbers.SendUserProperty(UserPropertyKeys.Locale, Locally.SelectedLanguage);
}
