namespace Lexora.Configs;

/// <summary>Saved state of an unfinished level.</summary>
public sealed class BoardState
{
    /// <summary>Number of the level in its game mode.</summary>
    public int level;

    /// <summary>Number of the level in its pack, which differs from <see cref="level"/> for repeated levels.</summary>
    public int packLevel;
    public string? levelType;

    /// <summary>Index of the starting layout.</summary>
    public int sequence;

    /// <summary>Indices of the words in the level, in the order of the grid cells that contain them.</summary>
    public List<int>? playerSequence;
    public List<CategoryColorState>? categoryColorStates;
    public List<int>? hintedWordsIndices;
    public List<MarkerState>? markerStates;

    /// <summary>
    /// Whether the board started without planks, for example because the player hadn't learned about them yet. They
    /// don't appear later then, because they would cover words in completed rows.
    /// </summary>
    public bool startedWithoutPlanks;

    /// <summary>Hash of the level's words, to detect that the level has changed.</summary>
    public string? levelWordsSHA;

    /// <summary>Remaining moves.</summary>
    public int energy = EnergyManager.Unlimited;
    public AddedMoves addedMoves = new();

    /// <summary>Whether the level is won but the win hasn't been shown yet.</summary>
    public bool isWon;

    public override string ToString() =>
        $"BoardState: Level: {level}, Sequence: {sequence}, CategoryColorStates: "
        + (
            categoryColorStates == null
                ? "null"
                : string.Join(", ", categoryColorStates.Select(state => $"{state.category}: {state.index}"))
        );
}
