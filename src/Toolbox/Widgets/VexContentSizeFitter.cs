namespace Vex.UI;

/// <summary>Makes its box as large as its content: that of the <see cref="Stack"/> beside it, its first child, or chosen boxes.</summary>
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

    /// <summary>Counts the chosen boxes, side by side, in place of the children.</summary>
    public bool useCustomSource
    {
        get;
        set => Change(ref field, value);
    }

    public List<SizeSource> customSources { get; init; } = [];

    private bool IsFitting => horizontalFit != FitMode.Unconstrained || verticalFit != FitMode.Unconstrained;

    public override void Arrange()
    {
        var size = SizeOfContent();
        Box.Size = new(
            horizontalFit == FitMode.Unconstrained ? Box.Size.X : size.X,
            verticalFit == FitMode.Unconstrained ? Box.Size.Y : size.Y
        );
    }

    /// <summary>Chosen boxes lie anywhere and don't tell when they change.</summary>
    void ILateUpdated.OnLateUpdate()
    {
        if (useCustomSource && IsFitting)
        {
            Arrange();
        }
    }

    private Vector2 SizeOfContent()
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
        var length =
            children.Aggregate(Vector2.Zero, static (sum, size) => sum + size)
            + new Vector2(stack.Spacing * Math.Max(0, children.Count - 1));
        var widest = children.Aggregate(Vector2.Zero, Vector2.Max);
        return stack.Padding.Size + (stack.Vertical ? new(widest.X, length.Y) : new(length.X, widest.Y));
    }

    private void Change<T>(ref T field, T value)
    {
        field = value;
        if (IsAttached && IsActiveAndEnabled)
        {
            Arrange();
        }
    }

    /// <summary>A box that counts while it is enabled.</summary>
    public sealed class SizeSource(Box rectTransform)
    {
        public Box rectTransform { get; } = rectTransform;

        public bool enabled { get; set; } = true;
    }
}
