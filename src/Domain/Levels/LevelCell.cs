namespace Lexora.Gameplay.Models;

/// <summary>One word of a level, with its category. Each text comes under a long or a short key; the short one wins.</summary>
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

    public LevelCell(string word, string wLocalized, string category, string cLocalized, bool isPictureCategory)
    {
        SetWordText(word);
        SetLocalizedWordText(wLocalized);
        SetCategoryText(category);
        SetLocalizedCategoryText(cLocalized);
        SetPictureCategory(isPictureCategory);
    }

    public bool IsPictureCategory => iC || isPictureCategory;

    public bool IsExtraCategory => false;

    public string GetWordText() => Either(t, word);

    public string GetLocalizedWordText() => Either(tL, wLocalized);

    public string GetCategoryText() => Either(c, category);

    public string GetLocalizedCategoryText() => Either(cL, cLocalized);

    public void SetWordText(string word) => t = this.word = word;

    public void SetLocalizedWordText(string wLocalized) => tL = this.wLocalized = wLocalized;

    public void SetCategoryText(string category) => c = this.category = category;

    public void SetLocalizedCategoryText(string cLocalized) => cL = this.cLocalized = cLocalized;

    public void SetPictureCategory(bool isPictureCategory) => iC = this.isPictureCategory = isPictureCategory;

    private static string Either(string? shortText, string? longText) =>
        string.IsNullOrEmpty(shortText) ? longText ?? "" : shortText;
}
