/*
 * Builds a pill-shaped row of two texts, a count and a fixed caption, and updates the count in
 * place. Build puts the component's own label into the tree, so a later Show changes the text on
 * screen without rebuilding anything. The count stays empty until Show is called.
 */
namespace Lexora.Services;

/// <summary>Badge on a button that starts an ad for a reward. Shows how many ads are left, as in "3/3 left".</summary>
public sealed class AdsLeftBadge : Component
{
    private const float TextHeight = 40;

    private readonly Label count = new("", TextStyles.Badge);

    public static SceneObject Build()
    {
        var badge = new AdsLeftBadge();
        return new("Ads left")
        {
            Box.Sized(0, 52, Anchor.Top with { Pivot = new(0.5f) }, 0, 4),
            new Shape(Bodies.Badge(Palette.Ink)),
            badge,
            new Line
            {
                Spacing = 10,
                Padding = new(20, 0, 20, 0),
                FitsContent = true,
            },
            new SceneObject("Count")
            {
                Box.Sized(0, TextHeight),
                badge.count,
                new Pill { Margin = 0 },
            },
            new SceneObject("Left")
            {
                Box.Sized(0, TextHeight),
                new Label("", TextStyles.Badge),
                new Caption { Words = LexoraKeys.ADS_LEFT },
                new Pill { Margin = 0 },
            },
        };
    }

    /// <summary>
    /// A negative remainder is shown as zero: Left = -1 with MaxAds = 3 gives "0/3".
    /// </summary>
    public void Show(AdAllowance ads) => count.Text = $"{Math.Max(0, ads.Left)}/{ads.MaxAds}";
}
