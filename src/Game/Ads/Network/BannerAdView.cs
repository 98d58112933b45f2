using Lexora.Mediation;

namespace Lexora.Services;

/// <summary>A banner: a strip of paper at the foot of the window, which never moves.</summary>
public sealed class BannerAdView : Component
{
    private readonly Picture emoji = new();
    private readonly SceneObject title = Words(22, 60, TextStyles.Row with { Size = 42, Weight = SKFontStyleWeight.ExtraBold });
    private readonly SceneObject text = Words(78, 48, TextStyles.Small with { Lines = 1, Align = SKTextAlign.Left });

    public SceneObject Build()
    {
        var tree = new SceneObject("Banner")
        {
            Box.Sized(Stage.CanvasWidth, 150, Anchor.Bottom),
            new Group { Order = Layers.Banner },
            this,
            new KeptPicture(),
            new Shape(Bodies.Flat(Palette.Paper, 0)) { StopsPointer = true },
            new("Emoji") { Box.Square(96, Anchor.Left, 52), emoji },
            title,
            text,
            AdTag.Build(Box.Sized(0, 54, Anchor.Right, -40), LexoraKeys.ADVERT, Palette.Panel, Palette.Ink),
        };
        tree.Active = false;
        return tree;
    }

    public void Show(HouseAd advert)
    {
        Object.Active = true;
        Box.Size = Box.Size with { Y = AdNetwork.Instance.BannerHeight };
        emoji.Name = advert.Emoji;

        // The first line is the title.
        var lines = Locally.GetLocal(advert.Id).Split('\n', 2);
        title.Get<Label>()!.Text = lines[0];
        text.Get<Label>()!.Text = lines[^1];
    }

    public void Hide() => Object.Active = false;

    private static SceneObject Words(float top, float height, TextStyle style) =>
        new("Text") { Box.At(180, top, 680, height), new Label("", style) };
}
