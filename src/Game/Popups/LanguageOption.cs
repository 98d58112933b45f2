/*
 * Ties one language's data to the row that offers it in the list, and passes a choice of that row
 * on as a request for this option.
 */
namespace Lexora.Localization;

/// <summary>A language that the player can choose.</summary>
public sealed class LanguageOption
{
    private readonly LanguageData _languageData;

    public LanguageOption(LanguageData languageData, Box box, OrreryToggleGroup group)
    {
        _languageData = languageData;
        // The lambda reads OnSelectionRequested only when it runs, so a handler set by the object
        // initializer, after this constructor, is still found.
        Row = ChoiceRow.Build(box, languageData.flag, languageData.name, group, isOn: false, () =>
            OnSelectionRequested?.Invoke(this)
        );
    }

    /// <summary>Called when the player selects the language.</summary>
    public Action<LanguageOption>? OnSelectionRequested { get; init; }

    public SceneObject Row { get; }

    public string LanguageCode => _languageData.code;

    public bool IsSelected => Row.Get<ChoiceRow>()!.State;

    public void SetSelected(bool isSelected) => Row.Get<ChoiceRow>()!.State = isSelected;
}
