namespace Lexora.Gameplay.Domain;

/// <summary>
/// The words with planks in the current level. Each plank belongs to a screwdriver on another word, and is removed when
/// that word's category is completed.
/// </summary>
public sealed class Planks
{
    private readonly ScrewdriverLevelData _data = new();
    private readonly List<LevelCell> _words = [];
    private readonly Action<string>? _log;

    /// <summary>Creates an instance without any planks.</summary>
    public Planks() { }

    /// <summary>
    /// Creates the planks that the level defines for one of its starting layouts. There are no planks if the level's
    /// lists of planks and screwdrivers have different lengths.
    /// </summary>
    public Planks(Level level, int layoutIndex, int shiftKey, Action<string>? log = null, Action<string>? warn = null)
    {
        _words = level.GetWords();
        _log = log;
        var layouts = level.GetScrewdriverLayouts();
        if (layoutIndex < 0 || layoutIndex >= layouts.Count)
        {
            log?.Invoke(
                $"[ScrewdriverManager] No screwdriver layout for sequence index {layoutIndex}. "
                    + $"Layouts available: {layouts.Count}."
            );
            return;
        }

        var layout = layouts[layoutIndex];
        if (layout.p == null || layout.s == null || layout.p.Count != layout.s.Count)
        {
            warn?.Invoke(
                $"[ScrewdriverManager] Invalid screwdriver layout at index {layoutIndex}. "
                    + "Plank/screwdriver count mismatch."
            );
            return;
        }

        _data.screwdrivers.AddRange(
            layout
                .p.Zip(layout.s)
                .Select(
                    (pair, index) =>
                        new ScrewdriverData
                        {
                            sequenceIndex = pair.Second - shiftKey,
                            targetBoardedWordIndex = pair.First - shiftKey,
                            screwdriverIndex = index,
                        }
                )
        );
        _data.boardedWords.AddRange(
            _data
                .screwdrivers.GroupBy(
                    screwdriver => screwdriver.targetBoardedWordIndex,
                    screwdriver => screwdriver.screwdriverIndex
                )
                .Select(planks => new BoardedWordData(planks.Key, planks))
        );
        log?.Invoke(
            $"[ScrewdriverManager] Initialized {_data.boardedWords.Count} boarded word(s) and "
                + $"{_data.screwdrivers.Count} screwdriver(s) for level."
        );
    }

    /// <summary>The words whose screwdrivers were collected.</summary>
    public HashSet<int> CollectedCarriers =>
        [
            .. _data
                .screwdrivers.Where(screwdriver => screwdriver.isCollected)
                .Select(screwdriver => screwdriver.sequenceIndex),
        ];

    /// <summary>Whether any word still has a plank.</summary>
    public bool HasLockedWords => _data.boardedWords.Exists(word => word.IsLocked);

    /// <summary>Returns a copy of the current state.</summary>
    public ScrewdriverLevelData Copy() => _data.Clone();

    public int RemainingPlanks(int sequenceIndex) => _data.GetBoardedWord(sequenceIndex)?.remainingPlanks ?? 0;

    public bool HasScrewdriver(int sequenceIndex) => _data.GetScrewdriver(sequenceIndex) is { isCollected: false };

    /// <summary>Collects the screwdrivers on the words of a completed category.</summary>
    public void Collect(string category)
    {
        foreach (var screwdriver in _data.screwdrivers)
        {
            if (_words.IsCompletedBy(screwdriver.sequenceIndex, category))
            {
                Collect(screwdriver);
            }
        }
    }

    /// <summary>Restores the state of a saved board by collecting the screwdrivers on the given words.</summary>
    public void Restore(IReadOnlySet<int> carriers)
    {
        foreach (var carrier in carriers)
        {
            if (_data.GetScrewdriver(carrier) is { } screwdriver)
            {
                Collect(screwdriver);
            }
        }

        _log?.Invoke($"[ScrewdriverManager] Restored {carriers.Count} collected screwdriver(s) from save data.");
    }

    private void Collect(ScrewdriverData screwdriver)
    {
        if (screwdriver.isCollected)
        {
            return;
        }

        screwdriver.isCollected = true;
        var word = _data.GetBoardedWord(screwdriver.targetBoardedWordIndex);
        if (word?.screwdriverSequenceIndices.Remove(screwdriver.screwdriverIndex) != true)
        {
            return;
        }

        _log?.Invoke(
            $"[ScrewdriverManager] Screwdriver collected from word {screwdriver.sequenceIndex}. "
                + $"Plank removed from word {word.sequenceIndex}. Remaining planks: {word.remainingPlanks}"
        );
        if (!word.IsLocked)
        {
            _log?.Invoke(
                $"[ScrewdriverManager] All planks removed from word {word.sequenceIndex}. Word is now unlocked!"
            );
        }
    }
}
