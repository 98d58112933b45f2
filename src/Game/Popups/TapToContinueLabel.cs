namespace Lexora.Popups;

/// <summary>
/// The text "Click to continue" for popups that close after a click anywhere. On the screen it stays above the ad
/// banner. In tutorials it is the last line of the speech bubble.
/// </summary>
public sealed class TapToContinueLabel : Component
{
    /// <summary>Height by which the text extends a speech bubble.</summary>
    public const float HeightInBubble = 58;

    private const float Height = 80;

    /// <summary>Space between the text and the banner.</summary>
    private const float Gap = 12;

    private static readonly TextStyle Style = TextStyles.Row with
    {
        Size = 48,
        Fill = Palette.Paper,
        Align = SKTextAlign.Center,
    };

    private static readonly TextStyle BubbleStyle = Style with { Size = 40, Fill = Palette.InkSoft };

    private const float FadeTime = 0.2f;

    private readonly float? top;
    private readonly Group group = new();

    private TapToContinueLabel(float? top) => this.top = top;

    /// <param name="top">Position on the canvas, unless the banner is there.</param>
    public static SceneObject Build(float top = 1750) => Build(Box.At(60, top, 960, Height), Style, top);

    /// <summary>
    /// Builds the last line of a speech bubble. The bubble must be higher by <see cref="HeightInBubble"/>.
    /// </summary>
    public static SceneObject BuildInBubble() =>
        Build(
            new Box
            {
                Anchor = new(Vector2.Zero, new(1, 0), new(0.5f, 0)),
                Size = new(-80, HeightInBubble),
                Position = new(0, 20),
            },
            BubbleStyle,
            top: null
        );

    /// <summary>Hides the text until <see cref="Show"/> is called.</summary>
    public void Hide()
    {
        Tween.Kill(this);
        group.Alpha = 0;
    }

    /// <summary>Fades the text in, unless it is visible.</summary>
    public void Show()
    {
        if (group.Alpha < 1)
        {
            Tween.Kill(this);
            Tween.Run(this, FadeTime, t => group.Alpha = t, clock: Time.Unscaled);
        }
    }

    /// <summary>Returns the lowest position on the canvas above the window's edge and the banner.</summary>
    public static float GetLowestPosition(Stage stage) =>
        stage.VisibleRect.Bottom
        - Gap
        - (BannerAdsManager.Instance.IsBannerShowing ? AdNetwork.Instance.BannerHeight : 0);

    protected override void OnEnabled()
    {
        Subscribe(Arrange, on => Object.Stage!.Resized += on, off => Object.Stage!.Resized -= off);
        var banners = BannerAdsManager.Instance;
        Subscribe(OnBannerToggle, on => banners.OnBannerToggle += on, off => banners.OnBannerToggle -= off);
        Arrange();
    }

    private static SceneObject Build(Box box, TextStyle style, float? top)
    {
        var label = Caption.Build(box, LocallyKeys.TAP_TO_CONTINUE, style);
        var line = new TapToContinueLabel(top);
        label.Add(line);
        label.Add(line.group);
        return label;
    }

    private void Arrange()
    {
        if (top is { } target)
        {
            var position = Math.Min(target, GetLowestPosition(Object.Stage!) - Height);
            Box.Position = Box.Position with { Y = -position - (Height / 2) };
        }
    }

    private void OnBannerToggle(bool isShowing) => Arrange();
}
