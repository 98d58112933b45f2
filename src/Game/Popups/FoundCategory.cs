namespace Lexora.Popups;

/// <summary>A finished row that no level has: an example gives no answer away.</summary>
public sealed class FoundCategory : Component
{
    private static string[] Example => Locally.GetLocal(LexoraKeys.EXAMPLE_ROW).InCapitals().Split('\n');

    /// <summary>The words of the row, as they stand on tiles.</summary>
    public static IReadOnlyList<string> Words => Example[1..];

    protected override void OnEnabled()
    {
        Object.Find("Row")?.DestroyNow();
        var row = FoundRow.Build(Box.Sized(FoundRow.Width, FoundRow.Height), Example[0], Glazes.Fern, Words);
        row.Name = "Row";
        row.Box.Scale = new(Math.Min(1, Box.Width / FoundRow.Width));
        Object.Add(row);
    }
}
