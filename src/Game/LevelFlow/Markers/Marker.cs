namespace Lexora.Managers;

/// <summary>A pot of paint on colour levels. It knows the words that it has painted.</summary>
public sealed partial class Marker : Component
{
    private readonly List<WordItem> selectedWords = [];

    /// <summary>The colour's number, counted from 1.</summary>
    public required int TargetColorIndex { get; init; }

    public bool IsSelected { get; private set; }

    /// <summary>Whether its category is found. It paints no more in this level.</summary>
    public bool IsCompleted { get; private set; }

    public bool IsInteractable { get; set; } = true;

    public IReadOnlyList<WordItem> SelectedWords => selectedWords;

    public int TotalSelectedWords => selectedWords.Count;

    /// <summary>The words of a full row.</summary>
    public static int MaxSelectedWords => LevelManager.Instance.GetCurrentGridDimensions().columns;

    public bool CanPaint =>
        !IsCompleted
        && IsInteractable
        && MarkersManager.Interactable
        && GameManager.AcceptInput
        && TotalSelectedWords < MaxSelectedWords;

    /// <summary>Whether there are several painted words, all of one category.</summary>
    public bool HasAllSameCategoryWords => TotalSelectedWords > 1 && GetWordsExceptCategory(GetCategory()).Count == 0;

    /// <summary>Whether some category has several of the painted words.</summary>
    public bool HasTwoSameCategoryWords =>
        selectedWords.CountBy(static word => word.Category).Any(static category => category.Value > 1);

    private static GameType GameType => GameManager.Instance.CurrentGameType;

    /// <summary>Fills the pot for a new level.</summary>
    public void Initialize()
    {
        selectedWords.Clear();
        (IsCompleted, IsInteractable) = (false, true);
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

    /// <summary>The same for a category that was found before.</summary>
    public void CompleteSilently()
    {
        (IsCompleted, IsInteractable) = (true, false);
        Animator.Reset(IdleTrigger);
        Animator.Trigger(CompleteTrigger);
        UpdateAppearance();
    }

    /// <summary>Takes a word, or gives it back when the marker has it already. Whether the marker has it now.</summary>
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

    /// <summary>Takes a word without a move, and without saving it.</summary>
    public void SelectWordSilently(WordItem word)
    {
        if (!selectedWords.Contains(word))
        {
            selectedWords.Add(word);
            UpdateAppearance();
        }
    }

    /// <summary>Gives up a word for good.</summary>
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

    /// <summary>Asks what becomes of a full row of painted words.</summary>
    public void CheckForCategoryCompletion()
    {
        Log.Info(
            $"[Marker] [BoardModel] Paint threshold reached on marker color {TargetColorIndex} "
                + $"(selectedWords={TotalSelectedWords}). Routing to MarkersManager."
        );
        MarkersManager.Instance.OnMarkerPaintThresholdReached(this);
    }

    /// <summary>The category of the first painted word; empty without any.</summary>
    public string GetCategory() => selectedWords.FirstOrDefault()?.Category ?? "";

    /// <summary>The category of most painted words; of equals the one painted first.</summary>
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
