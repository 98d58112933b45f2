namespace Lexora.Kit;

/// <summary>
/// Sets the text of a label from a text key, or to a literal text. Updates it when the player changes the language.
/// </summary>
public sealed class Caption : LocallyTmpUiText
{
    private SKTextAlign? align;

    public bool IsInCapitals { get; init; }

    /// <summary>
    /// The text key, or the text itself. If empty, text that is set directly is kept when the language changes.
    /// </summary>
    public string Words
    {
        get => locallyKey;
        set
        {
            locallyKey = value;
            if (IsAttached)
            {
                SetTextByValue(value);
                Refresh();
            }
        }
    }

    public static SceneObject Build(Box box, string words, TextStyle style) =>
        new("Text")
        {
            box,
            new Label(words, style),
            new Caption { Words = words },
        };

    public override void Refresh()
    {
        // Mirror the alignment in right-to-left languages.
        var first = align ??= tmpText.Style.Align;
        tmpText.Style = tmpText.Style with { Align = Locally.IsRightToLeft ? SKTextAlign.Right - (int)first : first };
        if (Locally.IsKeyExist(locallyKey))
        {
            base.Refresh();
        }
        else if (locallyKey.Length > 0)
        {
            SetTextByValue(locallyKey);
        }
    }

    public override void SetTextByValue(string value, params (string Placeholder, string Value)[] stringParams) =>
        base.SetTextByValue(IsInCapitals ? value.InCapitals() : value, stringParams);

    protected override void OnCreated()
    {
        base.OnCreated();
        if (!Locally.IsInitialised)
        {
            Refresh();
        }
    }
}
