using SkiaSharp;

namespace Vex.Locally;

/// <summary>
/// Shows a localized or given text in the label of the same object. Replaces placeholders for values and colors.
/// </summary>
public class LocallyTmpUiText : Component
{
    /// <summary>Key of the localized text. The label is updated when the language changes.</summary>
    public string locallyKey { get; set; } = "";

    /// <summary>Whether the highlight colors also replace color codes in the text.</summary>
    public bool overrideHighlightColor { get; init; }

    /// <summary>Texts of a single feature. If set, the key is looked up only in these texts.</summary>
    public LocallyAddressable? Addressable { get; set; }

    /// <summary>Colors that replace each "{COLOR}" in the text, in order.</summary>
    public List<SKColor> HighlightColors { get; init; } = [];

    /// <summary>Placeholders in the text and the values that replace them.</summary>
    public (string Placeholder, string Value)[] StringParams { get; private set; } = [];

    public Label tmpText => field ??= Get<Label>()!;

    public string Text => tmpText.Text;

    public virtual void Refresh()
    {
        if (locallyKey.Length > 0)
        {
            SetTextByValue(RefreshColor(Locally.GetLocal(locallyKey, Addressable) ?? Locally.GetLocal(locallyKey)));
        }
    }

    /// <summary>Changes a highlight color, or adds one if the index is past the end.</summary>
    public virtual void SetTextHighlightColor(SKColor color, int index = 0)
    {
        if (index < HighlightColors.Count)
        {
            HighlightColors[index] = color;
        }
        else
        {
            HighlightColors.Add(color);
        }

        Refresh();
    }

    /// <summary>Shows a localized text. If no parameters are given, the previous ones are kept.</summary>
    public virtual void SetTextByKey(string locallyKey, params (string Placeholder, string Value)[] stringParams)
    {
        this.locallyKey = locallyKey;
        SetParameters(stringParams);
        Refresh();
    }

    public virtual void SetTextByKey(
        string locallyKey,
        LocallyAddressable locallyAddressable,
        params (string Placeholder, string Value)[] stringParams
    )
    {
        Addressable = locallyAddressable;
        SetTextByKey(locallyKey, stringParams);
    }

    /// <summary>
    /// Shows a given text. If there is a <see cref="locallyKey"/>, the next refresh replaces the text, for example
    /// after a change of language.
    /// </summary>
    public virtual void SetTextByValue(string value, params (string Placeholder, string Value)[] stringParams)
    {
        SetParameters(stringParams);
        Show(value);
    }

    public void SetTextByParam(string key, string value)
    {
        if (key.Length == 0 || value.Length == 0)
        {
            return;
        }

        StringParams = [(key, value)];
        Refresh();
    }

    /// <summary>Previews the text in another language without switching to it.</summary>
    public void PreviewLanguage(string previewLanguageId)
    {
        if (locallyKey.Length > 0)
        {
            Show(
                RefreshColor(
                    Locally.GetLocal(locallyKey, Addressable) ?? Locally.GetLocal(locallyKey, previewLanguageId)
                )
            );
        }
    }

    /// <summary>Removes bold type if the language can't show it.</summary>
    public void CanShowBold(bool canShowBold)
    {
        if (!canShowBold)
        {
            tmpText.Style = tmpText.Style with { Weight = SKFontStyleWeight.Normal };
        }
    }

    protected override void OnCreated() => Subscribe(Refresh, Locally.ObserveLanguage, Locally.StopObservingLanguage);

    private string RefreshColor(string value) =>
        value switch
        {
            _ when HighlightColors.Count == 0 => value,
            _ when value.Contains("{COLOR}") => value.ReplaceColors("{COLOR}", HighlightColors),
            _ when overrideHighlightColor => value.ReplaceColors(HighlightColors),
            _ => value,
        };

    private void SetParameters((string, string)[] stringParams)
    {
        if (stringParams.Length > 0)
        {
            StringParams = stringParams;
        }
    }

    private void Show(string value) =>
        tmpText.Text = StringParams.Aggregate(value, (text, param) => text.Replace(param.Placeholder, param.Value));
}
