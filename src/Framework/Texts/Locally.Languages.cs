/*
 * Keeps the set of languages that can be selected, and changes, saves and restores the selection.
 * UseSettings fills the set, which the other methods consult before they accept a language.
 * Selecting and saving are separate steps: ChangeSelectedLanguageId only changes the state in
 * memory and notifies observers, while the saved code is read back when the initial language is
 * determined.
 */
namespace Vex.Locally;

/// <content>Available languages and the selected one.</content>
public static partial class Locally
{
    private const string DEVICE_SAVED_LANGUAGE = "device_saved_language";

    public static IReadOnlyCollection<string> GetAvailableLanguages() => activeLanguages;

    public static bool IsLanguageAvailable(string languageId) => activeLanguages.Contains(languageId);

    /// <summary>Returns a language's native name.</summary>
    public static string GetLanguageUIText(string languageId)
    {
        if (IsReadyFor(languageId) && !IsLanguageAvailable(languageId))
        {
            Log.Error($"[Locally] : Language id not active - {languageId}");
        }

        // The lookup can't be null here, because UseSettings fills the set and the lookup from the
        // same list.
        return IsLanguageAvailable(languageId) ? locallySettings!.GetLocallyLanguageData(languageId)!.languageUI : "";
    }

    public static bool CanLanguageShowBold() => CanLanguageShowBold(SelectedLanguage);

    public static bool CanLanguageShowBold(string languageId)
    {
        if (locallySettings == null)
        {
            Log.Error("[Locally] : Locally Settings is null!");
        }

        // Without settings the result is false, so text isn't shown in bold.
        return locallySettings?.CanShowBold(languageId) == true;
    }

    /// <summary>
    /// Replaces the available languages, and selects the initial language again (see
    /// <see cref="GetDeviceLanguageId"/>).
    /// </summary>
    public static void UpdateSettings(LocallySettings settings)
    {
        // The settings must be replaced first, because the initial language is checked against the
        // new set. Before Init, the second call only logs an error and the selection stays.
        UseSettings(settings);
        ChangeSelectedLanguageId(GetDeviceLanguageId());
    }

    /// <summary>
    /// Changes the language for the current run. Use <see cref="SaveDeviceLanguageCode"/> to keep it.
    /// </summary>
    public static void ChangeSelectedLanguageId(string languageId)
    {
        // Selecting the current language again raises no event, so observers aren't called
        // needlessly.
        if (!IsReadyFor(languageId) || languageId == SelectedLanguage)
        {
            return;
        }

        if (!IsLanguageAvailable(languageId))
        {
            Log.Warning($"[Locally] : Attempted to change to inactive language - {languageId}");
            return;
        }

        // Must be set before the event, because handlers read the texts of the selected language.
        SelectedLanguage = languageId;
        LocallyLanguageChangeEvent?.Invoke();
    }

    public static void SaveDeviceLanguageCode(string languageCode)
    {
        KeyValueStore.Current.Set(DEVICE_SAVED_LANGUAGE, languageCode);
        KeyValueStore.Current.Flush();
        Log.Info($"[Locally] : Saved device language code: {languageCode}");
    }

    /// <summary>The language that the player has chosen; empty if they haven't chosen any.</summary>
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

    /// <summary>The initial language: the one chosen by the player, else the device's language, else English.</summary>
    public static string GetDeviceLanguageId(bool fromSave = true)
    {
        var saved = GetDeviceSavedLanguageCode();
        // An empty code, meaning no choice, never passes, as UseSettings leaves empty IDs out of
        // the set.
        if (fromSave && IsLanguageAvailable(saved))
        {
            Log.Info($"[Locally] : Device language code from Save: {saved}");
            return saved;
        }

        var device = DetermineLanguageFromLocale(GetPlatformLocale());
        // Blocking applies only to the device's language; a saved choice has already been returned
        // above.
        return locallySettings?.IsLanguageBlocked(device) == true ? DefaultLanguage : device;
    }

    /// <summary>The device's language and country, for example "pt_BR".</summary>
    public static string GetPlatformLocale() => CultureInfo.CurrentUICulture.Name.Replace('-', '_');

    public static string DetermineLanguageFromLocale(string localeVal)
    {
        if (localeVal.Length < 2)
        {
            return DefaultLanguage;
        }

        // The short code wins: "pt_BR" gives "pt" if that is available, else "pt_BR", else
        // English. The length check above keeps the slice in range, for example for the invariant
        // culture's empty name.
        string[] candidates = [localeVal[..2], localeVal];
        return candidates.FirstOrDefault(IsLanguageAvailable, DefaultLanguage);
    }

    private static void UseSettings(LocallySettings settings)
    {
        // Rebuilds the lookup by ID, which GetLanguageUIText relies on for each available
        // language.
        settings.Init();
        locallySettings = settings;
        activeLanguages.Clear();
        activeLanguages.UnionWith(
            settings.LocallyLanguageDataList.Select(language => language.languageId).Where(id => id.Length > 0)
        );
    }

    /// <summary>
    /// Logs the reason when the answer is no, so callers can simply return.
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
