namespace Lexora.Popups;

/// <summary>Says that the whole screen is one button. It keeps above a banner, and beside a thing that reaches down to it.</summary>
public sealed class FootLine : Component
{
    private const float Height = 80;

    /// <summary>Between the line and a banner.</summary>
    private const float Gap = 12;

    private const float FullWidth = 960;

    /// <summary>Beside a thing there must be so much room for it.</summary>
    private const float Width = 480;

    private static readonly TextStyle Style = TextStyles.Row with { Size = 48, Fill = Palette.Paper, Align = SKTextAlign.Center };

    private readonly float top;
    private readonly Func<SKRect>? thing;

    private FootLine(float top, Func<SKRect>? thing) => (this.top, this.thing) = (top, thing);

    /// <summary>The place of what is said: beside a thing, the line keeps to it.</summary>
    public Func<SKRect>? Speaker { get; set; }

    /// <summary>The places of what it must not be written on: it stands beside one that reaches down to it.</summary>
    public Func<SKRect[]>? Avoided { get; set; }

    /// <param name="top">Its place on the canvas, as long as there is no banner.</param>
    /// <param name="thing">The place of what it must not cover.</param>
    public static SceneObject Build(float top = 1750, Func<SKRect>? thing = null)
    {
        var line = Caption.Build(Box.At((Stage.CanvasWidth - FullWidth) / 2, top, FullWidth, Height), LocallyKeys.TAP_TO_CONTINUE, Style);
        line.Add(new FootLine(top, thing));
        return line;
    }

    /// <summary>How far down on the canvas something can stand without touching the edge of the window or the banner.</summary>
    public static float Floor(Stage stage) =>
        stage.VisibleRect.Bottom - Gap - (BannerAdsManager.Instance.IsBannerShowing ? AdNetwork.Instance.BannerHeight : 0);

    /// <summary>Finds its place. Whoever knows that the thing has moved calls it again.</summary>
    public void Arrange()
    {
        var window = Object.Stage!.VisibleRect;
        var (x, y, width) = (Stage.CanvasWidth / 2, Math.Min(top, Floor(Object.Stage) - Height), FullWidth);
        var place = thing?.Invoke() ?? SKRect.Empty;
        if (place.Bottom > y && place.Bottom + Gap < Floor(Object.Stage) - Height)
        {
            y = place.Bottom + Gap;
        }
        else if (place.Bottom > y && place.Left - window.Left > Width)
        {
            var speaker = Speaker?.Invoke() ?? SKRect.Empty;
            x = speaker.MidX > place.Right ? place.Right + (Width / 2) : place.Left - (Width / 2);
            if (!speaker.IsEmpty)
            {
                // On its height, or right below or above it where it reaches over here.
                var isBeside = speaker.Right < x - (Width / 2) || speaker.Left > x + (Width / 2);
                var near = isBeside ? speaker.MidY - (Height / 2) : speaker.Bottom + Gap;
                y = near <= y ? near : Math.Min(y, speaker.Top - Gap - Height);
            }
        }

        if (Avoided?.Invoke() is { } avoided && Array.Find(avoided, LineAt(x, y).IntersectsWith) is { IsEmpty: false } below)
        {
            // The ring around it needs room too.
            const float Away = (Width / 2) + (2 * Gap);
            x = below.Left - Width > window.Left ? below.Left - Away : below.Right + Away;
            (y, width) = (below.MidY - (Height / 2), Width - (4 * Gap));
        }

        Box.Size = new(width, Height);
        Box.Position = new(x, -y - (Height / 2));

        static SKRect LineAt(float x, float y) => SKRect.Create(x - (Width / 2), y, Width, Height);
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
