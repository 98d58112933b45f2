/*
 * Keeps the selected language and looks up texts for it in a localization provider. Init has to
 * come first: it stores the settings and the provider, collects the active languages, picks the
 * starting language and then raises LocallyInitialisedEvent. From then on ChangeSelectedLanguageId
 * switches the language and raises LocallyLanguageChangeEvent, and code that shows texts hears of
 * both events through Follow. The player's choice is stored separately in the key-value store and
 * read again by the next Init. All state is static, so it is shared by the whole process until
 * Cleanup resets it.
 */
using System.Globalization;
using Lexora.Engine;
using Vex.Locally.Settings;

namespace Vex.Locally;

/// <summary>Every text that the player reads, in the player's language.</summary>
public static class Locally
{
    public const string DefaultLanguage = "en";

    /// <summary>
    /// The key in the player's stored data; with another name, choices saved earlier would no
    /// longer be found.
    /// </summary>
    private const string DEVICE_SAVED_LANGUAGE = "device_saved_language";

    /// <summary>
    /// Has entries only while locallySettings is set, because Init fills it after storing the
    /// settings and Cleanup empties both. GetLanguageUIText depends on this.
    /// </summary>
    private static readonly HashSet<string> activeLanguages = [];
    private static ILocalizationProvider? localizationProvider;
    private static LocallySettings? locallySettings;

    public static event Action? LocallyInitialisedEvent;

    public static event Action? LocallyLanguageChangeEvent;

    public static bool IsInitialised { get; private set; }

    public static string SelectedLanguage { get; private set; } = DefaultLanguage;

    /// <summary>Whether a line begins at its right end, and what belongs before a text stands there.</summary>
    public static bool IsRightToLeft => SelectedLanguage == "ar";

    /// <summary>
    /// Without settings or a provider nothing changes, and a second call after a successful one is
    /// ignored with a warning.
    /// </summary>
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

        (locallySettings, localizationProvider) = (settings, provider);
        settings.Init();
        provider.Init();
        activeLanguages.Clear();
        activeLanguages.UnionWith(settings.LocallyLanguageDataList.Select(language => language.languageId).Where(id => id.Length > 0));
        // Returns with IsInitialised still false and no event raised, so Init can be called again
        // with other settings.
        if (activeLanguages.Count == 0)
        {
            Log.Error("[Locally] : No valid languages found in settings");
            return;
        }

        // Needs the filled activeLanguages, since both the saved and the device language are
        // checked against them.
        SelectedLanguage = GetDeviceLanguageId();
        // Set before the event, so that handlers can already change the language or ask for its
        // name.
        IsInitialised = true;
        LocallyInitialisedEvent?.Invoke();
    }

    /// <summary>Shows a text as soon as there are any, and again in every new language.</summary>
    public static void Follow(Action show)
    {
        LocallyInitialisedEvent += show;
        LocallyLanguageChangeEvent += show;
        // A caller that comes after Init has missed the first event, so its text is shown right
        // away.
        if (IsInitialised)
        {
            show();
        }
    }

    /// <summary>
    /// Needs a delegate equal to the one given to Follow, meaning the same method on the same
    /// target; a newly written lambda would not match and the old one would stay subscribed.
    /// </summary>
    public static void Unfollow(Action show)
    {
        LocallyInitialisedEvent -= show;
        LocallyLanguageChangeEvent -= show;
    }

    /// <summary>Forgets everything, so that another game can start in the same process.</summary>
    public static void Cleanup()
    {
        // Handlers of the two events stay attached, so they are called again after the next Init.
        activeLanguages.Clear();
        (localizationProvider, locallySettings) = (null, null);
        SelectedLanguage = DefaultLanguage;
        IsInitialised = false;
    }

    public static string GetLocal(string key) => GetLocal(key, SelectedLanguage);

    /// <summary>A text in any language, also for a look at it before it is chosen.</summary>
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

        // There is no fallback to English here: a key missing in the given language yields the key
        // itself, for example "HINT not found!", and nothing is logged.
        return localizationProvider.GetValue(languageCode, key)?.Trim() ?? $"{key} not found!";
    }

    /// <summary>A text of a single feature.</summary>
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

    /// <summary>
    /// Looks in the selected language and is false before Init, when there is no provider.
    /// </summary>
    public static bool IsKeyExist(string key) => localizationProvider?.HasKey(SelectedLanguage, key) == true;

    public static bool IsKeyExist(string key, LocallyAddressable addressable) => addressable.Translations?.ContainsKey(key) == true;

    /// <summary>
    /// Returns the set itself and not a copy, so a caller that keeps it sees later changes by Init
    /// and Cleanup.
    /// </summary>
    public static IReadOnlyCollection<string> GetAvailableLanguages() => activeLanguages;

    public static bool IsLanguageAvailable(string languageId) => activeLanguages.Contains(languageId);

    /// <summary>A language's own name for itself.</summary>
    public static string GetLanguageUIText(string languageId)
    {
        // IsReadyFor logs an empty id or a missing Init itself, so this error is left for ids that
        // are merely inactive. In all these cases the result is an empty text.
        if (IsReadyFor(languageId) && !IsLanguageAvailable(languageId))
        {
            Log.Error($"[Locally] : Language id not active - {languageId}");
        }

        return IsLanguageAvailable(languageId) ? locallySettings!.GetLocallyLanguageData(languageId)!.languageUI : "";
    }

    public static bool CanLanguageShowBold() => CanLanguageShowBold(SelectedLanguage);

    /// <summary>
    /// Without settings this logs an error and answers false.
    /// </summary>
    public static bool CanLanguageShowBold(string languageId)
    {
        if (locallySettings == null)
        {
            Log.Error("[Locally] : Locally Settings is null!");
        }

        return locallySettings?.CanShowBold(languageId) == true;
    }

    /// <summary>Changes the language for this run. <see cref="SaveDeviceLanguageCode"/> keeps it for the next.</summary>
    public static void ChangeSelectedLanguageId(string languageId)
    {
        // Choosing the current language again raises no event, which spares all followers a
        // needless redraw.
        if (!IsReadyFor(languageId) || languageId == SelectedLanguage)
        {
            return;
        }

        if (!IsLanguageAvailable(languageId))
        {
            Log.Warning($"[Locally] : Attempted to change to inactive language - {languageId}");
            return;
        }

        // Assigned before the event, because handlers read SelectedLanguage to fetch their new
        // texts.
        SelectedLanguage = languageId;
        LocallyLanguageChangeEvent?.Invoke();
    }

    /// <summary>
    /// Stores the code without checking it; GetDeviceLanguageId checks on reading whether the
    /// language is still active.
    /// </summary>
    public static void SaveDeviceLanguageCode(string languageCode)
    {
        KeyValueStore.Current.Set(DEVICE_SAVED_LANGUAGE, languageCode);
        KeyValueStore.Current.Flush();
        Log.Info($"[Locally] : Saved device language code: {languageCode}");
    }

    /// <summary>The language that the player once chose, or an empty text.</summary>
    public static string GetDeviceSavedLanguageCode()
    {
        var code = KeyValueStore.Current.GetText(DEVICE_SAVED_LANGUAGE);
        Log.Info($"[Locally] : Getting device saved language code: {code}");
        return code;
    }

    public static void ClearSavedLanguageCode()
    {
        KeyValueStore.Current.Delete(DEVICE_SAVED_LANGUAGE);
        KeyValueStore.Current.Flush();
        Log.Info("[Locally] : Cleared saved language code");
    }

    /// <summary>The language to start in: the chosen one while the game still speaks it, else the device's, else English.</summary>
    public static string GetDeviceLanguageId(bool fromSave = true)
    {
        var saved = GetDeviceSavedLanguageCode();
        // With fromSave false the saved choice is passed over and the device decides. The block
        // list below applies to the device's language, not to a saved one.
        if (fromSave && IsLanguageAvailable(saved))
        {
            Log.Info($"[Locally] : Device language code from Save: {saved}");
            return saved;
        }

        var device = DetermineLanguageFromLocale(GetPlatformLocale());
        return locallySettings?.IsLanguageBlocked(device) == true ? DefaultLanguage : device;
    }

    /// <summary>The device's language and country, as in "pt_BR".</summary>
    public static string GetPlatformLocale() => CultureInfo.CurrentUICulture.Name.Replace('-', '_');

    public static string DetermineLanguageFromLocale(string localeVal)
    {
        if (localeVal.Length < 2)
        {
            return DefaultLanguage;
        }

        // The two-letter language is tried before the full locale. For "pt_BR", an active "pt"
        // wins over "pt_BR", "pt_BR" is taken if it alone is active, and with neither the result
        // is "en".
        string[] fitting = [localeVal[..2], localeVal];
        return fitting.FirstOrDefault(IsLanguageAvailable, DefaultLanguage);
    }

    /// <summary>
    /// Logs the reason whenever it answers false, so callers can return without a message of their
    /// own.
    /// </summary>
    private static bool IsReadyFor(string languageId)
    {
        if (languageId.Length == 0)
        {
            Log.Error("[Locally] : Language ID cannot be null or empty");
        }
        else if (!IsInitialised)
        {
            Log.Error("[Locally] : Locally not initialized");
        }

        return languageId.Length > 0 && IsInitialised;
    }
}
