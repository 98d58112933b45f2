/*
 * Follows a timed offer from its settings through the loading of its artwork to the popup in the
 * lobby, the purchase and the end. BringOffer applies the settings and opens the unlocking level;
 * ComeToOffer also waits for the artwork and enters the lobby, where the popup may open by itself.
 * Close and FollowLink then act on the popup like a player. Tests move the date with
 * CalendarOffset, while game.Wait lets the game notice the change. The running game and its files
 * come from ShopTest.
 */
using Lexora.Game.Tests.Economy;

namespace Lexora.Game.Tests.HolidayOffer;

public sealed class HolidayOfferTests : ShopTest
{
    /// <summary>An offer that is active on 5 January 2026, when the test clock starts.</summary>
    private const string Offer = """
        {
            "eventID": "offer_test", "addressablesKey": "OfferArt/winter", "dailyFrequency": "0", "offerDiscount": "30",
            "startDateUtc": "2026-01-01T00:00:00Z", "endDateUtc": "2026-01-06T00:00:00Z"
        }
        """;

    private static HolidayOfferService Service => HolidayOfferService.Instance;

    /// <summary>
    /// Single requires exactly one such button on the stage, so its object must exist even while it
    /// is hidden; only IsShown tells whether the player sees it.
    /// </summary>
    private bool IsLobbyButtonShown =>
        game.Screen.Stage.FindAll<HolidayOfferFloatingButton>().Single().Get<LobbyButton>()!.IsShown;

    [Fact]
    public void Purchased_holiday_offer_is_not_shown_again()
    {
        ComeToOffer();
        game.WaitFor(PopUpsManager.IsOpen<HolidayOfferPopup>, "the offer");

        // A press directly after the popup has opened is ignored, because it may have been meant for something else.
        game.Tap("$6.99");
        game.Wait(1);
        Assert.False(PopUpsManager.IsOpen<PurchaseSheet>());
        // The old price stays visible next to the new one. The 30 percent discount fits the two
        // prices: 9.99 × 0.7 = 6.993, shown as $6.99.
        Assert.Contains("$9.99", game.Texts);
        Assert.Contains("-30%", game.Texts);
        Assert.True(IsLobbyButtonShown);
        var hints = SaveManager.Hints;

        game.Tap("$6.99");
        game.WaitFor(PopUpsManager.IsOpen<PurchaseSheet>, "the sheet");
        game.Wait(0.5);
        game.Tap("Buy for $6.99");
        game.Wait(0.5);
        Assert.Contains("Thank you!", game.Texts);
        game.Wait(4);
        Assert.False(PopUpsManager.IsOpen<HolidayOfferPopup>());
        Assert.Equal((false, false), (Service.IsActive, IsLobbyButtonShown));
        Assert.True(SaveManager.Hints > hints);

        // Ends the game and starts another one on the same files, so the purchase must be known
        // from the save and not from memory.
        files.Kill(game);
        Start();
        ComeToOffer();
        game.Wait(2);
        Assert.Equal((false, false), (Service.IsActive, IsLobbyButtonShown));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Holiday_offer_opens_automatically_once_and_stays_available_until_it_ends()
    {
        ComeToOffer();
        game.WaitFor(PopUpsManager.IsOpen<HolidayOfferPopup>, "the offer");
        game.Wait(1);
        game.Screen.PressBack();
        game.Wait(1);
        // Leaving the lobby and coming back would give the offer a second chance to open by
        // itself, which it must not take.
        game.GoTo(ScreenType.Gameplay);
        game.GoTo(ScreenType.MainMenu);
        game.Wait(2);
        Assert.False(PopUpsManager.IsOpen<HolidayOfferPopup>());

        game.Tap("Offer");
        game.Wait(0.5);
        Assert.True(PopUpsManager.IsOpen<HolidayOfferPopup>());
        // Waits out the odd seconds, for example 5 s of 3725 s, so that a whole number of minutes
        // is left. Less than a day remains on 5 January, so one more day passes the end, and the
        // 62 s cover more than a full minute after it.
        game.Wait((float)Service.TimeLeft.TotalSeconds % 60);
        CalendarOffset.Days++;
        game.Wait(62);
        Assert.Equal((false, false), (Service.IsActive, IsLobbyButtonShown));
        Assert.False(PopUpsManager.IsOpen<HolidayOfferPopup>());
        // The end of the offer also has to make its downloaded artwork unavailable.
        Assert.False(DLCArtService.Instance.IsReady(Service.EventID));
    }

    [Fact]
    public void Holiday_offer_returns_after_a_wrong_clock_is_corrected()
    {
        ComeToOffer();
        // Moves the date from 5 January to 4 February, well past the end. The offer must go
        // inactive without being marked as finished for good, or it couldn't return when the date
        // is set back.
        CalendarOffset.Days += 30;
        game.Wait(1);
        Assert.Equal((false, false), (Service.IsActive, IsLobbyButtonShown));
        CalendarOffset.Days -= 30;
        game.WaitFor(static () => Service.IsActive, "the offer");
        Assert.True(IsLobbyButtonShown);
    }

    [Fact]
    public void Holiday_offer_whose_artwork_loads_too_late_opens_at_the_next_visit_to_the_lobby()
    {
        var host = Web.LocalHosts[ContentHostSettings.Here];
        var arrival = new TaskCompletionSource();
        // Wraps the usual content host so that its answers are held back until arrival is
        // completed.
        Web.LocalHosts[ContentHostSettings.Here] = () => new LateHost(host(), arrival.Task);
        // ComeToOffer can't be used here, because it would wait for artwork that is still held
        // back.
        BringOffer();
        game.GoTo(ScreenType.MainMenu);
        // Restored before the first assertion, so that a failure doesn't leave the delaying host
        // to later tests. Handlers created up to now keep waiting for arrival.
        Web.LocalHosts[ContentHostSettings.Here] = host;
        Assert.False(PopUpsManager.IsOpen<HolidayOfferPopup>());

        // The lobby must not be dimmed while the artwork loads.
        game.Open(PopUpType.Settings).Close();
        game.Wait(0.4);
        Assert.Equal(0, Sight.VisibleGraphic.Darkness(game.Screen.Stage));

        // The player may already be about to click Play, so the offer doesn't open anymore.
        arrival.SetResult();
        game.Wait(2);
        Assert.False(PopUpsManager.IsOpen<HolidayOfferPopup>());
        game.GoTo(ScreenType.Gameplay);
        game.GoTo(ScreenType.MainMenu);
        Assert.True(PopUpsManager.IsOpen<HolidayOfferPopup>());
    }

    [Fact]
    public void Holiday_offer_link_followed_during_a_level_opens_the_offer_in_the_lobby()
    {
        ComeToOffer();
        // Closes the automatic popup first, so that the next one can only come from the link.
        Close();
        FollowLink();
        Close();
        game.GoTo(ScreenType.Gameplay);
        FollowLink();
        game.Wait(2);
        Assert.False(PopUpsManager.IsOpen<HolidayOfferPopup>());

        // The link followed in the level must be remembered until now. Close waits for the popup,
        // so it fails if the link was lost.
        game.GoTo(ScreenType.MainMenu);
        Close();
    }

    [Fact]
    public void Holiday_offer_waits_at_its_button_or_for_a_link_if_the_settings_do_not_open_it()
    {
        ComeToOffer(isAutomatic: false);
        game.Wait(3);
        Assert.Equal((true, false), (IsLobbyButtonShown, PopUpsManager.IsOpen<HolidayOfferPopup>()));
        FollowLink();
        Close();
    }

    [Fact]
    public void Holiday_offer_link_followed_while_the_offer_is_open_does_not_open_it_again()
    {
        ComeToOffer();
        game.WaitFor(PopUpsManager.IsOpen<HolidayOfferPopup>, "the offer");
        // The popup is already open. If the link queued a second one, it would appear after the
        // back press and fail the check in Close.
        FollowLink();
        Close();
    }

    [Fact]
    public void Late_purchase_confirmation_is_not_applied_to_the_next_holiday_offer()
    {
        ComeToOffer();
        game.WaitFor(PopUpsManager.IsOpen<HolidayOfferPopup>, "the offer");
        // Replaces the offer by one that differs only in its ID while the popup of the first is
        // still open. The confirmation that follows must not mark the new offer as purchased.
        ConfigController
            .Instance.GetConfig<HolidayOfferSettings>()
            .ApplyJson(Offer.Replace("offer_test", "offer_next", StringComparison.Ordinal));

        Service.ProcessPurchaseSucceeded();
        Assert.False(PlayerSave.Instance.HolidayOfferData.GetOrCreateState("offer_next").purchased);
    }

    /// <summary>
    /// The returned task is dropped, so callers have to let game time pass before they look for an
    /// effect.
    /// </summary>
    private void FollowLink() =>
        _ = game.Screen.Stage.NotifyReopened(
            $"{DeepLinkController.Instance.appIdentifier}://offers?target=holiday_offer"
        );

    /// <summary>Closes the offer and verifies that it stays closed.</summary>
    private void Close()
    {
        game.WaitFor(PopUpsManager.IsOpen<HolidayOfferPopup>, "the offer");
        // Input directly after the popup has opened may be ignored, so the back press comes a
        // second later.
        game.Wait(1);
        game.Screen.PressBack();
        game.Wait(3);
        Assert.False(PopUpsManager.IsOpen<HolidayOfferPopup>());
    }

    private void ComeToOffer(bool isAutomatic = true)
    {
        BringOffer(isAutomatic);
        var state = PlayerSave.Instance.HolidayOfferData.GetOrCreateState(Service.EventID);
        // A purchased offer ends the wait at once, since its artwork may never be loaded again
        // after a restart.
        game.WaitFor(() => state.purchased || DLCArtService.Instance.IsReady(Service.EventID), "the art of the offer");
        game.GoTo(ScreenType.MainMenu);
    }

    /// <param name="isAutomatic">Whether the lobby opens the offer automatically.</param>
    private void BringOffer(bool isAutomatic = true)
    {
        // The lobby opens popups from this list. With an empty list the offer is active but
        // doesn't open by itself.
        ConfigController.Instance.GetConfig<PopUpPriorityCollection>()._orderedPopUps = isAutomatic
            ? [PopUpType.HolidayOfferPopup]
            : [];
        var settings = ConfigController.Instance.GetConfig<GameplaySettings>();
        settings.dailyGoals = settings.progressBarGift = settings.dailyChallenges = 0;
        ConfigController.Instance.GetConfig<HolidayOfferSettings>().ApplyJson(Offer);

        // Unlock the offer at a level at which no other feature opens a popup in the lobby.
        game.Open(settings.holidayOffer = 14);
    }

    /// <summary>
    /// Holds each request until the shared arrival task completes, which releases all of them
    /// together. Requests sent later pass without delay.
    /// </summary>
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
