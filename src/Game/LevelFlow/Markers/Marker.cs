using Lexora.Engine;
using Lexora.Gameplay;

namespace Lexora.Managers;

/// <summary>A pot of paint on colour levels. It knows the words that it has painted.</summary>
public sealed partial class Marker : Component
{
    private readonly List<WordItem> selectedWords = [];

    /// <summary>The colour's number, counted from 1.</summary>
    public int TargetColorIndex { get; init; }

    public bool IsSelected { get; private set; }

    /// <summary>Whether its category is found. It paints no more in this level.</summary>
    public bool IsCompleted { get; private set; }

    public bool IsInteractable { get; set; }

    public IReadOnlyList<WordItem> SelectedWords => selectedWords;

    public int TotalSelectedWords => selectedWords.Count;

    /// <summary>The words of a full row.</summary>
    public static int MaxSelectedWords => LevelManager.Instance.GetCurrentGridDimensions().columns;

    public bool CanPaint => false;

    /// <summary>Paints a word, or takes it back when the marker has it already. Whether the marker has it now.</summary>
    public bool TrySelectWord(WordItem word, bool isHinted) => false;

    /// <summary>Takes a word without counting a move.</summary>
    public void SelectWordSilently(WordItem word)
    {
    }

    public void DeselectWord(WordItem word)
    {
    }

    /// <summary>Asks what becomes of a full row of painted words.</summary>
    public void CheckForCategoryCompletion()
    {
    }

    /// <summary>The category of the first painted word; empty without any.</summary>
    public string GetCategory() => "";
}
