/*
 * Passes each value on to all entries of Texts but reads it back from the first one only, so
 * reading the text needs at least one entry.
 */
namespace Vex.Locally;

/// <summary>Sets the same number on several text components.</summary>
public sealed class VexMultipleAlphaNumericTextLocally : VexMultiple<LocallyAlphaNumericText>
{
    public string text
    {
        get => Texts[0].Text;
        set => Array.ForEach(Texts, text => text.SetTextByValue(value));
    }

    public void SetTextByKey(string key, int number) => Array.ForEach(Texts, text => text.SetTextByKeyInt(key, number));

    public void SetTextByInt(int number) => Array.ForEach(Texts, text => text.SetTextByInt(number));
}
