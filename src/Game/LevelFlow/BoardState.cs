namespace Lexora.Configs;

/// <summary>A level in play as it was left.</summary>
public sealed class BoardState
{
    /// <summary>The number of the level in its kind of play.</summary>
    public int level;
    public string? levelType;

    /// <summary>The arrangement that the level was started with.</summary>
    public int sequence;

    /// <summary>The word that lies in each place of the grid, as its index in the level.</summary>
    public List<int>? playerSequence;
    public List<CategoryColorState>? categoryColorStates;
    public List<int>? hintedWordsIndices;
    public List<MarkerState>? markerStates;

    /// <summary>The stamp of the words, by which a changed level is noticed.</summary>
    public string? levelWordsSHA;

    /// <summary>The moves left.</summary>
    public int energy = EnergyManager.Unlimited;
    public AddedMoves addedMoves = new();

    /// <summary>Nothing is left but to show the win.</summary>
    public bool isWon;

    public override string ToString() =>
        $"BoardState: Level: {level}, Sequence: {sequence}, CategoryColorStates: "
        + (
            categoryColorStates == null
                ? "null"
                : string.Join(", ", categoryColorStates.Select(state => $"{state.category}: {state.index}"))
        );
}
