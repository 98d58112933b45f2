namespace Lexora.FTUE;

/// <summary>
/// Updates the layout of a tutorial when its targets may have moved: after a resize, when a banner appears or
/// disappears, and while the screen behind the tutorial is still animating in.
/// </summary>
/// <param name="owner">The tutorial. It must call <see cref="Stop"/> when it is disabled.</param>
internal sealed class LayoutUpdater(Component owner, Action updateLayout)
{
    /// <summary>Seconds after which the opening animations of the screen behind the tutorial have ended.</summary>
    private const double SettleTime = 2;

    private Routine? updating;

    public void Start()
    {
        owner.Object.Stage!.Resized += UpdateTwice;
        BannerAdsManager.Instance.OnBannerToggle += OnBannerToggle;
        UpdateUntilSettled();
    }

    /// <summary>
    /// Updates the layout in every frame until the opening animations of the screen behind the tutorial have ended.
    /// </summary>
    public void UpdateUntilSettled()
    {
        updating?.Stop();
        updating = owner.Run(async token =>
        {
            for (var end = Clock.Frame + SettleTime; Clock.Frame < end; )
            {
                await Frame.End(token);
                updateLayout();
                await Frame.Next(token);
            }
        });
    }

    public void Stop()
    {
        owner.Object.Stage!.Resized -= UpdateTwice;
        BannerAdsManager.Instance?.OnBannerToggle -= OnBannerToggle;
    }

    private void OnBannerToggle(bool isShowing) => UpdateTwice();

    /// <summary>
    /// Updates the layout now and at the end of the frame, when all other handlers of the event have run.
    /// </summary>
    private void UpdateTwice()
    {
        updateLayout();
        owner.Run(async token =>
        {
            await Frame.End(token);
            updateLayout();
        });
    }
}
