using Lexora.Mediation;

namespace Lexora.Services;

/// <summary>A banner at the bottom of the window.</summary>
public sealed class BannerAdView
    : Component,
        IEventObserver<LevelLoadedEvent>,
        IEventObserver<ScreenTransitionCompletedEvent>
{
    private readonly Shape strip = new(Bodies.Flat(Palette.Paper, 0));
    private readonly Picture emoji = new();
    private readonly Label title = new("", TextStyles.Row with { Size = 42, Weight = SKFontStyleWeight.ExtraBold });
    private readonly Label text = new("", TextStyles.Small with { MaxLines = 1 });
    private readonly SceneObject tag = AdTag.Build(Box.Sized(0, 54), LexoraKeys.ADVERT, Palette.Panel, Palette.Ink);

    /// <summary>
    /// Color theme of the banner. It matches the current board, so that the banner isn't too bright on dark boards.
    /// </summary>
    private static Mode Mode =>
        GameManager.Instance is { IsGameActive: true } ? LevelManager.Instance.CurrentMode : Mode.Normal;

    public SceneObject Build()
    {
        var tree = new SceneObject("Banner")
        {
            Box.Sized(Stage.CanvasWidth, 150, Anchor.Bottom with { Pivot = Vector2.Zero }),
            // The banner has no buttons, so let clicks pass through for "click anywhere" screens.
            new Group { Order = Layers.Banner, BlocksPointer = false },
            this,
            new BitmapCache(),
            strip,
            new("Emoji") { Box.Square(96), emoji },
            new("Title") { Box.Sized(680, 60), title },
            new("Text") { Box.Sized(680, 48), text },
            tag,
        };
        tree.Active = false;
        return tree;
    }

    public void OnNotify(LevelLoadedEvent loaded) => ApplyTheme();

    public void OnNotify(ScreenTransitionCompletedEvent transition) => ApplyTheme();

    public void Show(HouseAd ad)
    {
        Object.Active = true;
        UpdateSize();
        ApplyTheme();
        emoji.Name = ad.Emoji;

        // The first line of the ad's text is the title.
        var lines = Locally.GetLocal(ad.Id).Split('\n', 2);
        title.Text = lines[0];
        text.Text = lines[^1];

        // Lay out the parts in reading direction.
        var (first, last, direction) = Locally.IsRightToLeft
            ? (Anchor.Right, Anchor.Left, -1)
            : (Anchor.Left, Anchor.Right, 1);
        var align = Locally.IsRightToLeft ? SKTextAlign.Right : SKTextAlign.Left;
        title.Style = title.Style with { Align = align };
        text.Style = text.Style with { Align = align };
        Put(emoji, first, 52 * direction, 0);
        Put(title, first, 180 * direction, 24);
        Put(text, first, 180 * direction, -28);
        tag.Box.Anchor = last;
        tag.Box.Position = new(-40 * direction, 0);
    }

    public void Hide() => Object.Active = false;

    protected override void OnEnabled() =>
        Subscribe(UpdateSize, on => Object.Stage!.Resized += on, off => Object.Stage!.Resized -= off);

    /// <summary>
    /// Aligns the banner's edges to whole pixels. Otherwise, the game behind the banner would be visible at the edges.
    /// </summary>
    private void UpdateSize()
    {
        var scale = Object.Stage!.PixelScale;
        Box.Size = new(MathF.Round(Stage.CanvasWidth * scale) / scale, AdNetwork.Instance.BannerHeight);
        Box.Position = new(-Box.Size.X / 2, 0);
    }

    private void ApplyTheme()
    {
        var mode = Mode;
        strip.Body = Bodies.Flat(mode.Card, 0);
        title.Style = title.Style with { Fill = mode.Text };
        text.Style = text.Style with { Fill = mode.IsDark ? mode.Text : TextStyles.Small.Fill };
        tag.Get<Shape>()!.Body = Bodies.Flat(mode.IsDark ? mode.BarTrack : Palette.Panel);
        var word = tag.Find<Label>()!;
        word.Style = word.Style with { Fill = mode.Text };
    }

    private static void Put(Component part, Anchor anchor, float x, float y)
    {
        part.Box.Anchor = anchor;
        part.Box.Position = new(x, y);
    }
}
