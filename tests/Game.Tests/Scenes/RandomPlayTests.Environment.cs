/*
 * Runs random play in which each restart brings other backend, store, content and ad settings and
 * another clock. Kill calls ChangeServices before it builds the next game and
 * SetClockAndCountCoins after it; both do nothing until hasFailures is set. From then on, coins
 * follows the analytics events and has to match the saved balance at each check.
 */
namespace Lexora.Game.Tests.Scenes;

/// <content>Random play with different ads, dates and service failures at each start.</content>
public sealed partial class RandomPlayTests
{
    /// <summary>
    /// Each of these can get a fault of its own in ChangeServices, beside the general "*" entry.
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

    /// <summary>
    /// Also lets ReturnToBoard go to the lobby.
    /// </summary>
    private bool hasFailures;
    /// <summary>
    /// Grows by 0 to 59 with each start and is never reduced, so days pass between the starts.
    /// </summary>
    private double hours;

    /// <summary>The balance calculated from the analytics events about received and used coins.</summary>
    private int coins;

    [Fact]
    [ExpectedErrors(
        "[SkyloomRemoteConfigs]",
        "[SkyloomService]",
        "[SkyloomCloudSaveService]",
        "[ServicesController] Skyloom failed",
        "[IAP]",
        "[EmberwickAdModule]",
        "[ADMOD]"
    )]
    public void Random_play_with_failing_services_never_gets_stuck_or_loses_coins()
    {
        TestGame.SetConsent(TestGame.NoConsentRequired);
        RunWithHistory(() =>
        {
            // Reach the first board without failures, because the first start of a new player needs working services.
            game.IsNewPlayer = false;
            GoToBoard();
            // Has to be set before Kill, because the restart in Kill applies the first failures
            // and takes the first coin balance.
            hasFailures = true;
            Kill();
            for (var action = GetNumber("LEXORA_TEST_ACTIONS", 200); action >= 0; action--)
            {
                Act();
                FailOnLoggedErrorsAttribute.Check();
                // Counting down to 0 puts a check after the very last action. With 200, the checks
                // come at 200, 160, 120, 80, 40 and 0.
                if (action % 40 == 0)
                {
                    ReturnToBoard();
                    Assert.Equal(coins, SaveManager.Coins);
                }
            }
        });
    }

    private static int GetNumber(EventParameters parameters, string name) =>
        Convert.ToInt32(parameters[name], CultureInfo.InvariantCulture);

    /// <summary>
    /// A choice that is passed twice is twice as likely: "{}" listed two times among five has a
    /// chance of 2 in 5.
    /// </summary>
    private string Choose(params string[] choices) => choices[random.Next(choices.Length)];

    private void ChangeServices()
    {
        if (!hasFailures)
        {
            return;
        }

        hours += random.Next(60);
        // Each method fails with a chance of 1 in 8. The query is lazy and draws its random
        // numbers when string.Join reads it below, so reading it a second time would give other
        // faults and shift the seeded sequence.
        var faults = Methods
            .Where(_ => random.Next(8) == 0)
            .Select(method => $"\"{method}\": {Choose(TestGame.Unreachable, TestGame.Silent, TestGame.Late)}");
        files.OverrideSettings(
            typeof(LocalBackendSettings),
            $$"""{ "hoursAhead": {{hours}}, "faults": { {{string.Join(", ", faults.Prepend("\"*\": { \"delay\": 0 }"))}} } }"""
        );
        files.OverrideSettings(
            typeof(ContentHostSettings),
            Choose("{}", "{}", """{ "isOff": true }""", """{ "isSpoiled": true }""", """{ "delay": 2 }""")
        );
        files.OverrideSettings(
            typeof(LocalStoreSettings),
            Choose(
                """{ "region": "US", "delay": 0.1, "laterDelay": 5 }""",
                """{ "region": "JP" }""",
                """{ "isOff": true }""",
                """{ "failure": "PaymentDeclined" }"""
            )
        );
        // The upper bound is exclusive, so adBehavior is 1, 2 or 3.
        files.OverrideSettings(
            typeof(AdsSettings),
            $$"""
            { "adBehavior": {{random.Next(
                1,
                4
            )}}, "showInterAfterPlayButton": 1, "showInterAfterLevelComplete": 1, "bannerStartLevel": 1, "interstitialStartTimeout": 5 }
            """
        );
        // The seed comes from the test's own random source, so a repeated run passes the same one.
        // The two choices form one entry, such as "load": { "silent": true }.
        files.OverrideSettings(
            typeof(MediationSettings),
            $$"""
            { "seed": {{random.Next(1000)}}, "fillRate": 0.8, "latency": [0, 1], "faults": { "{{Choose(
                "rewarded.show",
                "interstitial.show",
                "load",
                "none"
            )}}": { "{{Choose("fails", "refuses", "throws", "silent")}}": true } } }
            """
        );
        files.OverrideSettings(
            typeof(AdHostSettings),
            Choose(
                "{}",
                """{ "isSilent": true }""",
                """{ "flipsBits": true }""",
                """{ "breaksNumbers": true }""",
                """{ "status": 500 }"""
            )
        );
    }

    /// <summary>
    /// If this run simulates failures, sets the device's clock, sometimes to a wrong time. Then starts to calculate the
    /// expected coin balance from the analytics events.
    /// </summary>
    private void SetClockAndCountCoins()
    {
        if (!hasFailures)
        {
            return;
        }

        // One start in four adds an error of -100 to 99 hours. It isn't kept in hours, so the next
        // start is not affected: with 50 hours and an error of -80, only this start lies 30 hours
        // in the past.
        game.Screen.Time.UtcNow += TimeSpan.FromHours(hours + (random.Next(4) == 0 ? random.Next(-100, 100) : 0));
        coins = SaveManager.Coins;
        // Attached after the balance is read, so only later changes are added. The return gift
        // event names a day and not an amount, so its coins are looked up in the rewards for that
        // day; events not listed here add 0.
        Numbers.DesignEventEnricher += (name, parameters) =>
            coins += name switch
            {
                "currency_received" => GetNumber(parameters, "amount"),
                "currency_used" => -GetNumber(parameters, "amount"),
                "return_gift_reward_collected" => WelcomeBackManager
                    .Instance.GetRewardsForDay(GetNumber(parameters, "day"))
                    .Sum(RewardType.Coins),
                _ => 0,
            };
    }
}
