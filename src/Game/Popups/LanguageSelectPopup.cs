/*
 * Builds one option per language that has levels, previews the marked one and applies it only on
 * confirmation. Build creates the popup, Initialize supplies the source screen and the callbacks,
 * and enabling it marks the current language. Choosing a row calls Preview, which changes a few
 * captions but not the game's language. The continue button then reads the marked row, saves its
 * code, switches the language if it differs from the one recorded in Initialize, and finally runs
 * the close callback.
 */
namespace Lexora.Popups;

/// <summary>
/// Lets the player choose the game's language. Until the player confirms the choice, only this popup is shown in the
/// selected language.
/// </summary>
public sealed class LanguageSelectPopup : PopUp
{
    private const int MaxRows = 6;
    private const float RowHeight = 116;
    private const float Spacing = 12;

    private readonly OrreryToggleGroup group = new();
    private readonly List<LanguageOption> languageOptions = [];
    private readonly IReadOnlyList<Caption> previewTexts;
    private readonly SceneObject list;
    private readonly SceneObject title = Card.Title(LocallyKeys.SELECT_LANGUAGE);
    private readonly SceneObject warning = Caption.Build(
        Box.Sized(820, 54),
        LexoraKeys.LANGUAGE_RESTARTS_LEVEL,
        TextStyles.Paragraph with
        {
            MaxLines = 1,
        }
    );
    private readonly SceneObject closeButton;
    private readonly SceneObject continueButton;
    private Action<string, string>? _onLanguageChanged;
    private Action? _onClose;
    private string _previousSelectedLanguage = "";
    private TransitionScreenType _openSource;
    private double _startTime;

    private LanguageSelectPopup()
    {
        // The options are created once here, so a popup that already exists keeps its list even if
        // the configuration changes later. All rows share one toggle group.
        foreach (var language in Languages)
        {
            languageOptions.Add(new(language, Box.Sized(820, RowHeight), group) { OnSelectionRequested = Preview });
        }

        var rows = Math.Min(languageOptions.Count, MaxRows);
        // The last row needs no spacing below it, hence the subtraction: three languages give 3 *
        // 128 - 12 = 372, and six or more give 756, with the rest reached by scrolling.
        list = ScrollList.Build(
            Box.Sized(820, (rows * (RowHeight + Spacing)) - Spacing),
            Spacing,
            [.. languageOptions.Select(static option => option.Row)]
        );
        closeButton = Card.CloseButton(CloseClicked);
        continueButton = Button.Build(Box.Sized(820, 148), LocallyKeys.CONTINUE, PositiveButtonClicked);
        previewTexts = [title.Get<Caption>()!, warning.Get<Caption>()!, continueButton.Find<Caption>()!];
    }

    /// <summary>Whether there are levels in more than one language.</summary>
    public static bool HasMultipleLanguages => Languages.Skip(1).Any();

    /// <summary>
    /// Evaluated anew on each enumeration, in the order of the configuration. That order also
    /// decides which language is the fallback in RefreshMarks.
    /// </summary>
    private static IEnumerable<LanguageData> Languages =>
        from language in ConfigController.Instance.GetConfig<LanguagesReferenceConfig>().languages
        where ConfigController.Instance.GetConfig<LevelCollectionConfig>().HasLevels(language.code)
        select language;

    /// <summary>Whether the player has to choose a language before the game can start.</summary>
    private bool IsFirstChoice => _openSource == TransitionScreenType.Loading;

    public static SceneObject Build()
    {
        var popUp = new LanguageSelectPopup();
        return popUp.BuildTree(
            new SceneObject("Languages") { popUp.group },
            Card.Rows(170, 40, popUp.title, popUp.closeButton, popUp.list, popUp.warning, popUp.continueButton)
        );
    }

    /// <param name="openSource">The screen from which the popup was opened.</param>
    /// <param name="onLanguageChanged">Called with the previous and the new language.</param>
    /// <param name="onClose">Called when the player has confirmed the choice.</param>
    public void Initialize(TransitionScreenType openSource, Action<string, string>? onLanguageChanged, Action? onClose)
    {
        // Must be set before IsFirstChoice is read below, because that property is derived from
        // it.
        _openSource = openSource;
        _onLanguageChanged = onLanguageChanged;
        _onClose = onClose;
        _startTime = Clock.Real;
        // Recorded before anything can change, as PositiveButtonClicked compares against it and
        // Change reports it as the old language.
        _previousSelectedLanguage = Locally.SelectedLanguage;
        closeButton.Active = !IsFirstChoice;
        // From the pause menu the warning is shown regardless of the game modes. From other
        // screens it needs a mode with a level to resume, and on the first choice it stays hidden.
        warning.Active =
            openSource == TransitionScreenType.PauseMenu
            || (!IsFirstChoice && Enum.GetValues<GameType>().Any(static type => GameMode.Of(type).CanResumeLevel));
        SetSystemBackInput(!IsFirstChoice);
        AnalyticsHelpers.SendScreenShownAnalyticsEvent(
            TransitionScreenType.LanguageSelection,
            openSource.ToAnalyticsString()
        );
    }

    public void PositiveButtonClicked()
    {
        Close();
        // Without any options there is no code, so nothing is saved or changed, but the close
        // callback below still runs.
        if (languageOptions.Find(static option => option.IsSelected)?.LanguageCode is { } code)
        {
            Locally.SaveDeviceLanguageCode(code);
            // The code is saved even if it is unchanged, while Change runs only for a different
            // one. If the current language isn't in the list, the first row is marked, so
            // confirming without touching anything switches to that language.
            if (code != _previousSelectedLanguage)
            {
                Change(code);
            }

            Numbers.SendUserProperty(UserPropertyKeys.Locale, code);
        }

        if (IsFirstChoice)
        {
            // The time sent runs from Initialize to this confirmation.
            AnalyticsHelpers.Send<AppLaunchLanguageSelectedAnalyticsEvent, AppLaunchLanguageSelectedEventData>(() =>
                new(ServicesController.IsFirstLaunch, (float)(Clock.Real - _startTime))
            );
        }

        // Comes last, so that the callback finds the new language already in place.
        _onClose?.Invoke();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // The event reports only later changes, so the marks have to be set once here as well.
        RefreshMarks();
        Subscribe(
            RefreshMarks,
            on => Locally.LocallyLanguageChangeEvent += on,
            off => Locally.LocallyLanguageChangeEvent -= off
        );
    }

    private void Change(string code)
    {
        // Switches the language before the callback, so its receiver already works with the new
        // one.
        Locally.ChangeSelectedLanguageId(code);
        Log.Info($"[LanguageSelectPopup] OnLanguageChanged:{code}");
        AnalyticsHelpers.Send<LanguageChangedAnalyticsEvent, LanguageChangedEventData>(() =>
            new(_openSource.ToAnalyticsString(), _previousSelectedLanguage, code)
        );
        _onLanguageChanged?.Invoke(_previousSelectedLanguage, code);
    }

    /// <summary>
    /// Selects the player's language, or the first one if it isn't available, so that there is always a selection.
    /// </summary>
    private void RefreshMarks()
    {
        // Letter case is ignored, so "EN" matches "en". The result is null only if the list is
        // empty.
        var selected = languageOptions.Find(static option =>
            option.LanguageCode.Equals(Locally.SelectedLanguage, StringComparison.OrdinalIgnoreCase)
        ) ?? languageOptions.FirstOrDefault();
        // Compares the objects, not their codes, so exactly one row ends up marked even if two
        // share a code.
        languageOptions.ForEach(option => option.SetSelected(option == selected));
        if (selected != null)
        {
            Preview(selected);
            list.Find<ScrollView>()!.Center(selected.Row);
        }
    }

    private void Preview(LanguageOption option)
    {
        foreach (var text in previewTexts)
        {
            text.PreviewLanguage(option.LanguageCode);
        }
    }
}
