/*
 * Holds the state of a tile and prepares it for a word. Texts and categories are read from the
 * tile's cell in the board model, which is looked up by sequence index on each read, then from
 * wordData, and are empty if neither exists. The grid index and the revealed flag live only in
 * wordData. Initialize must therefore run before these values mean anything, and it also resets
 * what an earlier use of the pooled tile left behind.
 */
namespace Lexora.Gameplay;

/// <summary>A tile on the board, which shows a word, a picture or an emoji.</summary>
public sealed partial class WordItem
    : Component,
        IPooled,
        IPointerDown,
        IPointerUp,
        IPointerDrag,
        IPointerCancel,
        IPointerHover
{
    public WordItemData? wordData;
    public WordDragData dragData;
    /// <summary>
    /// While this is Dragging, or dragData says that the tile is dragged, WordManager doesn't offer
    /// the tile as a drop target. Only the search for the extra category ignores both.
    /// </summary>
    public WordState currentWordState;

    public LevelType levelType { get; init; }

    public Group canvasGroup => field ??= Get<Group>()!;

    public Box rectTransform => Box;

    /// <summary>
    /// The area used to find the drop target. Not affected by the scale and rotation of the dragged tile.
    /// </summary>
    public Box tileRectTransform => Box;

    public Animator animator => field ??= Get<Animator>()!;

    public WordAnimationController animationController => field ??= new(this, animator);

    public AnimationConfig animationConfig => ConfigController.ConfigNullChecker(ref field);

    public ColorConfig colorConfig => ConfigController.ConfigNullChecker(ref field);

    /// <summary>
    /// Starts as null and is set by Initialize, like the parents below.
    /// </summary>
    public GridController? gridController { get; private set; }

    public SceneObject? dragParent { get; private set; }

    public SceneObject? swapParent { get; private set; }

    public SceneObject? parentCanvas { get; private set; }

    /// <summary>Whether the tile is the icon of a picture category.</summary>
    public bool IsPictureWord { get; private set; }

    public bool IsNewTile { get; set; }

    /// <summary>The picture category that was merged into this tile, or null.</summary>
    public string? MainCategory { get; set; }

    public Action? OnSwapAnimationCompleted { get; set; }

    public string WordText => Cell?.WordText ?? wordData?.word ?? "";

    [Unused]
    public string LocalizedWordText => Cell?.LocalizedWordText ?? wordData?.wLocalized ?? "";

    public string Category => Cell?.Category ?? wordData?.category ?? "";

    [Unused]
    public string LocalizedCategory => Cell?.LocalizedCategory ?? wordData?.cLocalized ?? "";

    public bool IsPictureCategory
    {
        get => Cell?.IsPictureCategory ?? wordData?.isPictureCategory ?? false;
        set => wordData?.isPictureCategory = value;
    }

    public int GridIndex
    {
        get => wordData?.viewGridIndex ?? 0;
        // Without wordData the value is dropped silently, and the getter keeps returning 0.
        set => wordData?.viewGridIndex = value;
    }

    public bool IsRevealed
    {
        get => wordData?.isRevealed ?? false;
        set => wordData?.isRevealed = value;
    }

    public int SequenceIndex => wordData?.sequenceIndex ?? -1;

    /// <summary>
    /// Ignores case, so "Fruit" matches "FRUIT". Null matches no tile, not even one whose category
    /// is empty.
    /// </summary>
    public bool IsOfCategory(string? category) => Category.Equals(category, StringComparison.OrdinalIgnoreCase);

    private bool IsColorLevel => levelType == LevelType.Color;

    /// <summary>The position that belongs to the tile's grid index.</summary>
    public Vector2 GridPosition => WordManager.Instance.GetCellPosition(GridIndex);

    /// <summary>The tile's cell in the board model, or null.</summary>
    private BoardCell? Cell =>
        wordData != null
        && WordManager.Instance?.BoardModel?.TryGetCellBySequenceIndex(SequenceIndex, out var cell) == true
            ? cell
            : null;

    [Unused]
    public void UpdateGridPosition(int newGridIndex) => GridIndex = newGridIndex;

    public void Initialize(
        WordItemData data,
        bool isPictureWord,
        SceneObject dragParent,
        SceneObject swapParent,
        SceneObject parentCanvas,
        GridController gridController,
        ColorSettingInfo wordTextColor,
        ColorSettingInfo wordBackgroundColor
    )
    {
        // Must come first, because IsRevealed below writes through wordData. Otherwise it would
        // change the data of the tile's previous word, or nothing at all.
        wordData = data;
        IsPictureWord = isPictureWord;
        this.dragParent = dragParent;
        this.swapParent = swapParent;
        this.parentCanvas = parentCanvas;
        this.gridController = gridController;
        ResetAnimator();
        face.SetHovered(false, instant: true);
        HideColorsImages();
        // Clears the flag in the passed data object itself, so a word that was revealed before
        // starts hidden again.
        IsRevealed = false;
        ClearGluedRuntimeData(instant: true);
        _marker = null;
        SetupVisualContent(isPictureWord, wordTextColor);
        UpdateBackgroundColor(wordBackgroundColor.color, useRevealedColors: false);
        wordIconTooltip.Initialize(data, isPictureWord);
    }

    protected override void OnEnabled() => animationController.Init();
}
