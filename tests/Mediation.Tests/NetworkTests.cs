/*
 * Drives a SimulatedNetwork through the ReliableSdk around it and checks that each request for an
 * ad ends in exactly one result. The constructor connects both to the same screen, turns each
 * fullscreen ad event into a word in Received, and initializes the SDK without faults. Tests then
 * replace network.Scenario, make calls and let simulated seconds pass with Run, because events
 * arrive only while it runs. The Viewer stands for the player: it knows what is on the screen and
 * which ads were watched to the end.
 */
namespace Lexora.Mediation.Tests;

/// <summary>Tests that ads load and show correctly while the simulated ad network has faults.</summary>
public sealed class NetworkTests : StageTest
{
    /// <summary>
    /// Shared by all tests and never changed. Tests derive their own scenarios from it using
    /// "with".
    /// </summary>
    private static readonly MediationScenario WithoutFaults = new()
    {
        FullscreenAds = [new("tea", "🍵"), new("canoe", "🛶")],
        Banners = [new("first", "1"), new("second", "2")],
    };

    private readonly Viewer viewer = new();
    private readonly SimulatedNetwork network;
    private readonly ReliableSdk sdk;

    public NetworkTests()
    {
        var screen = new ReliableScreen(viewer);
        network = new(WithoutFaults, screen);
        sdk = new(network, screen);
        foreach (var ads in (IFullscreenAds[])[sdk.Interstitials, sdk.RewardedAds])
        {
            ads.Loaded += (id, _) => Received.Add($"{id} loaded");
            ads.LoadFailed += (id, _) => Received.Add($"{id} not loaded");
            ads.Displayed += (id, _) => Received.Add($"{id} displayed");
            ads.RevenuePaid += (id, _) => Received.Add($"{id} paid");
            ads.RewardReceived += (id, _, _) => Received.Add($"{id} reward");
            ads.Hidden += (id, _) => Received.Add($"{id} hidden");
            ads.DisplayFailed += (id, _, _) => Received.Add($"{id} not displayed");
        }

        // The handlers are attached before this, so no event is missed. The run completes the
        // initialization before a test makes its first call.
        sdk.Initialize();
        Run(2);
    }

    /// <summary>
    /// Eight operations with five faults each make 40 cases. The names of the faults must match
    /// those in WithFault, where an unknown name results in no fault.
    /// </summary>
    public static TheoryData<string, string> Faults =>
        [
            .. from operation in (string[])["load", "isReady", "show", "displayed", "revenue", "reward", "hidden", "*"]
            from fault in (string[])["fails", "refuses", "throws", "silent", "late"]
            select (operation, fault),
        ];

    [Fact]
    public void Ad_events_arrive_in_order_and_never_within_the_call_that_causes_them()
    {
        sdk.RewardedAds.Load("r");
        Assert.Empty(Received);
        Run(2);
        sdk.RewardedAds.Show("r", "hint");
        // Neither Load nor Show adds a word by itself. The events of the ad follow in the next
        // run.
        Assert.Equal(["r loaded"], Received);
        Run(7);

        Assert.Equal(["r loaded", "r displayed", "r paid", "r reward", "r hidden"], Received);
        // An ad can be shown once and must then be loaded again.
        Assert.False(sdk.RewardedAds.IsReady("r"));
    }

    [Theory]
    [MemberData(nameof(Faults))]
    public void Ad_network_fault_does_not_lose_or_duplicate_the_result_of_an_ad(string operation, string fault)
    {
        foreach (var watchesToEnd in (bool[])[true, false])
        {
            viewer.WatchesToEnd = watchesToEnd;
            // The IDs "r" and "i" load without faults and meet the fault only when shown, while
            // "r2" and "i2" meet it in both steps. All eight rounds use the same SDK, so anything
            // left over from one round would disturb the next.
            foreach (
                var (isLoadedBefore, ads, id) in ((bool, IFullscreenAds, string)[])
                    [
                        (true, sdk.RewardedAds, "r"),
                        (false, sdk.RewardedAds, "r2"),
                        (true, sdk.Interstitials, "i"),
                        (false, sdk.Interstitials, "i2"),
                    ]
            )
            {
                Received.Clear();
                var watched = viewer.Watched;
                network.Scenario = isLoadedBefore ? WithoutFaults : WithFault(operation, fault);
                ads.Load(id);
                // Long enough for a late response, which takes 20 seconds, and for the timeout of
                // a silent one.
                Run(40);
                network.Scenario = WithFault(operation, fault);
                // Called even if loading failed. Showing an ad that isn't there must still end
                // with "not displayed".
                ads.Show(id);
                Run(60);

                Assert.Single(Received, word => word == $"{id} loaded" || word == $"{id} not loaded");
                Assert.Single(Received, word => word == $"{id} hidden" || word == $"{id} not displayed");
                // The reward must match what the viewer did: one for an ad watched to the end and
                // none otherwise, even if the network lost or delayed its own message.
                Assert.Equal(viewer.Watched - watched, Received.Count(word => word == $"{id} reward"));
            }
        }

        // Ads work again as soon as the network has no more faults.
        network.Scenario = WithoutFaults;
        Received.Clear();
        sdk.Interstitials.Load("i");
        Run(2);
        sdk.Interstitials.Show("i");
        Run(7);
        Assert.Equal(["i loaded", "i displayed", "i paid", "i hidden"], Received);
    }

    [Fact]
    public void Ad_that_opens_after_its_timeout_is_not_shown()
    {
        sdk.Interstitials.Load("i");
        Run(2);
        network.Scenario = WithFault("show", "late");
        sdk.Interstitials.Show("i");
        // The timeout has passed after 3.1 seconds, while the network opens the ad only after 20.
        Run(3.1);
        Assert.Equal("i not displayed", Received[^1]);

        // Passes the moment at which the late ad opens, 23.1 seconds after the call in total. It
        // must neither cover the screen nor add another event.
        Run(20);
        Assert.False(viewer.IsCovered);
        Assert.Equal("i not displayed", Received[^1]);
    }

    [Fact]
    public void Expired_ad_is_not_ready_and_cannot_be_shown()
    {
        sdk.Interstitials.Load("i");
        Run(2);
        // The ad was loaded before this, so it is at least as old as the expiry time afterwards.
        Time.Advance(WithoutFaults.Expiry);
        Assert.False(sdk.Interstitials.IsReady("i"));
        sdk.Interstitials.Show("i");
        Run();
        Run();

        Assert.Equal(["i loaded", "i not displayed"], Received);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Visible_banner_ad_is_refreshed_regularly_until_it_is_hidden_or_removed(bool isRemoved)
    {
        sdk.Banners.Loaded += (id, _) => Received.Add($"{id} loaded");
        sdk.Banners.Create("b", BannerPosition.BottomCenter);
        // Creating the same banner twice is intended: the second call must not cause a second
        // load.
        sdk.Banners.Create("b", BannerPosition.BottomCenter);
        Run(2);
        Assert.Equal(["b loaded"], Received);
        // A created banner is loaded but stays invisible until Show is called.
        Assert.Null(viewer.Banner);

        sdk.Banners.Show("b");
        Run(0.1);
        Assert.NotNull(viewer.Banner);
        // Two and a half intervals contain two refreshes, which make 3 loads with the first one.
        // The extra half keeps the check away from the moment of a refresh.
        Run(WithoutFaults.BannerRefresh * 2.5);
        Assert.Equal(3, Received.Count);

        if (isRemoved)
        {
            sdk.Banners.Destroy("b");
        }
        else
        {
            sdk.Banners.Hide("b");
        }

        // Two more refreshes would fall into this time if the banner were still active, so the
        // count must stay at 3 whether it was hidden or destroyed.
        Run(WithoutFaults.BannerRefresh * 2.5);
        Assert.Null(viewer.Banner);
        Assert.Equal(3, Received.Count);
    }

    [Fact]
    public void Banner_ad_is_shown_only_if_it_is_eligible_for_the_player()
    {
        network.Scenario = WithoutFaults with { IsEligible = static ad => ad.Id == "second" };
        sdk.Banners.Create("b", BannerPosition.BottomCenter);
        Run(2);
        sdk.Banners.Show("b");
        // Checks after each of three refreshes, so that the first banner, which isn't eligible,
        // would have several chances to appear.
        for (var turn = 0; turn < 3; turn++)
        {
            Run(WithoutFaults.BannerRefresh);
            Assert.Equal("second", viewer.Banner);
        }
    }

    /// <summary>
    /// A failure or an exception is reported within 2 seconds. A silent network gives no sign, so
    /// only the timeout ends the request, which takes up to 31 seconds.
    /// </summary>
    [Theory]
    [InlineData("fails", 2)]
    [InlineData("throws", 2)]
    [InlineData("silent", 31)]
    public void Failed_request_for_a_banner_ad_or_a_bid_reports_the_failure(string fault, double seconds)
    {
        network.Scenario = WithFault("*", fault);
        sdk.Banners.LoadFailed += (_, _) => Received.Add("banner");
        sdk.Banners.Create("b", BannerPosition.BottomCenter);
        new ReliablePreBid(network.PreBid).Request(
            new(PreBidFormat.Video, "slot", "MAX"),
            _ => Received.Add("bid"),
            _ => Received.Add("no bid")
        );
        Run(seconds);

        // Sorted because the two requests are independent and may fail in either order. The
        // comparison also rules out a second report of the same failure.
        Assert.Equal(["banner", "no bid"], Received.Order());
    }

    /// <summary>
    /// Sets the one property that belongs to the fault and leaves the others off. "late" stands for
    /// a delay of 20 seconds, longer than the timeout for showing an ad.
    /// </summary>
    private static MediationScenario WithFault(string operation, string fault) =>
        WithoutFaults with
        {
            Faults = new()
            {
                [operation] = new()
                {
                    Fails = fault == "fails",
                    Refuses = fault == "refuses",
                    Throws = fault == "throws",
                    Silent = fault == "silent",
                    Delay = fault == "late" ? 20 : null,
                },
            },
        };
}
