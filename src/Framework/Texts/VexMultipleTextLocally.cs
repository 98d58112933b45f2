/*
 * Forwards each call to every component in Texts; each one looks up the key, fills in its
 * placeholders and writes its own label, so this class holds no text of its own.
 */
namespace Vex.Locally;

/// <summary>Sets the same text on several text components.</summary>
public sealed class VexMultipleTextLocally : VexMultiple<LocallyTmpUiText>
{
    public string text
    {
        get => Texts[0].Text;
        // Passes no parameters, so each component keeps its earlier ones and still replaces their
        // placeholders in the new value.
        set => SetTextByValue(value);
    }

    public void SetTextByKey(string key, params (string Placeholder, string Value)[] stringParams) =>
        Array.ForEach(Texts, text => text.SetTextByKey(key, stringParams));

    public void SetTextByKey(
        string key,
        LocallyAddressable addressable,
        params (string Placeholder, string Value)[] stringParams
    ) => Array.ForEach(Texts, text => text.SetTextByKey(key, addressable, stringParams));

    public void SetTextByValue(string value, params (string Placeholder, string Value)[] stringParams) =>
        Array.ForEach(Texts, text => text.SetTextByValue(value, stringParams));

    public void SetTextByParam(string key, string value) =>
        Array.ForEach(Texts, text => text.SetTextByParam(key, value));

    public void CanShowBold(bool canShowBold) => Array.ForEach(Texts, text => text.CanShowBold(canShowBold));
}
