/*
 * Stores each text of a word under two JSON keys and hides this from callers. The getters choose
 * between the two fields through FirstNonEmpty, and the setters write both. Code that assigns a
 * long field directly doesn't change what the getter returns while the short field has text.
 */
namespace Lexora.Gameplay.Models;

/// <summary>
/// A word of a level with its category. Each text has a long and a short JSON key. If both exist, the short one is
/// used.
/// </summary>
public class LevelCell
{
    public string word = "",
        t = "";
    public string wLocalized = "",
        tL = "";
    public string category = "",
        c = "";
    public string cLocalized = "",
        cL = "";
    public bool isPictureCategory,
        iC;

    public LevelCell() { }

    public LevelCell(
        string word,
        string localizedWord,
        string category,
        string localizedCategory,
        bool isPictureCategory
    )
    {
        SetWordText(word);
        SetLocalizedWordText(localizedWord);
        SetCategoryText(category);
        SetLocalizedCategoryText(localizedCategory);
        SetPictureCategory(isPictureCategory);
    }

    /// <summary>
    /// Either key can turn this on, so a false short key doesn't override a true long one.
    /// </summary>
    public bool IsPictureCategory => iC || isPictureCategory;

    public bool IsExtraCategory => false;

    public string GetWordText() => FirstNonEmpty(t, word);

    public string GetLocalizedWordText() => FirstNonEmpty(tL, wLocalized);

    public string GetCategoryText() => FirstNonEmpty(c, category);

    public string GetLocalizedCategoryText() => FirstNonEmpty(cL, cLocalized);

    /// <summary>
    /// Writes both fields, because an old value left in t would win over the new word.
    /// </summary>
    public void SetWordText(string word) => t = this.word = word;

    public void SetLocalizedWordText(string localizedWord) => tL = this.wLocalized = localizedWord;

    public void SetCategoryText(string category) => c = this.category = category;

    public void SetLocalizedCategoryText(string localizedCategory) => cL = this.cLocalized = localizedCategory;

    public void SetPictureCategory(bool isPictureCategory) => iC = this.isPictureCategory = isPictureCategory;

    /// <summary>
    /// An empty short text counts as missing: "" and "CAT" give "CAT". If both are null, the result
    /// is "", so callers never get null.
    /// </summary>
    private static string FirstNonEmpty(string? shortText, string? longText) =>
        string.IsNullOrEmpty(shortText) ? longText ?? "" : shortText;
}
