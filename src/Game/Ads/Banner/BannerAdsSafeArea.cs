namespace Lexora.Services;

/// <summary>Keeps what lies in its box above the banner, for as long as there is one. The board looks after itself.</summary>
public sealed class BannerAdsSafeArea : Component
{
    private bool _isBannerShowing;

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
        (Box.Size, Box.Position) = (new(0, -height), new(0, height / 2));
    }
}
