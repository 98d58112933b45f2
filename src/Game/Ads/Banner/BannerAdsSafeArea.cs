namespace Lexora.Services;

/// <summary>Lifts the foot of its box above the banner, for as long as there is one, and with it what holds on to that. The board looks after itself.</summary>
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
        var more = height - appliedHeight;
        appliedHeight = height;
        (Box.Size, Box.Position) = (Box.Size - new Vector2(0, more), Box.Position + new Vector2(0, more / 2));
    }
}
