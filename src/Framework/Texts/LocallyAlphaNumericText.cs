namespace Vex.Locally;

/// <summary>A text of the game with a number in place of "{X}".</summary>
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

    /// <summary>The number is the only parameter.</summary>
    public override void SetTextByValue(string value, params (string Placeholder, string Value)[] stringParams) =>
        base.SetTextByValue(value, ("{X}", X.ToString(CultureInfo.InvariantCulture)));
}
