namespace Lexora.Popups;

/// <summary>Says that the whole screen is one button. It keeps above a banner, and beside a thing that reaches down to it.</summary>
public sealed class TapToContinueLabel : Component
{
    private const float Height = 80;

    /// <summary>Between the line and a banner.</summary>
    private const float Gap = 12;

    private const float FullWidth = 960;

    /// <summary>What is written of it. Beside a thing there must be so much room.</summary>
    private const float Width = 456;

    /// <summary>From the edge of a thing with a ring around it to the middle of the line.</summary>
    private const float SideOffset = (Width / 2) + (2 * Gap);

    private static readonly TextStyle Style = TextStyles.Row with
    {
        Size = 48,
        Fill = Palette.Paper,
        Align = SKTextAlign.Center,
    };

    private readonly float top;
    private readonly Func<SKRect>? targetRect;

    private TapToContinueLabel(float top, Func<SKRect>? thing) => (this.top, this.targetRect) = (top, thing);

    /// <summary>The place of what is said: beside a thing, the line keeps to it.</summary>
    public Func<SKRect>? AnchorRect { get; set; }

    /// <summary>The places of what it must not be written on: it stands beside one that reaches down to it.</summary>
    public Func<SKRect[]>? Obstacles { get; set; }

    /// <param name="top">Its place on the canvas, as long as there is no banner.</param>
    /// <param name="thing">The place of what it must not cover.</param>
    public static SceneObject Build(float top = 1750, Func<SKRect>? thing = null)
    {
        var line = Caption.Build(
            Box.At((Stage.CanvasWidth - FullWidth) / 2, top, FullWidth, Height),
            LocallyKeys.TAP_TO_CONTINUE,
            Style
        );
        line.Add(new TapToContinueLabel(top, thing));
        return line;
    }

    /// <summary>How far down on the canvas something can stand without touching the edge of the window or the banner.</summary>
    public static float GetLowestPosition(Stage stage) =>
        stage.VisibleRect.Bottom
        - Gap
        - (BannerAdsManager.Instance.IsBannerShowing ? AdNetwork.Instance.BannerHeight : 0);

    /// <summary>Finds its place: the first of those where it covers least. Whoever knows that the thing has moved calls it again.</summary>
    public void Arrange()
    {
        var (window, floor, middle) = (
            Object.Stage!.VisibleRect,
            GetLowestPosition(Object.Stage),
            Stage.CanvasWidth / 2
        );
        var (place, speaker, avoided) = (
            targetRect?.Invoke() ?? SKRect.Empty,
            AnchorRect?.Invoke() ?? SKRect.Empty,
            Obstacles?.Invoke() ?? []
        );
        var defaultValue = Math.Min(top, floor - Height);
        float[] sides =
            speaker.MidX > place.Right
                ? [place.Right + SideOffset, place.Left - SideOffset]
                : [place.Left - SideOffset, place.Right + SideOffset];
        (float X, float Y)[] all =
        [
            (middle, defaultValue),
            (middle, place.Bottom + Gap),
            .. from x in sides
            from y in (float[])
                [speaker.MidY - (Height / 2), speaker.Bottom + Gap, speaker.Top - Gap - Height, defaultValue]
            select (x, y),
            .. from other in avoided
            from x in (float[])[other.Left - SideOffset, other.Right + SideOffset]
            select (x, other.MidY - (Height / 2)),
        ];
        var (foundX, foundY) = all.Where(IsOnScreen).DefaultIfEmpty(all[0]).MinBy(Covered);
        Box.Size = new(foundX == middle ? FullWidth : Width, Height);
        Box.Position = new(foundX, -foundY - (Height / 2));

        static SKRect At((float X, float Y) line) => SKRect.Create(line.X - (Width / 2), line.Y, Width, Height);

        bool IsOnScreen((float X, float Y) line) =>
            At(line) is var rect
            && rect.Left >= window.Left
            && rect.Right <= window.Right
            && rect.Top >= window.Top
            && rect.Bottom <= floor;

        float Covered((float X, float Y) line) =>
            avoided
                .Append(place)
                .Append(speaker)
                .Sum(other => SKRect.Intersect(At(line), other) is var part ? part.Width * part.Height : 0);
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
