namespace Lexora.FTUE;

/// <summary>Lets a bubble aim anew when what it points at may have moved: with the window and the banner, and while the screen below comes to rest.</summary>
/// <param name="speaker">It follows while this is enabled.</param>
internal sealed class Follower(Component speaker, Action aim)
{
    /// <summary>Seconds in which everything has come to its place.</summary>
    private const double Arrival = 2;

    private Routine? following;

    public void Begin()
    {
        speaker.Object.Stage!.Resized += AimTwice;
        BannerAdsManager.Instance.OnBannerToggle += OnBannerToggle;
        Follow();
    }

    /// <summary>Also when the screen below has changed.</summary>
    public void Follow()
    {
        following?.Stop();
        following = speaker.Run(async token =>
        {
            for (var end = Clock.Frame + Arrival; Clock.Frame < end; )
            {
                await Frame.End(token);
                aim();
                await Frame.Next(token);
            }
        });
    }

    public void End()
    {
        speaker.Object.Stage!.Resized -= AimTwice;
        BannerAdsManager.Instance?.OnBannerToggle -= OnBannerToggle;
    }

    private void OnBannerToggle(bool isShowing) => AimTwice();

    /// <summary>At once, and when everybody else has heard of it too.</summary>
    private void AimTwice()
    {
        aim();
        speaker.Run(async token =>
        {
            await Frame.End(token);
            aim();
        });
    }
}
