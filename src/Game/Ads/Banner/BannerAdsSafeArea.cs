namespace Lexora.Services;

/// <summary>
/// Raises the bottom of its box above the banner while one is visible. The board handles this itself.
/// </summary>
public sealed class BannerAdsSafeArea : Component
{
    private bool _isBannerShowing;
    private float appliedHeight;

    protected override void OnEnabled()
    {
        Object.Stage!.Resized += UpdateSafeArea;
        BannerAdsManager.Instance.OnBannerToggle += OnBannerToggle;
        OnBannerToggle(BannerAdsManager.Instance.IsBannerShowing);
    }

    protected override void OnDisabled()
    {
        Object.Stage?.Resized -= UpdateSafeArea;
        BannerAdsManager.Instance?.OnBannerToggle -= OnBannerToggle;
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
