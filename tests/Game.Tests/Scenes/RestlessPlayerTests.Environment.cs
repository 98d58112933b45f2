/*
 * Lets the restless player meet a new world at each start and keeps a second account of the coins.
 * Kill calls ChangeWorld, which lays new settings over the files, then builds the game and calls
 * BeginInWorld, which moves the clock and begins to count. As long as isWild is false, both return
 * at once. The test compares coins with the saved balance each time the player is back at the
 * board.
 */
namespace Lexora.Game.Tests.Scenes;

/// <content>The same player in a world that changes with each start: adverts of every kind, other days, services that fail by chance.</content>
public sealed partial class RestlessPlayerTests
{
    /// <summary>
    /// ChangeWorld draws for each of these whether it gets a fault; the "*" entry is there in any
    /// case.
    /// </summary>
    private static readonly string[] Methods =
    [
        "initAsync",
        "authRawAsync",
        "collectMetadata",
        "requestTimeAsync",
        "getMyPersonalizationAsync",
        "listMyStatesRawAsync",
        "saveMyStateRawAsync",
    ];

    /// <summary>Who tells of services that fail.</summary>
    private static readonly string[] Complainers =
    [
        "[SkyloomRemoteConfigs]",
        "[SkyloomService]",
        "[SkyloomCloudSaveService]",
        "[ServicesController] Skyloom failed",
        "[IAP]",
        "[EmberwickAdModule]",
        "[ADMOD]",
    ];

    /// <summary>
    /// Also opens the way to the lobby in GoOn.
    /// </summary>
    private bool isWild;
    /// <summary>
    /// The sum of all the time passed between starts. Only whole numbers are added, so it is
    /// written into the JSON without a decimal separator in any culture.
    /// </summary>
    private double hours;

    /// <summary>What the player must have, since every coin that comes or goes is told of.</summary>
    private int coins;

    [Fact]
    public void Whatever_the_world_does_no_way_ends_and_no_coin_appears()
    {
        PlayedGame.SetConsent(PlayedGame.NobodyAsks);
        Tell(() =>
        {
            // The very first start needs its services.
            game.IsNewPlayer = false;
            GoToBoard();
            // Comes before Kill, since the start within Kill is the first that has to be wild and
            // the one that sets coins.
            isWild = true;
            Kill();
            for (var action = Number("LEXORA_TEST_ACTIONS", 200); action >= 0; action--)
            {
                Act();
                // Services that fail do complain, so an error passes if it begins with one of the
                // Complainers; any other ends the test.
                Assert.DoesNotContain(game.Errors, static error => !Complainers.Any(error.StartsWith));
                // Also true at 0, so the coins are compared once more after the last action.
                if (action % 40 == 0)
                {
                    GoOn();
                    Assert.Equal(coins, SaveManager.Coins);
                }
            }
        });
    }

    private static int NumberOf(EventParameters parameters, string name) =>
        Convert.ToInt32(parameters[name], CultureInfo.InvariantCulture);

    /// <summary>
    /// Draws from the same random as the player's actions, so an added or removed call changes
    /// everything that follows for a given seed.
    /// </summary>
    private string Any(params string[] choices) => choices[random.Next(choices.Length)];

    private void ChangeWorld()
    {
        if (!isWild)
        {
            return;
        }

        hours += random.Next(60);
        // Nothing is drawn here yet: the query runs once, when string.Join goes through it. If
        // only requestTimeAsync is hit, the faults hold "*" with a delay of 0 and that one entry.
        var faults = Methods
            .Where(_ => random.Next(8) == 0)
            .Select(method => $"\"{method}\": {Any(PlayedGame.Unreachable, PlayedGame.Silent, PlayedGame.Late)}");
        files.LayOver(
            typeof(LocalBackendSettings),
            $$"""{ "hoursAhead": {{hours}}, "faults": { {{string.Join(", ", faults.Prepend("\"*\": { \"delay\": 0 }"))}} } }"""
        );
        // "{}" stands here twice, so 2 starts in 5 lay no change over these settings.
        files.LayOver(
            typeof(ContentHostSettings),
            Any("{}", "{}", """{ "isOff": true }""", """{ "isSpoiled": true }""", """{ "delay": 2 }""")
        );
        files.LayOver(
            typeof(LocalStoreSettings),
            Any(
                """{ "region": "US", "delay": 0.1, "laterDelay": 5 }""",
                """{ "region": "JP" }""",
                """{ "isOff": true }""",
                """{ "failure": "PaymentDeclined" }"""
            )
        );
        // Next(1, 4) gives 1, 2 or 3, never 4.
        files.LayOver(
            typeof(AdsSettings),
            $$"""
            { "adBehavior": {{random.Next(
                1,
                4
            )}}, "showInterAfterPlayButton": 1, "showInterAfterLevelComplete": 1, "bannerStartLevel": 1, "interstitialStartTimeout": 5 }
            """
        );
        // Pairs one of four keys with one of four ways to fail, for example "rewarded.show": {
        // "throws": true }, so a start has a single entry here.
        files.LayOver(
            typeof(MediationSettings),
            $$"""
            { "seed": {{random.Next(1000)}}, "fillRate": 0.8, "latency": [0, 1], "faults": { "{{Any(
                "rewarded.show",
                "interstitial.show",
                "load",
                "none"
            )}}": { "{{Any("fails", "refuses", "throws", "silent")}}": true } } }
            """
        );
        files.LayOver(
            typeof(AdHostSettings),
            Any(
                "{}",
                """{ "isSilent": true }""",
                """{ "flipsBits": true }""",
                """{ "breaksNumbers": true }""",
                """{ "status": 500 }"""
            )
        );
    }

    /// <summary>The player's clock goes wrong now and then, and coins are counted from the first moment on.</summary>
    private void BeginInWorld()
    {
        if (!isWild)
        {
            return;
        }

        // In one start out of four the clock is off by -100 to 99 hours on top of hours. The error
        // is not added to hours and is gone at the next start, so the clock can also jump
        // backwards between two starts.
        game.Screen.Time.UtcNow += TimeSpan.FromHours(hours + (random.Next(4) == 0 ? random.Next(-100, 100) : 0));
        // Starts again from the saved balance at each start, before the handler is attached, so
        // coins from earlier starts are not counted twice.
        coins = SaveManager.Coins;
        // Received coins are added and used ones subtracted. A collected return gift tells only
        // its day, so the coins come from that day's rewards. With 100 coins, 30 received and 50
        // used, 80 must be saved.
        Numbers.DesignEventEnricher += (name, parameters) =>
            coins += name switch
            {
                "currency_received" => NumberOf(parameters, "amount"),
                "currency_used" => -NumberOf(parameters, "amount"),
                "return_gift_reward_collected" => WelcomeBackManager
                    .Instance.GetRewardsForDay(NumberOf(parameters, "day"))
                    .Sum(RewardType.Coins),
                _ => 0,
            };
    }
}
