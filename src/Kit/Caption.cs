namespace Lexora.Kit;

/// <summary>A text of the game by its name, which follows the player's language, or any other words as they stand.</summary>
public sealed class Caption : LocallyTmpUiText
{
    private SKTextAlign? align;

    public bool IsInCapitals { get; init; }

    /// <summary>The name of the text, or the words. Without any, it keeps what it is told to show.</summary>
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
        // What begins at the left begins at the right where lines do.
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
