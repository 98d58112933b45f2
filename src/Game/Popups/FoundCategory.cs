namespace Lexora.Popups;

/// <summary>A finished row, with words from the level that the player has come to.</summary>
public sealed class FoundCategory : Component
{
    protected override void OnEnabled()
    {
        Object.Find("Row")?.DestroyNow();
        var words = LevelManager.Instance.GetCurrentLevel(GameType.MainGame)?.GetWords() ?? [];
        if (words.GroupBy(static word => word.GetCategoryText()).MinBy(static category => category.Max(static word => Own(word.GetLocalizedWordText(), word.GetWordText()).Length)) is not { } category)
        {
            return;
        }

        var row = FoundRow.Build(
            Box.Sized(FoundRow.Width, FoundRow.Height),
            Own(category.First().GetLocalizedCategoryText(), category.Key).InCapitals(),
            Glazes.Fern,
            [.. category.Select(static word => WordManager.Instance.GetLines(Own(word.GetLocalizedWordText(), word.GetWordText()), 10))]);
        row.Name = "Row";
        row.Box.Scale = new(Math.Min(1, Box.Width / FoundRow.Width));
        Object.Add(row);

        static string Own(string own, string english) => own.Length > 0 ? own : english;
    }
}
