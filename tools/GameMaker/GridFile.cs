using System.Text;

namespace Lexora.GameMaker;

/// <summary>
/// The grids of a language's word searches, from a generated file next to the level file. Each grid follows the name of
/// its category.
/// </summary>
internal sealed class GridFile
{
    private readonly Dictionary<string, string[][]> grids = [];
    private readonly string path;

    public GridFile(LevelFile levels)
    {
        path = Path.ChangeExtension(levels.Path, ".grids");
        if (File.Exists(path))
        {
            foreach (var lines in File.ReadAllLines(path).Chunk(LetterGrid.Size + 1))
            {
                grids[lines[0]] = [.. lines.Skip(1).Select(static line => line.Split(' '))];
            }
        }
    }

    /// <summary>Returns the grid of a word search, or null if it is missing or its words have changed.</summary>
    public LetterGrid? Find(WordList list) =>
        grids.GetValueOrDefault(list.Category) is { Length: LetterGrid.Size } rows
        && rows.All(static row => row.Length == LetterGrid.Size)
            ? LetterGrid.Find(list, rows)
            : null;

    /// <summary>Replaces all grids and writes the file.</summary>
    public void Save(IReadOnlyCollection<(string Category, LetterGrid Grid)> newGrids)
    {
        var text = new StringBuilder();
        grids.Clear();
        foreach (var (category, grid) in newGrids)
        {
            grids[category] = grid.Rows;
            text.Append(category).Append('\n');
            foreach (var row in grid.Rows)
            {
                text.AppendJoin(' ', row).Append('\n');
            }
        }

        File.WriteAllText(path, $"{text}");
    }
}
