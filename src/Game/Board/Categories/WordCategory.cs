namespace Lexora.Categories;

/// <summary>
/// The strip of a finished row: it names the category. The row's tiles lie on it as chips; on emoji levels it covers them
/// and brings their emoji along.
/// </summary>
public sealed partial class WordCategory : Component
{
    private readonly List<WordItem> emojiTiles = [];

    /// <summary>How far each emoji lay from its disc when its tile still had it, and how much larger it was.</summary>
    private readonly List<(Vector2 Away, float Size)> starts = [];
    private Action? startWordCompleteAnimation;
    private WordRevealDirection? side;
    private int originalLayer;

    /// <summary>Whether the strip has come to rest on its row.</summary>
    public bool IsCompleted { get; private set; }

    /// <summary>Called when the strip has landed.</summary>
    public Action? OnCategoryRevealed { get; set; }

    public Box rectTransform => Box;

    public Animator animator => field ??= Get<Animator>()!;

    private SceneObject Container => Object.Parent!;

    /// <summary>How far the emoji have come from their tiles to their discs.</summary>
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
        (Box.Position, Box.Size) = (position, size);
        IsCompleted = false;
    }

    /// <summary>Shows every animation at its end.</summary>
    public void SkipAnimations(bool skip) => animator.Set(SKIP_ANIMATION_BOOL, skip);

    public void UpdateView(string categoryName, CategoryColorInfo categoryColor)
    {
        var hasEmoji = emojiImages.Count > 0;
        Container.SiblingIndex = originalLayer = hasEmoji ? int.MaxValue : 0;

        var name = categoryName.InCapitals();
        categoryNameText.SetText(hasEmoji ? WordManager.Instance.BreakIntoLines(name, LineLength) : name);
        categoryNameText.TryColor(categoryColor.color.GetColorByType(categoryNameText.ColorType));
        topImage.Body = Bodies.Tile(
            SurfaceStyle.Colored(new(categoryColor.color.GetColorByType(ColorType.Medium))),
            WordManager.Instance.Grid.MinCellSide
        );
        foreach (var image in tintedImages)
        {
            image.TryColor(categoryColor.color.GetColorByType(image.ColorType));
        }
    }

    /// <param name="startWordCompleteAnimation">Called when the tiles are to fold into the strip.</param>
    public void PlayRevealAnimation(
        WordRevealDirection revealDirection,
        IReadOnlyList<WordItem> words,
        Action? startWordCompleteAnimation
    )
    {
        (side, this.startWordCompleteAnimation) = (revealDirection, startWordCompleteAnimation);
        SetEmojiImages(words);
        animator.Trigger(REVEAL_TRIGGER + revealDirection);
    }

    public void StartWordCompleteAnimation() => startWordCompleteAnimation?.Invoke();

    public void RevealAnimationFinished()
    {
        IsCompleted = true;
        OnCategoryRevealed?.Invoke();
    }

    /// <summary>Lets the light pass once more, from nothing (0) to nothing (1).</summary>
    public void SetShineProgress(float way) => Object.Find<ShineEffect>()!.Progress = way;

    public void BackToOriginalLayer() => Container.SiblingIndex = originalLayer;

    public void UpdateCategoryUI() => EventManager.Instance.Notify(new CategoryUIUpdateEvent());

    /// <summary>Animators forget where they were. The strip lies where it lay, or comes again if it had not landed.</summary>
    protected override void OnEnabled()
    {
        if (side != null)
        {
            animator.Play(Landing + side, IsCompleted ? 1 : 0);
        }
    }

    /// <summary>From here on the emoji are the strip's, and no longer those of the tiles.</summary>
    private void TakeEmoji()
    {
        starts.Clear();
        foreach (var (image, tile) in emojiImages.Zip(emojiTiles))
        {
            var (disc, previous) = (image.Object.Parent!.Box, tile.icon.Box);
            starts.Add(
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
        foreach (var (image, (away, size)) in emojiImages.Zip(starts))
        {
            var disc = image.Object.Parent!;
            disc.Box.Offset = (1 - EmojiMoveProgress) * away;
            disc.Find("Ground")!.Box.Scale = new(Math.Max(0.01f, EmojiMoveProgress));
            image.Box.Scale = new(size + (EmojiMoveProgress * (1 - size)));
        }
    }

    /// <summary>Each emoji stays on the side on which its tile lies.</summary>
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
