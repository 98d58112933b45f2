/*
 * Covers the requests that interrupt the player: when a rating is asked for, how the game goes on
 * after it, and which kind of update popup a configuration leads to. The tests write their values
 * straight into the loaded configuration, then play a level or start the update check and follow
 * the popups that appear. Settings have to be written before the step that reads them, so they
 * come first in each test.
 */
namespace Lexora.Game.Tests.Popups;

/// <summary>Popups that ask for a rating or an update.</summary>
public sealed class PromptTests : IDisposable
{
    private readonly TestFiles files = new();
    private readonly TestGame game = new();

    /// <summary>
    /// Looked up at each use, so the tests change the very object that the configuration controller
    /// hands out.
    /// </summary>
    private static GameplaySettings Gameplay => ConfigController.Instance.GetConfig<GameplaySettings>();

    private static OffersCollection Offers => ConfigController.Instance.GetConfig<OffersCollection>();

    [Theory]
    [InlineData(2, 50, "2 52 102")]
    [InlineData(0, 50, "")]
    [InlineData(2, 0, "2")]
    [InlineData(3, -40, "3 43 83")]
    public void Rating_is_requested_at_the_configured_levels(int first, int frequency, string levels)
    {
        Gameplay.rateUsPopUpLevel = first;
        Gameplay.rateUsPopUpFrequency = frequency;
        // Lists the levels from 1 to 110 that qualify. A first level of 2 and a frequency of 50
        // give 2, 52 and 102. A first level of 0 gives none, a frequency of 0 only the first
        // level, and -40 counts like 40: 3, 43, 83.
        Assert.Equal(levels, string.Join(' ', Enumerable.Range(1, 110).Where(RatingService.Instance.CanShowRating)));
    }

    [Theory]
    [InlineData("Later")]
    [InlineData("Send")]
    [InlineData("Escape")]
    public void Game_continues_after_any_answer_to_the_rating_request(string answer)
    {
        Gameplay.rateUsPopUpLevel = 2;
        Gameplay.continueButtonBehaviour = ContinueButtonBehaviour.ShowEveryLevel;
        game.Open(2);
        game.Solve();
        game.WaitForPopup();
        game.Tap("Continue");
        game.Wait(0.4);
        Assert.True(PopUpsManager.IsOpen<RatingPopup>(out var rating));
        Assert.DoesNotContain("Level 2", game.Texts);
        // The buttons are tapped after choosing the last star, while Escape leaves the popup
        // without a choice.
        if (answer == "Escape")
        {
            game.Screen.PressBack();
        }
        else
        {
            game.Screen.Tap(
                TestGame.PositionOf(rating.Object.FindAll<Picture>().Last(static picture => picture.Name == "star"))
            );
            game.Tap(answer);
        }

        game.GoToBoard();
        // The game is on level 3, and a second request for level 2 is refused whichever answer was
        // given.
        Assert.Equal((3, false), (TestGame.Level, RatingService.Instance.RequestRating(2, static () => { })));
    }

    [Fact]
    public void Clicking_a_star_of_the_rating_request_fills_all_stars_up_to_it()
    {
        var popUp = game.Open<RatingPopup>();
        var stars = popUp.Object.FindAll<Picture>().Where(static picture => picture.Name == "star").ToList();
        // Goes up from the first star, so each tap must add exactly one: after the third tap,
        // three stars have the tint.
        for (var rating = 1; rating <= stars.Count; rating++)
        {
            game.Screen.Tap(TestGame.PositionOf(stars[rating - 1]));
            Assert.Equal(rating, stars.Count(static star => star.Tint == Palette.Sun));
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Win_popup_closes_even_if_the_rating_changes_while_the_coins_are_flying(bool isAlreadyRated)
    {
        CollectCoinsBeforeRating();
        // Disabled input on the win popup marks the time in which the coins fly. The level and the
        // rating state are changed in exactly that phase.
        game.WaitFor(
            static () => PopUpsManager.CurrentPopUp is LevelCompletePopup { InputEnabled: false },
            "the coins"
        );
        SaveManager.CurrentLevel = 20;
        RatingService.IsRatingScreenShown = isAlreadyRated;
        // If the rating was already given, no popup will come, and waiting for one would fail.
        // Both ways must end on the board of level 20.
        if (!isAlreadyRated)
        {
            game.WaitFor(static () => PopUpsManager.IsOpen<RatingPopup>(), "the rating popup");
        }

        game.GoToBoard();
        Assert.Equal(20, TestGame.Level);
    }

    [Fact]
    public void Rating_is_requested_after_all_won_coins_have_reached_the_balance()
    {
        CollectCoinsBeforeRating();
        // Waits until coins are in the air first, or the count of 0 below would hold before the
        // animation has even begun.
        game.WaitFor(static () => Coins() > 0, "the coins");
        game.WaitFor(static () => PopUpsManager.IsOpen<RatingPopup>(), "the rating popup");
        Assert.Equal(0, Coins());

        static int Coins() =>
            Stage
                .Current!.FindAll<Particles>()
                .Where(static particles => particles.Picture == "coin")
                .Sum(static particles => particles.AliveCount);
    }

    /// <summary>Wins a level after which a rating is requested, and collects its coins.</summary>
    private void CollectCoinsBeforeRating()
    {
        // Makes level 12 the first one with a rating and turns the continue button off, so that
        // tapping "Collect" leads straight on to the request.
        Gameplay.rateUsPopUpLevel = 12;
        Gameplay.coinEconomy = 1;
        Gameplay.continueButtonBehaviour = ContinueButtonBehaviour.DontShowAtAll;
        game.Open(12);
        game.Solve();
        game.WaitForPopup();
        game.Tap("Collect");
    }

    [Theory]
    [InlineData("1.9", "1.10", -1)]
    [InlineData("1.2.0", "1.2", 0)]
    [InlineData("2a-rc3", "2.2", 1)]
    [InlineData("", "0", -1)]
    [InlineData("1.99999999999", "1.5", 1)]
    public void Parts_of_version_numbers_are_compared_as_numbers_and_not_as_text(
        string first,
        string second,
        int difference
    )
    {
        // "1.9" is lower than "1.10" because 9 is less than 10, and a missing part counts as 0, so
        // "1.2.0" equals "1.2". An empty version is lower than "0", and a part too large for an
        // int still compares as greater.
        Assert.Equal(difference, VersionUtil.Compare(first, second));
        // Swapping the arguments must turn the sign around, so each row also tests the opposite
        // order.
        Assert.Equal(-difference, VersionUtil.Compare(second, first));
    }

    [Theory]
    [InlineData("9", "9", "https://lexora.example", UpdateType.Hard)]
    [InlineData("9", "9", "", UpdateType.Soft)]
    [InlineData("9", "0.0.1", "https://lexora.example", UpdateType.Soft)]
    [InlineData("", "", "https://lexora.example", UpdateType.None)]
    public void Update_popup_forces_an_update_only_if_it_has_a_valid_download_link(
        string soft,
        string hard,
        string link,
        UpdateType update
    )
    {
        // An update is hard only with a newer hard version and a link. Without a link, or with a
        // hard version of 0.0.1, the soft version decides, and empty versions give no update.
        Offers.softUpdatePopup = new() { version = soft };
        Offers.hardUpdatePopup = new() { version = hard };
        Offers.updateLink = link;
        UpdatesManager.Instance.CheckForUpdateAndShowPopup();
        game.Wait(0.4);
        Assert.Equal(update, UpdatesManager.Instance.CurrentUpdateType);

        game.Screen.PressBack();
        game.Wait(0.4);
        // The back key closes a soft update popup but not a hard one. Without an update, none was
        // open.
        Assert.Equal(update == UpdateType.Hard, PopUpsManager.IsOpen<UpdatePopUp>());
        if (update == UpdateType.Hard)
        {
            Assert.Contains(Locally.GetLocal(LexoraKeys.VERSION_TOO_OLD), game.Texts);

            // The tests have no browser, so the game shows the link instead.
            game.Tap("Update");
            Assert.Contains(game.Texts, text => text.Contains(link));
            // Picks the button by its style. Single makes the test fail if the popup has none or
            // several of that style.
            game.Screen.Tap(
                TestGame.PositionOf(
                    PopUpsManager
                        .CurrentPopUp!.Object.FindAll<Button>()
                        .Single(static button => button.Style == SurfaceStyle.Linen)
                )
            );
            game.Wait(0.4);
            Assert.False(PopUpsManager.PopUpOpen);
        }
    }

    public void Dispose()
    {
        game.Dispose();
        files.Dispose();
    }
}
