namespace Lexora.Gameplay.Domain;

/// <summary>
/// The glued groups of the level being played: which words move together, where a dragged group may go, and what is left
/// of the groups when a category completes.
/// </summary>
public sealed class GluedGroups
{
    private readonly List<GluedGroupData> _groups = [];
    private readonly List<LevelCell> _words = [];
    private readonly Action<string>? _log;

    /// <summary>No glue at all.</summary>
    public GluedGroups() { }

    /// <summary>The groups that the level gives to one of its arrangements, lying as the player's sequence says.</summary>
    public GluedGroups(
        Level level, int arrangement, IReadOnlyList<int> playerSequence, int columns, int shiftKey,
        Action<string>? log = null)
    {
        (_words, _log) = (level.GetWords(), log);
        var layouts = level.GetGluedGroups();
        if (arrangement < 0 || arrangement >= layouts.Count)
        {
            log?.Invoke($"[GluedTilesManager] No glued layout for sequence index {arrangement}. "
                + $"Glued layouts available: {layouts.Count}.");
            return;
        }

        var cellOf = new Dictionary<int, int>();
        for (var cell = 0; cell < playerSequence.Count; cell++)
        {
            cellOf[playerSequence[cell]] = cell;
        }

        foreach (var group in layouts[arrangement].l ?? [])
        {
            if (group.g is { Count: >= 2 } && columns > 0)
            {
                _groups.Add(Joined([.. group.g.Select(stored => new GluedTileData(stored - shiftKey))], cellOf, columns));
            }
        }

        log?.Invoke($"[GluedTilesManager] Initialized {_groups.Count} glued group(s) for sequence index {arrangement} "
            + $"using glued layout {arrangement}.");
    }

    /// <summary>The live groups, copied.</summary>
    public List<GluedGroupData> Copy() => _groups.ConvertAll(group => group.Clone());

    public bool IsGlued(int sequenceIndex) => Find(sequenceIndex) != null;

    /// <summary>
    /// Pairs each word of the dragged word's group with the word at the same offset. Null when the group may not go there;
    /// the refusal then says why, unless the drag simply leads nowhere.
    /// </summary>
    public List<(int Word, int Other)>? PairsFor(BoardModel board, int draggedWord, int targetWord, out string? refusal)
    {
        refusal = null;
        if (Find(draggedWord) is not { } dragged || draggedWord == targetWord
            || !board.TryGetCellBySequenceIndex(draggedWord, out var from)
            || !board.TryGetCellBySequenceIndex(targetWord, out var to))
        {
            return null;
        }

        var pairs = new List<(int Word, int Other)>();
        foreach (var word in dragged.SequenceIndices)
        {
            if (!board.TryGetCellBySequenceIndex(word, out var cell) || cell.IsRevealed)
            {
                return Refuse($"Group member seqIdx={word} is null or revealed", out refusal);
            }

            var target = cell.GridIndex + to.GridIndex - from.GridIndex;
            if (target < 0 || target >= board.Rows * board.Columns)
            {
                return Refuse($"Target gridIndex={target} is outside the grid", out refusal);
            }

            if (board.TryGetCellAtGridIndex(target) is not { IsRevealed: false } other)
            {
                return Refuse($"Companion at gridIndex={target} is null or revealed", out refusal);
            }

            if (board.IsSequenceIndexBoardedAndLocked(word) || board.IsSequenceIndexBoardedAndLocked(other.SequenceIndex))
            {
                return Refuse($"A plank holds the tile at gridIndex={cell.GridIndex} or {target}", out refusal);
            }

            pairs.Add((word, other.SequenceIndex));
        }

        var covered = pairs.Select(pair => pair.Other).ToHashSet();
        var partlyCovered = _groups.Exists(group => group != dragged
            && group.SequenceIndices.Exists(covered.Contains) && !group.SequenceIndices.TrueForAll(covered.Contains));
        return partlyCovered ? Refuse("Target glued group was only partially covered", out refusal) : pairs;
    }

    /// <summary>Takes the words of a completed category out of their groups; what no longer hangs together comes apart.</summary>
    public void Break(BoardModel board, string category)
    {
        var cellOf = board.Cells.GroupBy(cell => cell.SequenceIndex)
            .ToDictionary(cells => cells.Key, cells => cells.First().GridIndex);
        for (var i = _groups.Count - 1; i >= 0; i--)
        {
            var remaining = _groups[i].tiles.FindAll(tile => !_words.IsDoneWith(tile.sequenceIndex, category));
            if (remaining.Count == _groups[i].tiles.Count)
            {
                continue;
            }

            var parts = Components(remaining, cellOf, board.Columns).Where(part => part.Count > 1)
                .Select(part => Joined(part, cellOf, board.Columns)).ToList();
            if (parts.Count == 0)
            {
                _groups.RemoveAt(i);
            }
            else
            {
                _groups[i] = parts[0];
            }

            _groups.AddRange(parts.Skip(1));
            _log?.Invoke($"[GluedTilesManager] Glued group {(parts.Count == 0 ? "dissolved" : "updated/split")}. "
                + $"Remaining groups: {_groups.Count}.");
        }
    }

    private GluedGroupData? Find(int sequenceIndex) =>
        _groups.FindLast(group => group.tiles.Exists(tile => tile.sequenceIndex == sequenceIndex));

    private static List<(int, int)>? Refuse(string reason, out string refusal)
    {
        refusal = $"[GluedTilesManager] {reason} — group swap rejected.";
        return null;
    }

    private static GluedGroupData Joined(List<GluedTileData> tiles, Dictionary<int, int> cellOf, int columns)
    {
        foreach (var tile in tiles)
        {
            tile.directions = [.. tiles.Select(other => Direction(tile, other, cellOf, columns)).OfType<GluedDirection>()];
        }

        return new(tiles);
    }

    private static GluedDirection? Direction(
        GluedTileData tile, GluedTileData other, Dictionary<int, int> cellOf, int columns)
    {
        if (!cellOf.TryGetValue(tile.sequenceIndex, out var own) || !cellOf.TryGetValue(other.sequenceIndex, out var cell))
        {
            return null;
        }

        if (cell - own == columns)
        {
            return GluedDirection.Up;
        }

        if (own - cell == columns)
        {
            return GluedDirection.Down;
        }

        if (own / columns != cell / columns)
        {
            return null;
        }

        return (cell - own) switch { 1 => GluedDirection.Left, -1 => GluedDirection.Right, _ => null };
    }

    private static List<List<GluedTileData>> Components(
        List<GluedTileData> tiles, Dictionary<int, int> cellOf, int columns)
    {
        var components = new List<List<GluedTileData>>();
        while (tiles.Count > 0)
        {
            List<GluedTileData> component = [tiles[0]];
            tiles.RemoveAt(0);
            for (var i = 0; i < component.Count; i++)
            {
                var neighbours = tiles.FindAll(tile => Direction(component[i], tile, cellOf, columns) != null);
                component.AddRange(neighbours);
                tiles.RemoveAll(neighbours.Contains);
            }

            components.Add(component);
        }

        return components;
    }
}
