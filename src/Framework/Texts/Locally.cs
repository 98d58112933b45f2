namespace Vex.Locally;

/// <summary>Provides the game's texts in the player's language.</summary>
public static partial class Locally
{
    public const string DefaultLanguage = "en";

    private static readonly HashSet<string> activeLanguages = [];
    private static ILocalizationProvider? localizationProvider;
    private static LocallySettings? locallySettings;

    public static event Action? LocallyInitialisedEvent;

    public static event Action? LocallyLanguageChangeEvent;

    public static bool IsInitialised { get; private set; }

    public static string SelectedLanguage { get; private set; } = DefaultLanguage;

    /// <summary>Whether the language is written from right to left. Layouts are mirrored then.</summary>
    public static bool IsRightToLeft => SelectedLanguage == "ar";

    public static void Init(LocallySettings? settings, ILocalizationProvider? provider)
    {
        if (settings == null || provider == null)
        {
            Log.Error($"[Locally] : {(settings == null ? "LocallySettings" : "LocalizationProvider")} cannot be null");
            return;
        }

        if (IsInitialised)
        {
            Log.Warning("[Locally] : Already initialized");
            return;
        }

        localizationProvider = provider;
        provider.Init();
        UseSettings(settings);
        if (activeLanguages.Count == 0)
        {
            Log.Error("[Locally] : No valid languages found in settings");
            return;
        }

        SelectedLanguage = GetDeviceLanguageId();
        IsInitialised = true;
        LocallyInitialisedEvent?.Invoke();
    }

    /// <summary>
    /// Calls an action when the texts become available, and after each change of language. If they are available
    /// already, it is also called immediately.
    /// </summary>
    public static void ObserveLanguage(Action show)
    {
        LocallyInitialisedEvent += show;
        LocallyLanguageChangeEvent += show;
        if (IsInitialised)
        {
            show();
        }
    }

    public static void StopObservingLanguage(Action show)
    {
        LocallyInitialisedEvent -= show;
        LocallyLanguageChangeEvent -= show;
    }

    /// <summary>
    /// Resets everything except the event handlers, so that another game can start in the same process.
    /// </summary>
    public static void Cleanup()
    {
        activeLanguages.Clear();
        localizationProvider = null;
        locallySettings = null;
        SelectedLanguage = DefaultLanguage;
        IsInitialised = false;
    }

    /// <summary>Formats an integer with the thousands separator of the player's language.</summary>
    public static string Number(int amount) =>
        amount
            .ToString("N0", CultureInfo.InvariantCulture)
            .Replace(
                ',',
                SelectedLanguage switch
                {
                    "de" => '.',
                    "fr" => '\u00a0',
                    _ => ',',
                }
            );

    public static string GetLocal(string key) => GetLocal(key, SelectedLanguage);

    /// <summary>Returns a text in the given language, for example for a preview.</summary>
    public static string GetLocal(string key, string languageCode)
    {
        if (string.IsNullOrEmpty(key))
        {
            Log.Error("[Locally] : Key cannot be null or empty");
            return "Invalid key!";
        }

        if (localizationProvider == null)
        {
            Log.Error("[Locally] : LocalizationProvider is null, check if Locally was initialised");
            return "Locally not initialised!";
        }

        return localizationProvider.GetValue(languageCode, key)?.Trim() ?? $"{key} not found!";
    }

    /// <summary>Returns a text of a feature that has its own texts.</summary>
    public static string? GetLocal(string key, LocallyAddressable? addressable)
    {
        if (addressable == null)
        {
            return null;
        }

        if (addressable.Translations == null)
        {
            Log.Error("[Locally] : Translations is null, check if Locally was initialised");
            return "Locally not initialised!";
        }

        if (addressable.Translations.TryGetValue(key, out var text))
        {
            return text;
        }

        Log.Error($"[Locally] : Key not present in translations - {key}");
        return $"{key} not found!";
    }

    public static bool IsKeyExist(string key) => localizationProvider?.HasKey(SelectedLanguage, key) == true;

    public static bool IsKeyExist(string key, LocallyAddressable addressable) =>
        addressable.Translations?.ContainsKey(key) == true;
}
