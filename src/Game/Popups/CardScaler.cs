namespace Lexora.Popups;

/// <summary>
/// Enlarges a card in wide windows, so that small texts stay readable. The card stays above the ad banner.
/// </summary>
public sealed class CardScaler : LayoutGroup
{
    private const float MaxScale = 1.35f;
    private const float MaxHeightRatio = 0.9f;

    /// <summary>Width of most cards. Together with the margins it determines when a window counts as wide.</summary>
    private const float DefaultWidth = 940;
    private const float Margin = 70;

    /// <summary>Minimum space above an emblem and its rays.</summary>
    private const float EmblemMargin = 24;

    /// <summary>Minimum space between a card and the banner.</summary>
    private const float Gap = 8;

    /// <summary>Returns the area of a popup's card on the canvas, or null if the popup has no card.</summary>
    public static SKRect? FindCard(PopUp popUp) => popUp.Object.Find<CardScaler>()?.Box.CanvasRect;

    public override void Arrange()
    {
        // Arrange the card's rows first, because they determine its height.
        Object.Get<Stack>()?.Arrange();
        var room = Object.Stage!.VisibleRect.Size;
        var size = Box.Size;
        var seen = Box.CanvasRect;

        // Emblems overlap the card's top edge. Measure them relative to the card's current scale, as it may still be
        // animating in.
        var above =
            Object.Children.Where(static child => child.Active).Max(child => seen.Top - TopOf(child))
            * size.Y
            / seen.Height;
        var height = Math.Max(size.Y / MaxHeightRatio, size.Y + (2 * (above + EmblemMargin)));
        var scale = Math.Clamp(
            Math.Min((room.Width - (2 * Margin)) / Math.Max(size.X, DefaultWidth), room.Height / height),
            1,
            MaxScale
        );
        Box.Scale = new(BannerAdsManager.Instance.IsBannerShowing ? Math.Min(scale, MaxScaleAboveBanner()) : scale);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Subscribe(Arrange, on => Object.Stage!.Resized += on, off => Object.Stage!.Resized -= off);
        var banners = BannerAdsManager.Instance;
        Subscribe(OnBannerToggle, on => banners.OnBannerToggle += on, off => banners.OnBannerToggle -= off);
    }

    /// <summary>Returns the canvas position of a part's upper edge, including the rays around an emblem.</summary>
    private static float TopOf(SceneObject part) =>
        part.Find<Rays>() is { } rays
            ? rays.Box.CanvasCenter.Y - (rays.Reach * rays.Box.CanvasRect.Height / rays.Box.Height)
            : part.Box.CanvasRect.Top;

    /// <summary>
    /// Returns the largest scale at which the card stays above the ad banner. Only the part below the card's pivot
    /// counts, because the card is scaled around it.
    /// </summary>
    private float MaxScaleAboveBanner()
    {
        var pivotAboveFoot = (Box.Anchor.Min.Y * Object.Parent!.Box.Height) + Box.Position.Y;
        return (pivotAboveFoot - AdNetwork.Instance.BannerHeight - Gap) / (Box.Pivot.Y * Box.Size.Y);
    }

    private void OnBannerToggle(bool isShowing) => Arrange();
}
