namespace Vex.UI;

/// <summary>
/// Resizes its box to fit the content: the <see cref="Stack"/> of the same object, the first child, or custom boxes.
/// </summary>
public sealed class VexContentSizeFitter : LayoutGroup, ILateUpdated
{
    public enum FitMode
    {
        Unconstrained,
        MinSize,
        PreferredSize,
    }

    public FitMode horizontalFit
    {
        get;
        set => Change(ref field, value);
    }

    public FitMode verticalFit
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Whether to use the total size of the custom boxes instead of the size of the children.</summary>
    public bool useCustomSource
    {
        get;
        set => Change(ref field, value);
    }

    public List<SizeSource> customSources { get; init; } = [];

    private bool IsFitting => horizontalFit != FitMode.Unconstrained || verticalFit != FitMode.Unconstrained;

    public override void Arrange()
    {
        var size = MeasureContent();
        Box.Size = new(
            horizontalFit == FitMode.Unconstrained ? Box.Size.X : size.X,
            verticalFit == FitMode.Unconstrained ? Box.Size.Y : size.Y
        );
    }

    /// <summary>
    /// Custom boxes can be anywhere in the scene and don't report changes, so check them in every frame.
    /// </summary>
    void ILateUpdated.OnLateUpdate()
    {
        if (useCustomSource && IsFitting)
        {
            Arrange();
        }
    }

    private Vector2 MeasureContent()
    {
        if (useCustomSource)
        {
            return customSources
                .Where(static source => source.enabled)
                .Aggregate(Vector2.Zero, static (sum, source) => sum + source.rectTransform.ActualSize);
        }

        if (Get<Stack>() is not { IsActiveAndEnabled: true } stack)
        {
            return Object.Children is [var first, ..] ? first.Box.ActualSize : Vector2.Zero;
        }

        var children = ArrangedChildren().Select(static child => child.Box.ActualSize).ToList();
        var totalSize =
            children.Aggregate(Vector2.Zero, static (sum, size) => sum + size)
            + new Vector2(stack.Spacing * Math.Max(0, children.Count - 1));
        var maxSize = children.Aggregate(Vector2.Zero, Vector2.Max);
        return stack.Padding.Size + (stack.IsVertical ? new(maxSize.X, totalSize.Y) : new(totalSize.X, maxSize.Y));
    }

    private void Change<T>(ref T field, T value)
    {
        field = value;
        if (IsAttached && IsActiveAndEnabled)
        {
            Arrange();
        }
    }

    /// <summary>A custom box whose size counts as content while <see cref="enabled"/> is true.</summary>
    public sealed class SizeSource(Box rectTransform)
    {
        public Box rectTransform { get; } = rectTransform;

        public bool enabled { get; set; } = true;
    }
}
