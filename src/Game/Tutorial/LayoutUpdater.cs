namespace Lexora.FTUE;

/// <summary>Lets a bubble aim anew when what it points at may have moved: with the window and the banner, and while the screen below comes to rest.</summary>
/// <param name="speaker">It follows while this is enabled.</param>
internal sealed class LayoutUpdater(Component speaker, Action aim)
{
    /// <summary>Seconds in which everything has come to its place.</summary>
    private const double SettleTime = 2;

    private Routine? updating;

    public void Begin()
    {
        speaker.Object.Stage!.Resized += UpdateTwice;
        BannerAdsManager.Instance.OnBannerToggle += OnBannerToggle;
        UpdateUntilSettled();
    }

    /// <summary>Also when the screen below has changed.</summary>
    public void UpdateUntilSettled()
    {
        updating?.Stop();
        updating = speaker.Run(async token =>
        {
            for (var end = Clock.Frame + SettleTime; Clock.Frame < end; )
            {
                await Frame.End(token);
                aim();
                await Frame.Next(token);
            }
        });
    }

    public void End()
    {
        speaker.Object.Stage!.Resized -= UpdateTwice;
        BannerAdsManager.Instance?.OnBannerToggle -= OnBannerToggle;
    }

    private void OnBannerToggle(bool isShowing) => UpdateTwice();

    /// <summary>At once, and when everybody else has heard of it too.</summary>
    private void UpdateTwice()
    {
        aim();
        speaker.Run(async token =>
        {
            await Frame.End(token);
            aim();
        });
    }
}
