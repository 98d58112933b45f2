namespace Lexora.Mediation.Tests;

/// <summary>A house advert is loaded and shown by a network that does wrong whatever it can.</summary>
public sealed class NetworkTests : StageTest
{
    private static readonly MediationScenario Well = new()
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
        network = new(Well, screen);
        sdk = new(network, screen);
        foreach (var ads in (IFullscreenAds[])[sdk.Interstitials, sdk.RewardedAds])
        {
            ads.Loaded += (id, _) => Told.Add($"{id} loaded");
            ads.LoadFailed += (id, _) => Told.Add($"{id} not loaded");
            ads.Displayed += (id, _) => Told.Add($"{id} displayed");
            ads.RevenuePaid += (id, _) => Told.Add($"{id} paid");
            ads.RewardReceived += (id, _, _) => Told.Add($"{id} reward");
            ads.Hidden += (id, _) => Told.Add($"{id} hidden");
            ads.DisplayFailed += (id, _, _) => Told.Add($"{id} not displayed");
        }

        sdk.Initialize();
        Run(2);
    }

    public static TheoryData<string, string> Faults =>
        [
            .. from operation in (string[])["load", "isReady", "show", "displayed", "revenue", "reward", "hidden", "*"]
            from way in (string[])["fails", "refuses", "throws", "silent", "late"]
            select (operation, way),
        ];

    [Fact]
    public void A_show_is_told_in_its_order_and_never_within_the_call()
    {
        sdk.RewardedAds.Load("r");
        Assert.Empty(Told);
        Run(2);
        sdk.RewardedAds.Show("r", "hint");
        Assert.Equal(["r loaded"], Told);
        Run(7);

        Assert.Equal(["r loaded", "r displayed", "r paid", "r reward", "r hidden"], Told);
        Assert.False(sdk.RewardedAds.IsReady("r"));
    }

    [Theory]
    [MemberData(nameof(Faults))]
    public void Whatever_goes_wrong_each_load_and_show_has_one_end_and_what_was_earned_is_paid(
        string operation,
        string way
    )
    {
        foreach (var isPatient in (bool[])[true, false])
        {
            viewer.IsPatient = isPatient;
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
                Told.Clear();
                var watched = viewer.Watched;
                network.Scenario = isLoadedBefore ? Well : Spoilt(operation, way);
                ads.Load(id);
                Run(40);
                network.Scenario = Spoilt(operation, way);
                ads.Show(id);
                Run(60);

                Assert.Single(Told, word => word == $"{id} loaded" || word == $"{id} not loaded");
                Assert.Single(Told, word => word == $"{id} hidden" || word == $"{id} not displayed");
                Assert.Equal(viewer.Watched - watched, Told.Count(word => word == $"{id} reward"));
            }
        }

        // And adverts come back when the network is well.
        network.Scenario = Well;
        Told.Clear();
        sdk.Interstitials.Load("i");
        Run(2);
        sdk.Interstitials.Show("i");
        Run(7);
        Assert.Equal(["i loaded", "i displayed", "i paid", "i hidden"], Told);
    }

    [Fact]
    public void The_screen_no_longer_opens_for_an_advert_that_was_given_up()
    {
        sdk.Interstitials.Load("i");
        Run(2);
        network.Scenario = Spoilt("show", "late");
        sdk.Interstitials.Show("i");
        Run(3.1);
        Assert.Equal("i not displayed", Told[^1]);

        Run(20);
        Assert.False(viewer.IsTaken);
        Assert.Equal("i not displayed", Told[^1]);
    }

    [Fact]
    public void An_advert_grows_too_old()
    {
        sdk.Interstitials.Load("i");
        Run(2);
        Time.Advance(Well.Expiry);
        Assert.False(sdk.Interstitials.IsReady("i"));
        sdk.Interstitials.Show("i");
        Run();
        Run();

        Assert.Equal(["i loaded", "i not displayed"], Told);
    }

    [Fact]
    public void A_banner_makes_room_for_the_next_and_a_second_one_replaces_the_first()
    {
        sdk.Banners.Loaded += (id, _) => Told.Add($"{id} loaded");
        sdk.Banners.Create("b", BannerPosition.BottomCenter);
        sdk.Banners.Create("b", BannerPosition.BottomCenter);
        Run(2);
        Assert.Equal(["b loaded"], Told);
        Assert.Null(viewer.Banner);

        sdk.Banners.Show("b");
        Run(0.1);
        Assert.NotNull(viewer.Banner);
        Run(Well.BannerRefresh * 2.5);
        Assert.Equal(3, Told.Count);

        sdk.Banners.Hide("b");
        Run(Well.BannerRefresh * 2.5);
        Assert.Null(viewer.Banner);
        Assert.Equal(3, Told.Count);
    }

    [Fact]
    public void Only_adverts_that_suit_the_player_take_turns()
    {
        network.Scenario = Well with { IsEligible = static ad => ad.Id == "second" };
        sdk.Banners.Create("b", BannerPosition.BottomCenter);
        Run(2);
        sdk.Banners.Show("b");
        for (var turn = 0; turn < 3; turn++)
        {
            Run(Well.BannerRefresh);
            Assert.Equal("second", viewer.Banner);
        }
    }

    [Theory]
    [InlineData("fails", 2)]
    [InlineData("throws", 2)]
    [InlineData("silent", 31)]
    public void A_banner_and_an_offer_that_do_not_come_fail(string way, double seconds)
    {
        network.Scenario = Spoilt("*", way);
        sdk.Banners.LoadFailed += (_, _) => Told.Add("banner");
        sdk.Banners.Create("b", BannerPosition.BottomCenter);
        new ReliablePreBid(network.PreBid).Request(
            new(PreBidFormat.Video, "slot", "MAX"),
            _ => Told.Add("offer"),
            _ => Told.Add("no offer")
        );
        Run(seconds);

        Assert.Equal(["banner", "no offer"], Told.Order());
    }

    private static MediationScenario Spoilt(string operation, string way) =>
        Well with
        {
            Faults = new()
            {
                [operation] = new()
                {
                    Fails = way == "fails",
                    Refuses = way == "refuses",
                    Throws = way == "throws",
                    Silent = way == "silent",
                    Delay = way == "late" ? 20 : null,
                },
            },
        };
}
