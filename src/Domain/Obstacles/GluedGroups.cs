/*
 * Tracks which words are stuck together and plans how they move. The constructor turns a level's
 * stored groups into tiles with directions, based on the cells of the player's layout. GetSwaps
 * checks a drag against the board and returns swaps for the caller to apply, or a reason for
 * refusing. SplitDisconnected and RemoveCategory both go through Regroup, which replaces groups
 * whose connections have changed. Cells are numbered row by row, so an index divided by the column
 * count gives the row, and the remainder gives the column.
 */
namespace Lexora.Gameplay.Domain;

/// <summary>
/// The glued groups of the current level: which words move together, where a dragged group can be dropped, and how
/// groups change when a category is completed.
/// </summary>
public sealed class GluedGroups
{
    private readonly List<GluedGroupData> _groups = [];
    /// <summary>
    /// Stays empty in an instance made without a level. Only RemoveCategory reads it, and that
    /// returns early when there are no groups.
    /// </summary>
    private readonly List<LevelCell> _words = [];
    private readonly Action<string>? _log;

    /// <summary>Creates an instance without any glued groups.</summary>
    public GluedGroups() { }

    /// <summary>Creates the glued groups that the level defines for one of its starting layouts.</summary>
    public GluedGroups(
        Level level,
        int layoutIndex,
        IReadOnlyList<int> playerSequence,
        int columns,
        int shiftKey,
        Action<string>? log = null
    )
    {
        _words = level.GetWords();
        _log = log;
        var layouts = level.GetGluedGroups();
        // A layout without glue data isn't an error; the instance just stays empty.
        if (layoutIndex < 0 || layoutIndex >= layouts.Count)
        {
            log?.Invoke(
                $"[GluedTilesManager] No glued layout for sequence index {layoutIndex}. "
                    + $"Glued layouts available: {layouts.Count}."
            );
            return;
        }

        var cellOf = CellsOf(playerSequence);
        foreach (var group in layouts[layoutIndex].l ?? [])
        {
            // A single tile has nothing to be glued to. The column count must be positive because
            // Direction divides by it.
            if (group.g is { Count: >= 2 } && columns > 0)
            {
                // Removes the shift key first, since cellOf is keyed by plain word indexes: a
                // stored 9 with key 4 is word 5.
                _groups.Add(
                    CreateGroup([.. group.g.Select(stored => new GluedTileData(stored - shiftKey))], cellOf, columns)
                );
            }
        }

        log?.Invoke(
            $"[GluedTilesManager] Initialized {_groups.Count} glued group(s) for sequence index {layoutIndex} "
                + $"using glued layout {layoutIndex}."
        );
    }

    public bool IsEmpty => _groups.Count == 0;

    /// <summary>Returns a copy of the current groups.</summary>
    public List<GluedGroupData> Copy() => _groups.ConvertAll(group => group.Clone());

    public bool IsGlued(int sequenceIndex) => Find(sequenceIndex) != null;

    /// <summary>
    /// Returns the swaps that move the group of the dragged word to the target without changing its shape. The words at
    /// the target move to the cells that the group leaves, in the same order. Returns null if the group can't be moved
    /// there. <paramref name="error"/> then contains the reason, or null if there was nothing to move.
    /// </summary>
    public List<(int Word, int Other)>? GetSwaps(BoardModel board, int draggedWord, int targetWord, out string? error)
    {
        error = null;
        // These cases return null without an error: the word isn't glued, was dropped on itself,
        // or one of the two words isn't on the board.
        if (
            Find(draggedWord) is not { } dragged
            || draggedWord == targetWord
            || !board.TryGetCellBySequenceIndex(draggedWord, out var from)
            || !board.TryGetCellBySequenceIndex(targetWord, out var to)
        )
        {
            return null;
        }

        // Each tile of the group moves by the same index distance. With 4 columns, a drag from
        // cell 5 to cell 10 gives way = 5 and aside = 2 - 1 = 1.
        var way = to.GridIndex - from.GridIndex;
        var columns = board.Columns;
        var aside = to.GridIndex % columns - from.GridIndex % columns;
        var places = new Dictionary<int, (int From, int To)>();
        var others = new List<BoardCell>();
        foreach (var word in dragged.SequenceIndices)
        {
            // One missing or revealed member stops the whole group, as the others can't move
            // without it.
            if (!board.TryGetCellBySequenceIndex(word, out var cell) || cell.IsRevealed)
            {
                return RejectSwap($"Group member seqIdx={word} is null or revealed", out error);
            }

            var target = cell.GridIndex + way;
            if (target < 0 || target >= board.Rows * columns)
            {
                return RejectSwap($"Target gridIndex={target} is outside the grid", out error);
            }

            // Catches tiles that would wrap into another row. With 4 columns and a move by 1, cell
            // 7 leads to cell 8: 3 + 1 = 4 isn't column 0, so the move is refused.
            if (cell.GridIndex % columns + aside != target % columns)
            {
                return RejectSwap($"Target gridIndex={target} lies beyond the side edge", out error);
            }

            if (board.TryGetCellAtGridIndex(target) is not { IsRevealed: false } other)
            {
                return RejectSwap($"Companion at gridIndex={target} is null or revealed", out error);
            }

            // A plank blocks the move on either side, whether it is on the group's tile or on the
            // word to be displaced.
            if (
                board.IsSequenceIndexBoardedAndLocked(word)
                || board.IsSequenceIndexBoardedAndLocked(other.SequenceIndex)
            )
            {
                return RejectSwap($"A plank holds the tile at gridIndex={cell.GridIndex} or {target}", out error);
            }

            places[word] = (cell.GridIndex, target);
            others.Add(other);
        }

        // When the group moves partly onto itself, some words at the target are its own members.
        // They already have a place and must not be treated as displaced.
        others.RemoveAll(other => places.ContainsKey(other.SequenceIndex));
        // Cells that the group leaves and doesn't enter again, as many as there are displaced
        // words. If a group in cells 0 and 1 moves by 1, only cell 0 becomes free, and the word
        // from cell 2 goes there.
        var free = places
            .Values.Select(place => place.From)
            .Except(places.Values.Select(place => place.To))
            .Order()
            .ToList();
        foreach (var (place, other) in free.Zip(others.OrderBy(other => other.GridIndex)))
        {
            places[other.SequenceIndex] = (other.GridIndex, place);
        }

        // Displaced words can belong to other groups, and those must stay intact too. The dragged
        // group is left out because its tiles share one offset by construction.
        foreach (
            var group in _groups.Where(group => group != dragged && group.SequenceIndices.Exists(places.ContainsKey))
        )
        {
            // Otherwise, some members would move while the rest stayed behind.
            if (!group.SequenceIndices.TrueForAll(places.ContainsKey))
            {
                return RejectSwap("Target glued group was only partially covered", out error);
            }

            // Compares rows and columns separately, because equal index distances can differ in
            // shape: with 4 columns, 0 to 1 is a step sideways, but 3 to 4 changes the row.
            if (group.SequenceIndices.Select(word => GetOffset(places[word], columns)).Distinct().Count() > 1)
            {
                return RejectSwap("Target glued group would lose its shape", out error);
            }
        }

        // Move the tiles of the dragged group before the tiles that they displace. Within the group, start with the
        // tile that is farthest from the target.
        var order = places
            .OrderBy(place => !dragged.TryGetTile(place.Key, out _))
            .ThenBy(place => Math.Sign(way) * place.Value.From);
        // The places now include the displaced words, so each target cell is also a starting cell,
        // as ToSwaps requires.
        return ToSwaps([.. order.Select(place => (place.Key, place.Value.From, place.Value.To))]);
    }

    /// <summary>
    /// Unglues words of a saved board that are no longer adjacent, or that weren't adjacent in the level's starting
    /// layout.
    /// </summary>
    public void SplitDisconnected(IReadOnlyList<int> layout, IReadOnlyList<int> playerSequence, int columns)
    {
        var start = CellsOf(layout);
        var now = CellsOf(playerSequence);
        // A joint must exist both in the starting layout and now, so words that only happen to be
        // adjacent now aren't glued. No word counts as done here; a tile leaves its group only by
        // losing its joints.
        Regroup(
            now,
            columns,
            static _ => false,
            (one, other) => Direction(one, other, start, columns) != null && Direction(one, other, now, columns) != null
        );
    }

    /// <summary>
    /// Removes the words of a completed category from their groups. Groups whose remaining words are no longer
    /// connected are split.
    /// </summary>
    public void RemoveCategory(BoardModel board, string category)
    {
        if (IsEmpty)
        {
            return;
        }

        var cellOf = new Dictionary<int, int>();
        foreach (ref readonly var cell in board.CellSpan)
        {
            // Keeps the first cell if a word index occurs more than once.
            cellOf.TryAdd(cell.SequenceIndex, cell.GridIndex);
        }

        Regroup(
            cellOf,
            board.Columns,
            word => _words.IsCompletedBy(word, category),
            (one, other) => Direction(one, other, cellOf, board.Columns) != null
        );
    }

    /// <summary>
    /// Rebuilds each group from the tiles that aren't done and are still joined. A group can stay,
    /// shrink, split or disappear.
    /// </summary>
    private void Regroup(
        Dictionary<int, int> cellOf,
        int columns,
        Predicate<int> isDone,
        Func<GluedTileData, GluedTileData, bool> areJoined
    )
    {
        // Runs backwards so that removing a group doesn't shift those still to be visited, and
        // groups appended at the end aren't processed again.
        for (var i = _groups.Count - 1; i >= 0; i--)
        {
            var previous = _groups[i].tiles;
            var parts = Components(previous.FindAll(tile => !isDone(tile.sequenceIndex)), areJoined);
            // One part with all the tiles means that nothing was lost, so the group object and its
            // directions are kept.
            if (parts is [var whole] && whole.Count == previous.Count)
            {
                continue;
            }

            parts.RemoveAll(static part => part.Count < 2);
            // Directions are computed again, since the old ones may still point to tiles that have
            // left.
            var groups = parts.ConvertAll(part => CreateGroup(part, cellOf, columns));
            if (groups.Count == 0)
            {
                _groups.RemoveAt(i);
            }
            else
            {
                // The first part takes the old group's place and the rest are appended. If the
                // middle one of five tiles in a row goes, two groups of two remain.
                _groups[i] = groups[0];
            }

            _groups.AddRange(groups.Skip(1));
            _log?.Invoke(
                $"[GluedTilesManager] Glued group {(groups.Count == 0 ? "dissolved" : "updated/split")}. "
                    + $"Remaining groups: {_groups.Count}."
            );
        }
    }

    private static (int Rows, int Columns) GetOffset((int From, int To) place, int columns) =>
        (place.To / columns - place.From / columns, place.To % columns - place.From % columns);

    /// <summary>
    /// Converts moves into swaps. Each word is swapped with the word that is in its new cell at that time.
    /// </summary>
    private static List<(int Word, int Other)> ToSwaps(List<(int Word, int From, int To)> places)
    {
        // The two maps mirror each other and must be updated together after each swap. Starting
        // cells must be unique, or ToDictionary throws.
        var cellOf = places.ToDictionary(place => place.Word, place => place.From);
        var wordAt = places.ToDictionary(place => place.From, place => place.Word);
        var exchanges = new List<(int Word, int Other)>();
        foreach (var (word, _, place) in places)
        {
            var other = wordAt[place];
            var left = cellOf[word];
            // An earlier swap may have brought the word to its cell already. For A 0 to 1, B 1 to
            // 2 and X 2 to 0, A swaps with B, then B with X. X is then in cell 0 and needs no
            // swap.
            if (other != word)
            {
                exchanges.Add((word, other));
                cellOf[word] = place;
                cellOf[other] = left;
                wordAt[place] = word;
                wordAt[left] = other;
            }
        }

        return exchanges;
    }

    private static Dictionary<int, int> CellsOf(IReadOnlyList<int> playerSequence)
    {
        var cellOf = new Dictionary<int, int>();
        for (var cell = 0; cell < playerSequence.Count; cell++)
        {
            // If a word occurs twice, its last cell counts.
            cellOf[playerSequence[cell]] = cell;
        }

        return cellOf;
    }

    /// <summary>
    /// If several groups contain the word, the one added last is used.
    /// </summary>
    private GluedGroupData? Find(int sequenceIndex) =>
        _groups.FindLast(group => group.tiles.Exists(tile => tile.sequenceIndex == sequenceIndex));

    private static List<(int, int)>? RejectSwap(string reason, out string error)
    {
        error = $"[GluedTilesManager] {reason} — group swap rejected.";
        return null;
    }

    private static GluedGroupData CreateGroup(List<GluedTileData> tiles, Dictionary<int, int> cellOf, int columns)
    {
        foreach (var tile in tiles)
        {
            // Direction gives null for the tile itself and for tiles that aren't adjacent, and
            // OfType drops these. This assigns to the tiles passed in, not to copies.
            tile.directions =
            [
                .. tiles.Select(other => Direction(tile, other, cellOf, columns)).OfType<GluedDirection>(),
            ];
        }

        return new(tiles);
    }

    private static GluedDirection? Direction(
        GluedTileData tile,
        GluedTileData other,
        Dictionary<int, int> cellOf,
        int columns
    )
    {
        // A word without a cell has no neighbors, so Regroup separates it from its group.
        if (
            !cellOf.TryGetValue(tile.sequenceIndex, out var own)
            || !cellOf.TryGetValue(other.sequenceIndex, out var cell)
        )
        {
            return null;
        }

        // One row further in the index is up: with 4 columns, cell 9 is above cell 5.
        if (cell - own == columns)
        {
            return GluedDirection.Up;
        }

        if (own - cell == columns)
        {
            return GluedDirection.Down;
        }

        // Cells 3 and 4 differ by 1 but are in different rows of a 4-column grid, so they aren't
        // neighbors.
        if (own / columns != cell / columns)
        {
            return null;
        }

        return (cell - own) switch
        {
            1 => GluedDirection.Left,
            -1 => GluedDirection.Right,
            _ => null,
        };
    }

    /// <summary>
    /// Empties the list that it is given, so callers must pass one that they no longer need;
    /// Regroup passes a fresh result of FindAll.
    /// </summary>
    private static List<List<GluedTileData>> Components(
        List<GluedTileData> tiles,
        Func<GluedTileData, GluedTileData, bool> areJoined
    )
    {
        var components = new List<List<GluedTileData>>();
        while (tiles.Count > 0)
        {
            List<GluedTileData> component = [tiles[0]];
            tiles.RemoveAt(0);
            // The component grows during the loop, so neighbors of neighbors are reached too.
            // Taking found tiles out of the list keeps each tile in a single component.
            for (var i = 0; i < component.Count; i++)
            {
                var neighbors = tiles.FindAll(tile => areJoined(component[i], tile));
                component.AddRange(neighbors);
                tiles.RemoveAll(neighbors.Contains);
            }

            components.Add(component);
        }

        return components;
    }
}
