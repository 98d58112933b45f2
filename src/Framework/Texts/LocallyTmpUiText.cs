using SkiaSharp;

namespace Vex.Locally;

/// <summary>Shows a text of the game, or one that is given, in the label beside it, with values and colours put in.</summary>
public class LocallyTmpUiText : Component
{
    /// <summary>The name of the text that is shown again after every change of language.</summary>
    public string locallyKey { get; set; } = "";

    /// <summary>Lets the highlight colours replace colours that the text names itself.</summary>
    public bool overrideHighlightColor { get; init; }

    /// <summary>The texts of a single feature to take the key from, instead of the game's own.</summary>
    public LocallyAddressable? Addressable { get; set; }

    /// <summary>The colours for "{COLOR}" in the text, in turn.</summary>
    public List<SKColor> HighlightColors { get; init; } = [];

    /// <summary>What stands in the text for another value, and that value.</summary>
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

    /// <summary>Changes a highlight colour, or adds one behind the last.</summary>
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

    /// <summary>Shows a text by its name. Without parameters the former ones stay.</summary>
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

    /// <summary>Shows a given text until the language changes.</summary>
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

    /// <summary>Shows the text in a language that the player only looks at.</summary>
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

    /// <summary>Takes away the bold type of a language that can't show it.</summary>
    public void CanShowBold(bool canShowBold)
    {
        if (!canShowBold)
        {
            tmpText.Style = tmpText.Style with { Weight = SKFontStyleWeight.Normal };
        }
    }

    protected override void OnCreated() => Locally.ObserveLanguage(Refresh);

    protected override void OnDestroyed() => Locally.Unfollow(Refresh);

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
