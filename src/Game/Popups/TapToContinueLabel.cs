namespace Lexora.Popups;

/// <summary>
/// The text "Click to continue" for popups that close after a click anywhere. It stays above the ad banner and avoids
/// other elements.
/// </summary>
public sealed class TapToContinueLabel : Component
{
    private const float Height = 80;

    /// <summary>Space between the text and the banner.</summary>
    private const float Gap = 12;

    private const float FullWidth = 960;

    /// <summary>Width of the text when it is placed next to another element.</summary>
    private const float Width = 456;

    /// <summary>Distance from the edge of an element to the center of the text next to it.</summary>
    private const float SideOffset = (Width / 2) + (2 * Gap);

    private static readonly TextStyle Style = TextStyles.Row with
    {
        Size = 48,
        Fill = Palette.Paper,
        Align = SKTextAlign.Center,
    };

    private readonly float top;
    private readonly Func<SKRect>? targetRect;

    private TapToContinueLabel(float top, Func<SKRect>? target) => (this.top, this.targetRect) = (top, target);

    /// <summary>Returns the area of a tutorial's speech bubble, next to which the text is placed.</summary>
    public Func<SKRect>? AnchorRect { get; set; }

    /// <summary>Returns the areas that the text should not cover.</summary>
    public Func<SKRect[]>? Obstacles { get; set; }

    /// <param name="top">Default position on the canvas.</param>
    /// <param name="target">Area of an element that the text must not cover.</param>
    public static SceneObject Build(float top = 1750, Func<SKRect>? target = null)
    {
        var label = Caption.Build(
            Box.At((Stage.CanvasWidth - FullWidth) / 2, top, FullWidth, Height),
            LocallyKeys.TAP_TO_CONTINUE,
            Style
        );
        label.Add(new TapToContinueLabel(top, target));
        return label;
    }

    /// <summary>Returns the lowest position on the canvas above the window's edge and the banner.</summary>
    public static float GetLowestPosition(Stage stage) =>
        stage.VisibleRect.Bottom
        - Gap
        - (BannerAdsManager.Instance.IsBannerShowing ? AdNetwork.Instance.BannerHeight : 0);

    /// <summary>
    /// Moves the text to the position where it covers as little of the other elements as possible. Call this method
    /// again when they have moved.
    /// </summary>
    public void Arrange()
    {
        var window = Object.Stage!.VisibleRect;
        var floor = GetLowestPosition(Object.Stage);
        var middle = Stage.CanvasWidth / 2;
        var targetArea = targetRect?.Invoke() ?? SKRect.Empty;
        var anchor = AnchorRect?.Invoke() ?? SKRect.Empty;
        var obstacles = Obstacles?.Invoke() ?? [];
        var defaultValue = Math.Min(top, floor - Height);
        float[] sides =
            anchor.MidX > targetArea.Right
                ? [targetArea.Right + SideOffset, targetArea.Left - SideOffset]
                : [targetArea.Left - SideOffset, targetArea.Right + SideOffset];
        (float X, float Y)[] candidates =
        [
            (middle, defaultValue),
            (middle, targetArea.Bottom + Gap),
            .. from x in sides
            from y in (float[])
                [anchor.MidY - (Height / 2), anchor.Bottom + Gap, anchor.Top - Gap - Height, defaultValue]
            select (x, y),
            .. from other in obstacles
            from x in (float[])[other.Left - SideOffset, other.Right + SideOffset]
            select (x, other.MidY - (Height / 2)),
        ];
        var (foundX, foundY) = candidates.Where(IsOnScreen).DefaultIfEmpty(candidates[0]).MinBy(Covered);
        Box.Size = new(foundX == middle ? FullWidth : Width, Height);
        Box.Position = new(foundX, -foundY - (Height / 2));

        static SKRect At((float X, float Y) label) => SKRect.Create(label.X - (Width / 2), label.Y, Width, Height);

        bool IsOnScreen((float X, float Y) label) =>
            At(label) is var rect
            && rect.Left >= window.Left
            && rect.Right <= window.Right
            && rect.Top >= window.Top
            && rect.Bottom <= floor;

        float Covered((float X, float Y) label) =>
            obstacles
                .Append(targetArea)
                .Append(anchor)
                .Sum(other => SKRect.Intersect(At(label), other) is var part ? part.Width * part.Height : 0);
    }

    protected override void OnEnabled()
    {
        Object.Stage!.Resized += Arrange;
        BannerAdsManager.Instance.OnBannerToggle += OnBannerToggle;
        Arrange();
    }

    protected override void OnDisabled()
    {
        Object.Stage!.Resized -= Arrange;
        BannerAdsManager.Instance?.OnBannerToggle -= OnBannerToggle;
    }

    private void OnBannerToggle(bool isShowing) => Arrange();
}
