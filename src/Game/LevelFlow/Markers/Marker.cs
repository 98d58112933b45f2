namespace Lexora.Managers;

/// <summary>A marker in color levels, shown as a paint pot. Keeps the words that it has painted.</summary>
public sealed partial class Marker : Component
{
    private readonly List<WordItem> selectedWords = [];

    /// <summary>Number of the marker's color, starting at 1.</summary>
    public required int TargetColorIndex { get; init; }

    public bool IsSelected { get; private set; }

    /// <summary>
    /// Whether the marker's category was found. A completed marker can't paint any more in this level.
    /// </summary>
    public bool IsCompleted { get; private set; }

    public bool IsInteractable { get; set; } = true;

    public IReadOnlyList<WordItem> SelectedWords => selectedWords;

    public int TotalSelectedWords => selectedWords.Count;

    /// <summary>Number of words in a row.</summary>
    public static int MaxSelectedWords => LevelManager.Instance.GetCurrentGridDimensions().columns;

    public bool CanPaint =>
        !IsCompleted
        && IsInteractable
        && MarkersManager.Interactable
        && GameManager.AcceptInput
        && TotalSelectedWords < MaxSelectedWords;

    /// <summary>Whether at least two words are painted and all belong to the same category.</summary>
    public bool HasAllSameCategoryWords => TotalSelectedWords > 1 && GetWordsExceptCategory(GetCategory()).Count == 0;

    /// <summary>Whether at least two of the painted words belong to the same category.</summary>
    public bool HasTwoSameCategoryWords =>
        selectedWords.CountBy(static word => word.Category).Any(static category => category.Value > 1);

    private static GameType GameType => GameManager.Instance.CurrentGameType;

    /// <summary>Resets the marker for a new level.</summary>
    public void Initialize()
    {
        selectedWords.Clear();
        IsCompleted = false;
        IsInteractable = true;
        Deselect();
        Animator.Trigger(IdleTrigger);
        UpdateAppearance();
    }

    public void Select() => SetSelected(true);

    public void Deselect() => SetSelected(false);

    public void Complete()
    {
        if (!IsCompleted)
        {
            CompleteSilently();
            MarkersManager.Instance.OnMarkerComplete(this).Forget();
        }
    }

    /// <summary>Completes the marker without notifying the manager, for categories that were found before.</summary>
    public void CompleteSilently()
    {
        IsCompleted = true;
        IsInteractable = false;
        Animator.Reset(IdleTrigger);
        Animator.Trigger(CompleteTrigger);
        UpdateAppearance();
    }

    /// <summary>
    /// Paints a word, or removes the paint if this marker has painted it before. Returns whether the word is painted
    /// now.
    /// </summary>
    public bool TrySelectWord(WordItem word, bool isHinted)
    {
        var isAdded = !selectedWords.Remove(word);
        if (isAdded)
        {
            selectedWords.Add(word);
            MarkersManager.Instance.OnWordSelected(this, word, isHinted);
            if (TotalSelectedWords >= MaxSelectedWords)
            {
                IsInteractable = MarkersManager.Interactable = false;
            }
        }
        else
        {
            MarkersManager.Instance.OnWordDeselected(this, word);
        }

        UpdateAppearance();
        if (!isHinted)
        {
            SaveManager.IncrementSwipesMade(GameType);
            EventManager.Instance.Notify(new MoveMadeEvent());
        }

        return isAdded;
    }

    /// <summary>Adds a word without counting a move or saving the state.</summary>
    public void SelectWordSilently(WordItem word)
    {
        if (!selectedWords.Contains(word))
        {
            selectedWords.Add(word);
            UpdateAppearance();
        }
    }

    /// <summary>Removes a word and saves the state.</summary>
    public void DeselectWord(WordItem word)
    {
        if (RemoveSelectedWord(word))
        {
            SaveManager.Instance.SaveMarkerState(this, word, GameType, isSelected: false, isHinted: false);
        }
    }

    public bool RemoveSelectedWord(WordItem word)
    {
        if (!selectedWords.Remove(word))
        {
            return false;
        }

        UpdateAppearance();
        return true;
    }

    /// <summary>Notifies the manager that enough words are painted to fill a row.</summary>
    public void CheckForCategoryCompletion()
    {
        Log.Info(
            $"[Marker] [BoardModel] Paint threshold reached on marker color {TargetColorIndex} "
                + $"(selectedWords={TotalSelectedWords}). Routing to MarkersManager."
        );
        MarkersManager.Instance.OnMarkerPaintThresholdReached(this);
    }

    /// <summary>Returns the category of the first painted word, or an empty string.</summary>
    public string GetCategory() => selectedWords.FirstOrDefault()?.Category ?? "";

    /// <summary>Returns the category with the most painted words. In a tie, the one that was painted first.</summary>
    public string GetDominantCategory() =>
        selectedWords.GroupBy(static word => word.Category).MaxBy(static category => category.Count())?.Key ?? "";

    public List<WordItem> GetWordsExceptCategory(string category) =>
        selectedWords.FindAll(word => word.Category != category);

    private void SetSelected(bool isSelected)
    {
        if (IsSelected != isSelected)
        {
            IsSelected = isSelected;
            Animator.Set(SelectedBool, isSelected);
            Animator.Reset(IdleTrigger);
        }
    }
}
