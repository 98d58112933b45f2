namespace Lexora.Popups;

/// <summary>
/// A completed row with an example that isn't used in any level, so that it doesn't reveal a solution.
/// </summary>
/// <param name="example">Text key of the example: the category's name and its words.</param>
public sealed class ExampleFoundRow(string example = LexoraKeys.EXAMPLE_ROW) : Component
{
    /// <summary>Words of the default example row, as shown on tiles.</summary>
    public static IReadOnlyList<string> Words => Read(LexoraKeys.EXAMPLE_ROW)[1..];

    protected override void OnEnabled()
    {
        Object.Find("Row")?.DestroyNow();
        var texts = Read(example);
        var row = FoundRow.Build(Box.Sized(FoundRow.Width, FoundRow.Height), texts[0], ShadePalette.Fern, texts[1..]);
        row.Name = "Row";
        row.Box.Scale = new(Math.Min(1, Box.Width / FoundRow.Width));
        Object.Add(row);
    }

    private static string[] Read(string example) => Locally.GetLocal(example).InCapitals().Split('\n');
}
