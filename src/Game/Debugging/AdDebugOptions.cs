namespace Lexora.Services;

/// <summary>Debug options that show ads immediately and control the ad-free grace periods.</summary>
public sealed class AdDebugOptions : IDebugOptions
{
    private const string Ads = "Ads";
    private const string AdGrace = "Ad Grace";

    public IEnumerable<DebugOption> Options =>
        [
            new DebugAction(Ads, "Open Max Debugger", 10, static () =>
                ShowLogOutput(AdNetwork.Instance.Sdk.ShowMediationDebugger)
            ),
            new DebugAction(Ads, "Open Creative Debugger", 10, static () =>
                ShowLogOutput(AdNetwork.Instance.Sdk.ShowCreativeDebugger)
            ),
            new DebugAction(Ads, "Show Banner", 10, ShowBanner),
            new DebugAction(Ads, "Show Interstitial", 10, static () =>
                Halcyra.ShowInterstitialAd(AdsManager.PLAY_BUTTON_INT_AD_PLACEMENT)
            )
            {
                HidesPanel = true,
            },
            new DebugAction(Ads, "Show Rewarded", 10, static () =>
                Halcyra.ShowRewardedAd(AdsManager.HINT_REWARDED_AD_PLACEMENT)
            )
            {
                HidesPanel = true,
            },
            new DebugAction(AdGrace, "Print Status", 3, static () =>
                ShowLogOutput(AdGracePeriodManager.Instance.RunDebugPrintStatus)
            ),
            new DebugAction(AdGrace, "Reset Save Data", 4, AdGracePeriodManager.Instance.RunDebugResetSaveData),
            new DebugAction(AdGrace, "Simulate Rewarded Ad", 5, static () =>
                ShowLogOutput(AdGracePeriodManager.Instance.RunDebugSimulateRewardedAdWatch)
            ),
            new DebugAction(AdGrace, "Simulate Purchase", 6, static () =>
                ShowLogOutput(AdGracePeriodManager.Instance.RunDebugSimulatePurchase)
            ),
        ];

    private static void ShowBanner()
    {
        Halcyra.ShowBannerAd(AdsManager.BANNER_AD_PLACEMENT);
        BannerAdsManager.Instance.TestShowBanner();
    }

    /// <summary>Runs an action and shows the log messages that it writes.</summary>
    private static void ShowLogOutput(Action write)
    {
        var lines = new List<string>();
        Log.LineWritten += Listen;
        write();
        Log.LineWritten -= Listen;
        DebugService.ShowMessage(string.Join('\n', lines.DefaultIfEmpty("Nothing yet")));

        void Listen(LogLevel level, string line) => lines.Add(line[(line.IndexOfAny([']', '>']) + 1)..].Trim());
    }
}
