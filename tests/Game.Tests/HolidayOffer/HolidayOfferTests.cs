using Lexora.Game.Tests.Economy;

namespace Lexora.Game.Tests.HolidayOffer;

public sealed class HolidayOfferTests : ShopTest
{
    /// <summary>The clock of the tests begins on 5 January 2026.</summary>
    private const string Offer = """
        {
            "eventID": "offer_test", "addressablesKey": "OfferArt/winter", "dailyFrequency": "0", "offerDiscount": "30",
            "startDateUtc": "2026-01-01T00:00:00Z", "endDateUtc": "2026-01-06T00:00:00Z"
        }
        """;

    private static HolidayOfferService Service => HolidayOfferService.Instance;

    private bool IsDoorShown =>
        game.Screen.Stage.FindAll<HolidayOfferFloatingButton>().Single().Get<LobbyButton>()!.IsShown;

    [Fact]
    public void Once_bought_it_never_returns()
    {
        ComeToOffer();
        game.WaitFor(PopUpsManager.IsOpen<HolidayOfferPopup>, "the offer");

        // This press was meant for something else.
        game.Wait(0.5);
        game.Tap("$6.99");
        game.Wait(0.5);
        Assert.False(PopUpsManager.IsOpen<PurchaseSheet>());
        Assert.Contains("$9.99", game.Texts);
        Assert.Contains("-30%", game.Texts);
        Assert.True(IsDoorShown);
        var hints = SaveManager.Hints;

        game.Tap("$6.99");
        game.WaitFor(PopUpsManager.IsOpen<PurchaseSheet>, "the sheet");
        game.Wait(0.5);
        game.Tap("Buy for $6.99");
        game.Wait(0.5);
        Assert.Contains("Thank you!", game.Texts);
        game.Wait(4);
        Assert.False(PopUpsManager.IsOpen<HolidayOfferPopup>());
        Assert.Equal((false, false), (Service.IsActive, IsDoorShown));
        Assert.True(SaveManager.Hints > hints);

        files.Kill(game);
        Start();
        ComeToOffer();
        game.Wait(2);
        Assert.Equal((false, false), (Service.IsActive, IsDoorShown));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void It_opens_by_itself_once_and_behind_its_door_until_its_time_is_up()
    {
        ComeToOffer();
        game.WaitFor(PopUpsManager.IsOpen<HolidayOfferPopup>, "the offer");
        game.Wait(1);
        game.Screen.PressBack();
        game.Wait(1);
        game.GoTo(ScreenType.Gameplay);
        game.GoTo(ScreenType.MainMenu);
        game.Wait(2);
        Assert.False(PopUpsManager.IsOpen<HolidayOfferPopup>());

        game.Tap("Offer");
        game.Wait(0.5);
        Assert.True(PopUpsManager.IsOpen<HolidayOfferPopup>());
        game.Wait((float)Service.TimeLeft.TotalSeconds % 60);
        CalendarOffset.Days++;
        game.Wait(62);
        Assert.Equal((false, false), (Service.IsActive, IsDoorShown));
        Assert.False(PopUpsManager.IsOpen<HolidayOfferPopup>());
        Assert.False(DLCArtService.Instance.IsReady(Service.EventID));
    }

    [Fact]
    public void A_clock_that_is_ahead_for_a_moment_ends_it_for_that_moment()
    {
        ComeToOffer();
        CalendarOffset.Days += 30;
        game.Wait(1);
        Assert.Equal((false, false), (Service.IsActive, IsDoorShown));
        CalendarOffset.Days -= 30;
        game.WaitFor(static () => Service.IsActive, "the offer");
        Assert.True(IsDoorShown);
    }

    [Fact]
    public void It_waits_for_art_that_comes_a_moment_later()
    {
        var (host, arrival) = (Web.LocalHosts[ContentHostSettings.Here], new TaskCompletionSource());
        Web.LocalHosts[ContentHostSettings.Here] = () => new LateHost(host(), arrival.Task);
        BringOffer();
        game.GoTo(ScreenType.MainMenu);
        Web.LocalHosts[ContentHostSettings.Here] = host;
        Assert.False(PopUpsManager.IsOpen<HolidayOfferPopup>());

        // Nobody stands in the dark for it.
        game.Open(PopUpType.Settings).Close();
        game.Wait(0.4);
        Assert.Equal(0, Sight.SeenPart.Darkness(game.Screen.Stage));

        // What the player has opened meanwhile comes first.
        var settings = game.Open(PopUpType.Settings);
        arrival.SetResult();
        game.Wait(1);
        Assert.False(PopUpsManager.IsOpen<HolidayOfferPopup>());
        settings.Close();
        game.Wait(1);
        Assert.True(PopUpsManager.IsOpen<HolidayOfferPopup>());
    }

    [Fact]
    public void Each_link_that_leads_to_it_opens_it_once()
    {
        ComeToOffer();
        Close();
        FollowLink();
        Close();
        game.GoTo(ScreenType.Gameplay);
        FollowLink();
        game.Wait(2);
        Assert.False(PopUpsManager.IsOpen<HolidayOfferPopup>());

        game.GoTo(ScreenType.MainMenu);
        Close();

        void FollowLink() =>
            _ = game.Screen.Stage.NotifyReopened(
                $"{DeepLinkController.Instance.appIdentifier}://offers?target=holiday_offer"
            );

        void Close()
        {
            game.WaitFor(PopUpsManager.IsOpen<HolidayOfferPopup>, "the offer");
            game.Wait(1);
            game.Screen.PressBack();
            game.Wait(3);
            Assert.False(PopUpsManager.IsOpen<HolidayOfferPopup>());
        }
    }

    [Fact]
    public void A_purchase_that_is_confirmed_late_does_not_take_the_next_offer_away()
    {
        ComeToOffer();
        game.WaitFor(PopUpsManager.IsOpen<HolidayOfferPopup>, "the offer");
        ConfigController
            .Instance.GetConfig<HolidayOfferSettings>()
            .ApplyJson(Offer.Replace("offer_test", "offer_next", StringComparison.Ordinal));

        Service.ProcessPurchaseSucceeded();
        Assert.False(PlayerSave.Instance.HolidayOfferData.GetOrCreateState("offer_next").purchased);
    }

    private void ComeToOffer()
    {
        BringOffer();
        var state = PlayerSave.Instance.HolidayOfferData.GetOrCreateState(Service.EventID);
        game.WaitFor(() => state.purchased || DLCArtService.Instance.IsReady(Service.EventID), "the art of the offer");
        game.GoTo(ScreenType.MainMenu);
    }

    private void BringOffer()
    {
        var settings = ConfigController.Instance.GetConfig<GameplaySettings>();
        settings.dailyGoals = settings.progressBarGift = settings.dailyChallenges = 0;
        ConfigController.Instance.GetConfig<HolidayOfferSettings>().ApplyJson(Offer);
        game.Open(settings.holidayOffer);
    }

    private sealed class LateHost(HttpMessageHandler host, Task arrival) : DelegatingHandler(host)
    {
        protected override async Task<HttpResponseMessage> SendAsync(
            HttpRequestMessage request,
            CancellationToken token
        )
        {
            await arrival;
            return await base.SendAsync(request, token);
        }
    }
}
