/*
 * Tests the path of analytics events from the static `Numbers` class through its services to
 * `AnalyticsSink`, which writes the calls into a file. `Setup` connects the services to the sink,
 * and `Init` starts them and sends what was queued until then. `ReadWrittenCalls` finishes the
 * sink and turns the file into short lines to compare. As `Numbers` and the culture outlast a
 * test, the constructor and `Dispose` reset them.
 */
using static Vex.Numbers.GameEventsData;

namespace Lexora.Framework.Tests;

public sealed class NumbersTests : StageTest, IDisposable
{
    private const AnalyticsService All =
        AnalyticsService.Firebase | AnalyticsService.AppsFlyer | AnalyticsService.Amplitude;

    private static readonly NumbersSettings Settings = new()
    {
        IsFirebaseEnabled = true,
        IsAppsFlyerEnabled = true,
        IsAmplitudeEnabled = true,
        UserId = "anna",
        AmplitudeApiKey = "secret",
        AppsFlyerData = new("secret", "app"),
    };

    private readonly string folder = Directory.CreateTempSubdirectory("lexora").FullName;
    private readonly CultureInfo culture = CultureInfo.CurrentCulture;
    private readonly AnalyticsSink sink;
    /// <summary>
    /// Read by the sink's callback whenever it asks for consent, so a test can change it at any
    /// time.
    /// </summary>
    private AnalyticsService serviceWithoutConsent;

    public NumbersTests()
    {
        // German writes 4,99 for 4.99, so a number formatted with the current culture would show
        // up in the expected lines.
        CultureInfo.CurrentCulture = new("de-DE");
        sink = new(Path.Combine(folder, "analytics.jsonl"), service => service != serviceWithoutConsent);
        // Clears what an earlier user of the static class may have left behind.
        Numbers.Close();
    }

    [Fact]
    public void Analytics_event_parameters_are_converted_for_each_analytics_service()
    {
        Start();
        Numbers.SendDesignEvent(
            "won",
            All,
            new()
            {
                { "level", 3 },
                { "price", 4.99m },
                { "id", "1200" },
                { "is_hard", true },
                { "day", null },
                {
                    "found",
                    new List<string> { "FISH", "FRUIT" }
                },
            }
        );

        // Firebase gets the numeric text "1200" as a number, booleans and lists as text, and no
        // null. AppsFlyer gets text only and no null either. Amplitude keeps the types, the null
        // and the list.
        Assert.Equal(
            [
                """Firebase event won {"level":3,"price":4.99,"id":1200,"is_hard":"True","found":"FISH, FRUIT"}""",
                """AppsFlyer event won {"level":"3","price":"4.99","id":"1200","is_hard":"True","found":"FISH, FRUIT"}""",
                """Amplitude event won {"level":3,"price":4.99,"id":"1200","is_hard":true,"day":null,"found":["FISH","FRUIT"]}""",
            ],
            ReadWrittenCalls()
        );
    }

    [Fact]
    public void Home_folder_in_a_parameter_is_replaced()
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        var parameters = new EventParameters { { "fail_reason", $"IOError: Access to '{home}/level' is denied" } };
        Assert.Equal("IOError: Access to '~/level' is denied", parameters["fail_reason"]);
    }

    [Fact]
    public void Analytics_events_sent_before_initialization_are_queued_unchanged_and_in_order()
    {
        Setup();
        // A repeated setup must neither fail nor lead to doubled calls.
        Setup();
        var parameters = new EventParameters { { "n", 1 } };
        Numbers.SendDesignEvent("first", AnalyticsService.Firebase, parameters);
        // Changed after sending. The expected line still says 1, so the queue has to hold its own
        // copy of the parameters.
        parameters["n"] = 2;
        Numbers.SendUserProperty("locale", "de", AnalyticsService.Firebase);
        // Facebook isn't among the sink's expected calls, so only the Firebase part of this event
        // shows up.
        Numbers.SendDesignEvent("second", AnalyticsService.Firebase | AnalyticsService.Facebook);
        Assert.Empty(ReadWrittenCalls());

        Numbers.Init(Settings);
        Numbers.Init(Settings);

        // The queue is sent right after Firebase has its user, before the other services start.
        // The property "locale" arrives under the name configured in `Setup`, "language".
        Assert.Equal(
            [
                "Firebase user_id anna null",
                """Firebase event first {"n":1}""",
                "Firebase user_property language \"de\"",
                "Firebase event second {}",
                "AppsFlyer start anna null",
                "Amplitude start anna null",
            ],
            ReadWrittenCalls()
        );
    }

    [Fact]
    public void Full_analytics_queue_discards_the_oldest_events()
    {
        Setup();
        // Three more than the queue holds, so events 0, 1 and 2 are discarded and event 3 is the
        // oldest one left.
        for (var number = 0; number < 1003; number++)
        {
            Numbers.SendDesignEvent($"event {number}", AnalyticsService.AppsFlyer);
        }

        Numbers.Init(Settings);

        Assert.Equal(
            1000,
            ReadWrittenCalls().Count(line => line.StartsWith("AppsFlyer event", StringComparison.Ordinal))
        );
        Assert.Contains("AppsFlyer event event 3 {}", ReadWrittenCalls());
    }

    [Fact]
    public void Failing_analytics_service_does_not_affect_other_analytics_services()
    {
        Numbers.SetupNumbers(Settings, new(), sink.Platforms with { Firebase = new BrokenFirebase() });
        Numbers.Init(Settings);
        // The second enricher has to run even though this one throws, which the "event" parameter
        // in the expected lines proves.
        Numbers.DesignEventEnricher += (_, _) => throw new InvalidOperationException("An enricher");
        Numbers.DesignEventEnricher += (key, data) => data["event"] = key;

        Numbers.SendDesignEvent("won", All, []);

        // Skips the start lines of AppsFlyer and Amplitude.
        Assert.Equal(
            ["AppsFlyer event won {\"event\":\"won\"}", "Amplitude event won {\"event\":\"won\"}"],
            ReadWrittenCalls().Skip(2)
        );
        Assert.Equal(2, TakeErrors().Length);
    }

    [Fact]
    public void Purchase_is_logged_without_receipt_and_signature()
    {
        var lines = new List<string>();
        // A local function rather than a lambda, so that the same listener can be removed again
        // below.
        void Listen(LogLevel level, string line) => lines.Add(line);
        Log.LineWritten += Listen;
        // Starts only after the listener is attached, so that log lines written while starting are
        // searched for the keys, too.
        Start();
        Numbers.SendIapCompletedEvent(
            "bought",
            new IAPSuccessEventData(
                "consumable",
                "hints",
                4.99m,
                "USD",
                "lobby",
                1,
                "EUR",
                5.49m,
                7,
                12,
                "1200",
                "order",
                "the receipt",
                "the signature"
            ),
            AnalyticsService.None,
            new() { { "currency_hints", "5" } }
        );
        Log.LineWritten -= Listen;

        // The purchase reaches Firebase and Amplitude although `None` was passed for the services.
        // AppsFlyer gets no line here, as it takes purchases from the store.
        Assert.Equal(
            [
                """Firebase event purchase {"product_id":"hints","value":4.99,"currency":"USD","quantity":1,"placement":"lobby","locale_currency_code":"EUR","local_currency_price":5.49,"hints_after":7,"level":12,"level_id":"1200","product_type":"consumable","currency_hints":"5"}""",
                """Amplitude revenue hints {"Quantity":1,"Price":4.99,"RevenueType":"purchase","Receipt":"***","Signature":"***","Properties":{"locale_currency_code":"EUR","local_currency_price":5.49,"hints_after":7,"level":12,"level_id":"1200","placement":"lobby","currency_hints":"5"}}""",
            ],
            ReadWrittenCalls()
        );
        // "secret" is the value of both keys in `Settings`, and neither the log nor the file may
        // contain it.
        Assert.DoesNotContain(lines.Append(File.ReadAllText(Path.Combine(folder, "analytics.jsonl"))), line =>
            line.Contains("the receipt") || line.Contains("the signature") || line.Contains("secret")
        );
    }

    [Fact]
    public void AppsFlyer_receives_purchases_from_the_store_and_confirms_them()
    {
        Start();
        Run();
        void Listen(LogLevel level, string line) => Received.Add(line);
        Log.LineWritten += Listen;
        sink.SendPurchase("hints", 4.99m, "USD");
        Numbers.SendDesignEvent("won", AnalyticsService.AppsFlyer);
        // Compared before the next frame, so the purchase has to be written at once and ahead of
        // the later event.
        Assert.Equal(
            ["""AppsFlyer purchase hints {"price":4.99,"currency":"USD"}""", "AppsFlyer event won {}"],
            ReadWrittenCalls()
        );
        // The confirmation is logged only when a frame runs.
        Run();
        Log.LineWritten -= Listen;

        Assert.Equal(
            [
                "[AppsFlyerNumber] AppsFlyer Purchase Revenue Validation Info: hints",
                "[AppsFlyerNumber] AppsFlyer On IAP Response: 200",
            ],
            Received.Skip(1)
        );
    }

    [Fact]
    public void Analytics_service_without_consent_receives_nothing()
    {
        Start();
        serviceWithoutConsent = AnalyticsService.Amplitude;
        Numbers.SendAdImpressionEvent("seen", All, new(0.5, "USD", "network", "unit", "banner", "lobby"));
        Numbers.AddUserProperty("seconds", 3);

        // Cuts off the parameters and keeps service, call and name.
        Assert.Equal(
            ["Firebase event ad_impression", "AppsFlyer ad_revenue network"],
            ReadWrittenCalls().Select(line => line[..line.IndexOf(" {")])
        );
    }

    [Fact]
    public void Queued_analytics_events_are_sent_only_to_services_with_consent()
    {
        Setup();
        Numbers.SendDesignEvent("early", AnalyticsService.Amplitude);
        // Consent is withdrawn while the event waits in the queue, so it is checked on sending and
        // not only on queuing.
        serviceWithoutConsent = AnalyticsService.Amplitude;
        Numbers.Init(Settings);
        Numbers.SendDesignEvent("unseen", AnalyticsService.Amplitude);
        serviceWithoutConsent = AnalyticsService.None;
        Numbers.SendDesignEvent("seen", AnalyticsService.Amplitude);
        Numbers.SendDesignEvent("seen again", AnalyticsService.Amplitude);

        // Amplitude starts late, with the first event sent after consent is given, and only once.
        // "early" and "unseen" are dropped and not sent afterwards.
        Assert.Equal(
            ["Amplitude start anna null", "Amplitude event seen {}", "Amplitude event seen again {}"],
            ReadWrittenCalls().Where(static line => line.StartsWith("Amplitude", StringComparison.Ordinal))
        );
    }

    [Fact]
    public void Full_analytics_file_is_replaced_by_a_new_one()
    {
        Start();
        var path = Path.Combine(folder, "analytics.jsonl");
        // So large that the next event makes the sink move the file to ".old" and begin a new one.
        File.WriteAllText(path, new('x', 1_999_990));
        Numbers.SendDesignEvent("won", AnalyticsService.Amplitude);
        Assert.Equal(["Amplitude event won {}"], ReadWrittenCalls());
        Assert.Equal(1_999_990, new FileInfo(path + ".old").Length);

        // Imitates a line cut off in the middle of writing. The next event has to begin on a new
        // line, or both would be unreadable.
        File.AppendAllText(path, "{\"time\":\"20");
        Numbers.SendDesignEvent("lost", AnalyticsService.Amplitude);
        Numbers.SendDesignEvent("won", AnalyticsService.Amplitude);
        sink.Finish();
        // Doesn't use `ReadWrittenCalls`, whose JSON parser would throw on the broken line. Split
        // at quotation marks, piece 15 is the value of the fourth property, the name, after the
        // time, service and call.
        Assert.Equal(
            ["won", "", "lost", "won"],
            File.ReadLines(path).Select(static line => line.EndsWith('}') ? line.Split('"')[15] : "")
        );
    }

    /// <summary>
    /// Hides the method of the base class, so it has to call it. The class names `IDisposable`
    /// again so that a call through the interface ends up here.
    /// </summary>
    public new void Dispose()
    {
        base.Dispose();
        Numbers.Close();
        CultureInfo.CurrentCulture = culture;
        // The sink has to be done with its file before the folder is deleted.
        sink.Finish();
        Directory.Delete(folder, recursive: true);
    }

    private void Setup() =>
        Numbers.SetupNumbers(
            Settings,
            new()
            {
                userPropertyKeys =
                [
                    new()
                    {
                        key = "locale",
                        services = [new() { service = AnalyticsService.Firebase, key = "language" }],
                    },
                ],
            },
            sink.Platforms
        );

    /// <summary>Starts the services and deletes the lines that they write while starting.</summary>
    private void Start()
    {
        Setup();
        Numbers.Init(Settings);
        // Lines still waiting to be written would otherwise appear after the file was deleted.
        sink.Finish();
        File.Delete(Path.Combine(folder, "analytics.jsonl"));
    }

    private List<string> ReadWrittenCalls()
    {
        sink.Finish();
        var path = Path.Combine(folder, "analytics.jsonl");
        // There is no file if nothing was written since `Start` deleted it, which counts as no
        // calls.
        return !File.Exists(path)
            ? []
            :
            [
                .. File.ReadLines(path)
                    .Select(line =>
                    {
                        var call = JsonDocument.Parse(line).RootElement;
                        // The value stays raw JSON, so text keeps its quotation marks and a
                        // missing value reads null.
                        return $"{call.GetProperty("service")} {call.GetProperty("call")} {call.GetProperty("name")} {call.GetProperty("value").GetRawText()}";
                    }),
            ];
    }

    /// <summary>
    /// Throws from its methods and from `AppInstanceId`, so that failures occur while starting as
    /// well as while sending.
    /// </summary>
    private sealed class BrokenFirebase : IFirebase
    {
        public bool IsCollecting { get; set; }

        public string AppInstanceId => throw new IOException("The disk is full");

        public void SetUserId(string id) => throw new IOException("The disk is full");

        public void SetUserProperty(string key, string? value) => throw new IOException("The disk is full");

        public void LogEvent(string name, IReadOnlyCollection<KeyValuePair<string, object>> parameters) =>
            throw new IOException("The disk is full");
    }
}
