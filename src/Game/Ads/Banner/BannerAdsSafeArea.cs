namespace Lexora.Services;

/// <summary>
/// Moves the bottom edge of its box above the banner while a banner is visible. The board doesn't need this component,
/// because it reserves the space itself.
/// </summary>
public sealed class BannerAdsSafeArea : Component
{
    private bool _isBannerShowing;
    private float appliedHeight;

    protected override void OnEnabled()
    {
        Subscribe(UpdateSafeArea, on => Object.Stage!.Resized += on, off => Object.Stage!.Resized -= off);
        var banners = BannerAdsManager.Instance;
        Subscribe(OnBannerToggle, on => banners.OnBannerToggle += on, off => banners.OnBannerToggle -= off);
        OnBannerToggle(BannerAdsManager.Instance.IsBannerShowing);
    }

    private void OnBannerToggle(bool isShowing)
    {
        _isBannerShowing = isShowing;
        UpdateSafeArea();
    }

    private void UpdateSafeArea()
    {
        var height = _isBannerShowing ? AdNetwork.Instance.BannerHeight : 0;
        var difference = height - appliedHeight;
        appliedHeight = height;
        Box.Size -= new Vector2(0, difference);
        Box.Position += new Vector2(0, difference / 2);
    }
}
