/*
 * Sends analytics events through AnalyticsHelpers and checks what comes out: names against the
 * configuration, failures that must stay contained, milestones that may be reported once, and a
 * second event for a large purchase. Each test watches a different point of the path: the logged
 * errors, the enricher callback, the log lines that Raised collects, or the file that an
 * AnalyticsSink writes. Where delivery itself is checked, Numbers is closed before the results are
 * read.
 */
using Lexora.Game.Tests.Save;

namespace Lexora.Game.Tests.Analytics;

public sealed class AnalyticsEventTests : SaveTest
{
    /// <summary>
    /// Searches only the assembly that declares the base class and skips abstract types, since
    /// those are never sent themselves.
    /// </summary>
    private static IEnumerable<Type> Events =>
        typeof(AbstractAnalyticsEvent)
            .Assembly.GetTypes()
            .Where(static type => type.IsSubclassOf(typeof(AbstractAnalyticsEvent)) && !type.IsAbstract);

    [Fact]
    public void Every_analytics_event_and_user_property_has_a_configured_name()
    {
        var names = ConfigController
            .Instance.GetConfig<AnalyticsEventNames>()
            .groups.SelectMany(static group => group.events)
            .ToList();
        // Both sides are sorted, so row order is free, but a missing, surplus or duplicated key on
        // either side fails.
        Assert.Equal(Events.Select(static type => type.Name).Order(), names.Select(static row => row.Key).Order());
        Assert.Distinct(names.Select(static row => row.Value));
        // Lowercase letters, digits and underscores are allowed, with a literal {n} only at the
        // end: win_streak_{n} passes, win_{n}_streak fails.
        Assert.All(names, static row => Assert.Matches("^[a-z0-9_]+({n})?$", row.Value));

        // Unlike the event names, these are compared unsorted, so configuration rows must follow
        // the field order. GetValue(null) works only while the public fields are static or
        // constant.
        Assert.Equal(
            typeof(UserPropertyKeys).GetFields().Select(static field => (string)field.GetValue(null)!),
            ConfigController.Instance.GetConfig<UserPropertyKeysHolder>().userPropertyKeys.Select(static row => row.key)
        );
    }

    [Fact]
    public void Analytics_event_that_cannot_be_created_is_logged_and_ignored()
    {
        // Neither exception may reach the caller; each of the two sends must leave one logged
        // error instead.
        AnalyticsHelpers.Send<Unnamed, int>(static () => throw new InvalidOperationException("It isn't asked for"));
        AnalyticsHelpers.Send<AppOpenAnalyticsEvent, AppOpenEventData>(static () =>
            throw new InvalidOperationException("No session")
        );
        Assert.Equal(2, TakeErrors().Length);
    }

    [Fact]
    public void Analytics_event_is_sent_even_if_an_event_handler_throws()
    {
        // The enricher serves as a probe here: it records the name of an event that got past the
        // throwing handler.
        Numbers.DesignEventEnricher += (name, _) => Received.Add(name);
        AbstractAnalyticsEvent.OnAnyAnalyticsEventTriggered += Fail;
        AnalyticsHelpers.Send<AppOpenAnalyticsEvent, AppOpenEventData>(static () => new(1));
        // The event is static, so a handler left subscribed would also throw in later tests.
        AbstractAnalyticsEvent.OnAnyAnalyticsEventTriggered -= Fail;
        Numbers.Close();

        Assert.Equal(["app_open"], Received);
        Assert.Single(TakeErrors());

        static void Fail() => throw new InvalidOperationException("A follower");
    }

    [Fact]
    public void Analytics_reports_a_win_streak_milestone_only_once()
    {
        Start();
        var raised = Raised(() =>
        {
            foreach (var count in new[] { 4, 5, 5, 10 })
            {
                AnalyticsHelpers.Send<WinStreakNAnalyticsEvent, int>(() => count);
                AnalyticsHelpers.Send<LevelCompletedNAnalyticsEvent, int>(() => count);
            }
        });

        // 4 raises nothing, the first 5 raises both events, the second 5 only the level event, and
        // 10 both again. Reached streaks are kept in SaveManager, which is why the repeat is
        // dropped.
        Assert.Equal(
            ["win_streak_5", "level_completed_5", "level_completed_5", "win_streak_10", "level_completed_10"],
            raised
        );
        Assert.Equal([5, 10], SaveManager.WinStreaksThreshold);
    }

    /// <summary>
    /// The two prices sit on either side of the limit. Attributes can't hold decimals, so xUnit
    /// converts the double and the int.
    /// </summary>
    [Theory]
    [InlineData(10.99, 1)]
    [InlineData(11, 2)]
    public void Large_purchase_sends_an_additional_analytics_event(decimal price, int events)
    {
        Start();
        var path = Path.Combine(Files.DataFolder, "sent.jsonl");
        var sink = new AnalyticsSink(path, static _ => true);
        Numbers.SetupNumbers(new() { IsFirebaseEnabled = true }, new(), sink.Platforms);
        Numbers.Init(new());
        AnalyticsHelpers.Send<PurchaseSucceedAnalyticsEvent, PurchaseSucceedEventData>(() =>
            new()
            {
                price = price,
                localeCurrencyCode = "EUR",
                localCurrencyPrice = 12,
                offerType = "holiday",
                rewards = new ShopItemConfig
                {
                    rewards =
                    [
                        new() { type = ShopRewardType.Hints, value = 5 },
                        new() { type = ShopRewardType.Coins, value = 100 },
                    ],
                },
            }
        );
        // Numbers is closed first and the sink finished second, so that the file is complete
        // before it is read.
        Numbers.Close();
        sink.Finish();

        var received = File.ReadAllLines(path).Where(static line => line.Contains("\"event\"")).ToList();
        Assert.Equal(events, received.Count);
        // The invariant culture keeps the point in 10.99. The expected amount is the USD price,
        // not the local 12 EUR.
        Assert.Contains(
            string.Create(CultureInfo.InvariantCulture, $"\"value\":{price},\"currency\":\"USD\""),
            received[0]
        );
        Assert.EndsWith(
            "\"currency_hints\":\"5\",\"currency_coins\":\"100\",\"offer_type\":\"holiday\"}}",
            received[0]
        );
    }

    /// <summary>
    /// Runs the action while listening to the log and keeps the first word after the prefix, so
    /// "[Analytics] Raising win_streak_5 …" gives win_streak_5. Rewording that log line would leave
    /// the list empty.
    /// </summary>
    private static List<string> Raised(Action send)
    {
        const string Start = "[Analytics] Raising ";
        var raised = new List<string>();
        void Listen(LogLevel level, string line)
        {
            if (line.StartsWith(Start, StringComparison.Ordinal))
            {
                raised.Add(line[Start.Length..].Split(' ')[0]);
            }
        }

        Log.LineWritten += Listen;
        send();
        Log.LineWritten -= Listen;
        return raised;
    }

    private sealed class Unnamed : AnalyticsEvent<int>;
}
