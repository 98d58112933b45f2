namespace Lexora.Popups;

/// <summary>
/// Lets a card grow where the window has room beside it, so that its small print can be read there too. It ends above a banner.
/// </summary>
public sealed class CardScaler : LayoutGroup
{
    private const float MaxScale = 1.35f;
    private const float MaxHeightRatio = 0.9f;

    /// <summary>The width of most cards with what is left free beside them: a window that has no more than that is not wide.</summary>
    private const float DefaultWidth = 940;
    private const float Margin = 70;

    /// <summary>Above an emblem and its rays.</summary>
    private const float EmblemMargin = 24;

    /// <summary>Between a card and a banner.</summary>
    private const float Gap = 8;

    public override void Arrange()
    {
        // Rows make the card as high as it is.
        Object.Get<Stack>()?.Arrange();
        var (room, size, seen) = (Object.Stage!.VisibleRect.Size, Box.Size, Box.CanvasRect);

        // Emblems stand half above their card, which may be on its way in and smaller.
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
        Object.Stage!.Resized += Arrange;
        BannerAdsManager.Instance.OnBannerToggle += OnBannerToggle;
    }

    protected override void OnDisabled()
    {
        Object.Stage!.Resized -= Arrange;
        BannerAdsManager.Instance?.OnBannerToggle -= OnBannerToggle;
    }

    /// <summary>Where a part begins on the canvas, with the rays around it.</summary>
    private static float TopOf(SceneObject part) =>
        part.Find<Rays>() is { } rays
            ? rays.Box.CanvasCenter.Y - (rays.Reach * rays.Box.CanvasRect.Height / rays.Box.Height)
            : part.Box.CanvasRect.Top;

    /// <summary>A card grows from its pivot, and what lies below that must fit above the banner.</summary>
    private float MaxScaleAboveBanner()
    {
        var pivotAboveFoot = (Box.Anchor.Min.Y * Object.Parent!.Box.Height) + Box.Position.Y;
        return (pivotAboveFoot - AdNetwork.Instance.BannerHeight - Gap) / (Box.Pivot.Y * Box.Size.Y);
    }

    private void OnBannerToggle(bool isShowing) => Arrange();
}
