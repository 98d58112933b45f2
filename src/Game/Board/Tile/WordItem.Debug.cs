namespace Lexora.Gameplay;

/// <content>Debug output.</content>
public sealed partial class WordItem
{
    /// <summary>Logs differences between the tile and its cell in the board model.</summary>
    [Unused]
    public void LogCurrentCellVsWordData()
    {
        var intro = $"[WordItem] [BoardModel] {Object.Name}";
        if (wordData is not { } data)
        {
            Log.Warning($"{intro}: wordData is null — nothing to compare.");
            return;
        }

        if (Cell is not { } cell)
        {
            Log.Warning(
                $"{intro}: TryGetCurrentCell failed. wordData: seq={data.sequenceIndex}, grid={data.viewGridIndex}, "
                    + $"word='{data.word}', cat='{data.category}', rev={data.isRevealed}. "
                    + $"BoardModel present? {WordManager.Instance.BoardModel != null}"
            );
            return;
        }

        (string Name, object Shown, object Held)[] fields =
        [
            ("grid", data.viewGridIndex, cell.GridIndex),
            ("seq", data.sequenceIndex, cell.SequenceIndex),
            ("word", data.word, cell.WordText),
            ("cat", data.category.ToUpperInvariant(), cell.Category.ToUpperInvariant()),
            ("rev", data.isRevealed, cell.IsRevealed),
            ("pic", data.isPictureCategory, cell.IsPictureCategory),
        ];
        var lines = fields.Select(static field =>
            $"  {field.Name + ":", -6} wordData={field.Shown}, cell={field.Held} {(field.Shown.Equals(field.Held) ? "✓" : "✗")}"
        );
        var isMatch = fields.All(static field => field.Shown.Equals(field.Held));
        Log.Info($"{intro} CurrentCell vs wordData ({(isMatch ? "MATCH" : "MISMATCH")}):\n{string.Join('\n', lines)}");
    }
}
