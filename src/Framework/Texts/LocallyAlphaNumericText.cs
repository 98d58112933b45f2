namespace Vex.Locally;

/// <summary>Shows a localized text in which a number replaces "{X}".</summary>
public class LocallyAlphaNumericText : LocallyTmpUiText
{
    public int X { get; set; }

    public virtual void SetTextByKeyInt(string locallyKey, int x)
    {
        this.locallyKey = locallyKey;
        SetTextByInt(x);
    }

    public virtual void SetTextByInt(int x)
    {
        X = x;
        Refresh();
    }

    /// <summary>Shows a given text, in which the number replaces "{X}". All other parameters are ignored.</summary>
    public override void SetTextByValue(string value, params (string Placeholder, string Value)[] stringParams) =>
        base.SetTextByValue(value, ("{X}", X.ToString(CultureInfo.InvariantCulture)));
}
