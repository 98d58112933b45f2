namespace Lexora.Categories;

/// <summary>
/// The strip that shows the category name on a completed row. The row's tiles shrink and lie on top of it. On emoji
/// levels the strip covers the tiles and shows their emoji itself.
/// </summary>
public sealed partial class WordCategory : Component
{
    private readonly List<WordItem> emojiTiles = [];

    /// <summary>
    /// Offset and scale of each emoji at the start of its animation, relative to its final position on the strip.
    /// </summary>
    private readonly List<(Vector2 Offset, float Scale)> emojiStarts = [];
    private Action? startWordCompleteAnimation;
    private WordRevealDirection? side;
    private int originalLayer;

    /// <summary>Whether the category strip has reached its final position.</summary>
    public bool IsCompleted { get; private set; }

    /// <summary>Called when the category strip has reached its final position.</summary>
    public Action? OnCategoryRevealed { get; set; }

    [Unused]
    public Box rectTransform => Box;

    public Animator animator => field ??= Get<Animator>()!;

    private SceneObject Container => Object.Parent!;

    /// <summary>Progress of the emoji from their tiles (0) to their final positions on the strip (1).</summary>
    private float EmojiMoveProgress
    {
        get;
        set
        {
            field = value;
            UpdateEmojiPositions();
        }
    }

    public void Initialize(Vector2 position, Vector2 size)
    {
        Box.Position = position;
        Box.Size = size;
        IsCompleted = false;
    }

    /// <summary>Sets whether animations jump to their last frame.</summary>
    public void SkipAnimations(bool skip) => animator.Set(SKIP_ANIMATION_BOOL, skip);

    public void UpdateView(string categoryName, CategoryColorInfo categoryColor)
    {
        var hasEmoji = emojiImages.Count > 0;
        Container.SiblingIndex = originalLayer = hasEmoji ? int.MaxValue : 0;

        var name = categoryName.InCapitals();
        categoryNameText.SetText(
            hasEmoji ? WordManager.Instance.BreakIntoLines(name, LineLength) : name.WithTypographicMarks()
        );
        if (!hasEmoji)
        {
            categoryNameText.Get<Label>()!.Style = TextStyles.CategoryFor(name);
        }

        categoryNameText.CanShowBold(Locally.CanLanguageShowBold());

        categoryNameText.TryColor(categoryColor.color.GetColorByType(categoryNameText.ColorType));
        var strip = Bodies.Tile(
            SurfaceStyle.Colored(new(categoryColor.color.GetColorByType(ColorType.Medium))),
            WordManager.Instance.Grid.MinCellSide
        );
        topImage.Body = strip with { Shadow = default };
        shadowImage.Body = new() { CornerRadius = strip.CornerRadius, Shadow = strip.Shadow };
        foreach (var image in tintedImages)
        {
            image.TryColor(categoryColor.color.GetColorByType(image.ColorType));
        }
    }

    /// <param name="startWordCompleteAnimation">Called when the tiles should start to shrink.</param>
    public void PlayRevealAnimation(
        WordRevealDirection revealDirection,
        IReadOnlyList<WordItem> words,
        Action? startWordCompleteAnimation
    )
    {
        side = revealDirection;
        this.startWordCompleteAnimation = startWordCompleteAnimation;
        SetEmojiImages(words);
        animator.Trigger(REVEAL_TRIGGER + revealDirection);
    }

    public void StartWordCompleteAnimation() => startWordCompleteAnimation?.Invoke();

    public void RevealAnimationFinished()
    {
        IsCompleted = true;
        OnCategoryRevealed?.Invoke();
    }

    /// <summary>Sets the progress of the highlight that sweeps across the strip, from 0 to 1.</summary>
    public void SetShineProgress(float progress) => Object.Find<ShineEffect>()!.Progress = progress;

    public void BackToOriginalLayer() => Container.SiblingIndex = originalLayer;

    public void UpdateCategoryUI() => EventManager.Instance.Notify(new CategoryUIUpdateEvent());

    /// <summary>
    /// Restores the position of the category strip, because an animator loses its state when it is disabled. If the
    /// strip was still sliding in, the animation starts again.
    /// </summary>
    protected override void OnEnabled()
    {
        if (side != null)
        {
            animator.Play(Landing + side, IsCompleted ? 1 : 0);
        }
    }

    /// <summary>
    /// Replaces the emoji on the tiles with those of the category strip, which start their animation at the same
    /// positions.
    /// </summary>
    private void TakeEmoji()
    {
        emojiStarts.Clear();
        foreach (var (image, tile) in emojiImages.Zip(emojiTiles))
        {
            var disc = image.Object.Parent!.Box;
            var previous = tile.icon.Box;
            emojiStarts.Add(
                (
                    disc.PositionAt(previous.CanvasCenter) - disc.Position,
                    Math.Min(previous.Width, previous.Height) / image.Box.Width
                )
            );
            tile.icon.Object.Active = false;
        }

        UpdateEmojiPositions();
    }

    private void UpdateEmojiPositions()
    {
        foreach (var (image, (offset, scale)) in emojiImages.Zip(emojiStarts))
        {
            var disc = image.Object.Parent!;
            disc.Box.Offset = (1 - EmojiMoveProgress) * offset;
            disc.Find("Ground")!.Box.Scale = new(Math.Max(0.01f, EmojiMoveProgress));
            image.Box.Scale = new(scale + (EmojiMoveProgress * (1 - scale)));
        }
    }

    /// <summary>
    /// Assigns the emoji in the order of their tiles, so that each stays on its side of the category name.
    /// </summary>
    private void SetEmojiImages(IReadOnlyList<WordItem> words)
    {
        if (emojiImages.Count == 0)
        {
            return;
        }

        if (words.Count != emojiImages.Count)
        {
            Log.Error("Words count does not match emoji images count");
            return;
        }

        emojiTiles.Clear();
        emojiTiles.AddRange(words.OrderByDescending(static word => word.GridIndex));
        foreach (var (image, word) in emojiImages.Zip(emojiTiles))
        {
            image.Name = WordManager.Instance.GetEmojiSprite(word.WordText) ?? "";
        }
    }
}
