/*
 * Checks how responses travel from the simulated platform library to the client, with and without
 * faults. Faults are set in Platform.Options by backend method name, where "*" stands for all
 * methods, and the tests set them after signing in so that the sign-in itself succeeds. Some tests
 * look at the result that Sdk returns. Others go below it and call the platform objects directly
 * with a Callback, which records the responses, their thread and the time they took.
 */
using static Skyloom.Execution.JniConstants;

namespace Lexora.LocalBackend.Tests;

/// <summary>
/// Each call must get exactly one response. Without a response, the client is blocked for the rest of the session. Two
/// responses to the same call break it.
/// </summary>
public sealed class ResponseTests : LocalBackendTest
{
    /// <summary>
    /// The names select the fault in the test's switch. "none" has no case of its own and ends in
    /// the default, a fault without any settings.
    /// </summary>
    public static TheoryData<string> Faults => ["none", "fails", "is late"];

    [Theory, MemberData(nameof(Faults))]
    public async Task Every_backend_call_gets_exactly_one_response(string fault)
    {
        await SignIn();
        Platform.Options = new()
        {
            Faults =
            {
                ["*"] = fault switch
                {
                    "fails" => new() { Codes = [2, 2, 0, 5] },
                    "is late" => new() { Delay = TimeSpan.FromMilliseconds(200) },
                    _ => new(),
                },
            },
        };

        var calls = CallEverything();
        await Wait.Until(() => calls.All(call => call.Responses.Count > 0));
        // The wait above ends at the first response to each call. This delay gives a wrong second
        // response time to arrive before the responses are counted.
        await Task.Delay(100);

        Assert.All(calls, call => Assert.Single(call.Responses));
        Assert.All(calls, call => Assert.Equal("Platform library", call.Thread));
        // The limit is 190 rather than 200 ms because TickCount64 advances in coarse steps.
        // Without a delay, at least 3 ms must pass, which a response given immediately within the
        // call would not reach.
        Assert.All(calls, call => Assert.InRange(call.Milliseconds, fault == "is late" ? 190 : 3, int.MaxValue));
        if (fault == "fails")
        {
            // An int callback gets the first code only, here 2. A byte array callback gets its
            // message, null after a failure, followed by all four codes.
            Assert.All(calls, call =>
                Assert.Equal(call.Interface == Proxy.IntCallback ? [2] : [null, 2, 2, 0, 5], call.Responses[0])
            );
        }
    }

    [Fact]
    public async Task Simulated_backend_failures_reach_the_client_with_their_reason()
    {
        await SignIn();
        Platform.Options = new()
        {
            Faults =
            {
                ["initAsync"] = new() { Codes = [2, 0, 0, 0] },
                ["authRawAsync"] = new() { Codes = [2, 2, 0, 2] },
                ["saveMyStateRawAsync"] = new() { Codes = [2, 4, 1, 101] },
            },
        };

        Assert.Equal(InitializeError.Internal, (await Sdk.Initialize("a key")).Status);
        Assert.Equal(SdkErrorKind.Network, (await Sdk.Joybay.Auth.Authenticate(isSandbox: false)).Status.Kind);
        Assert.Equal("Execution(Busy)", $"{(await Sdk.Joybay.StateStorage.SaveMyState("Progress", "level 5")).Status}");
    }

    [Fact]
    public async Task Backend_method_configured_as_silent_never_responds_while_others_do()
    {
        await SignIn();
        Platform.Options = new() { Faults = { ["requestTimeAsync"] = new() { Silent = true } } };

        // Not awaited, since this task is expected never to complete and would block the test.
        var time = Sdk.Joybay.System.RequestTime();
        // This later call succeeds, which shows that the silence is limited to the configured
        // method and doesn't hold up the others.
        Assert.True((await Sdk.Joybay.StateStorage.ListMyStates()).IsOk);
        await Task.Delay(150);

        Assert.False(time.IsCompleted);
    }

    [Fact]
    public async Task Request_with_a_text_that_is_too_long_for_the_backend_is_logged_as_an_error()
    {
        // Has to be set before signing in, which is when the error is expected. The sign-in still
        // completes, so the text that is too long leads to a log entry and not to a blocked
        // client.
        DeviceId = new('x', 33);
        await SignIn();
        Assert.Contains("AndroidAppPlatformInfo.android_id", Assert.Single(Errors), StringComparison.Ordinal);
    }

    [Fact]
    public async Task Saved_player_data_cannot_be_read_before_signing_in()
    {
        var outcome = await Sdk.Joybay.StateStorage.ListMyStates();

        Assert.Equal("[Native/Networking(SessionNotFound)]", $"{outcome.ErrorReport}");
    }

    [Fact]
    public async Task Backend_call_with_an_unparsable_message_returns_an_input_error()
    {
        await SignIn();
        // Bypasses Sdk, which offers no way to send raw bytes as a message.
        var call = new Callback(Proxy.ByteArrayCallback);

        Joybay
            .Field("stateStorage")
            .Call("saveMyStateRawAsync", Sig.BytesAndByteArrayCallback, new byte[] { 255, 255 }, call);
        await Wait.Until(() => call.Responses.Count > 0);

        Assert.Equal([null, 2, 3, 0, 0], call.Responses[0]);
    }

    /// <summary>
    /// Looked up from Platform at each use, so no platform object is kept from an earlier start.
    /// </summary>
    private PlatformObject Shared => Platform.Library.Class(Classes.GlobalStatic).Field("shared").Field("sdk");

    private PlatformObject Joybay => Shared.Field("joybay");

    /// <summary>Calls all methods that take a callback, with empty messages.</summary>
    private List<Callback> CallEverything()
    {
        var calls = new List<Callback>();
        foreach (var method in PlatformMethods.All)
        {
            // Lists the arguments without the callback, which Call appends. A signature without a
            // case gets one empty message, so a new method with other parameters needs its own
            // case here.
            object?[] arguments = method.Signature switch
            {
                Sig.ByteArrayCallback => [],
                Sig.StringAndByteArrayCallback => ["key"],
                Sig.TriggerBytesAndByteArrayCallback =>
                [
                    new PlatformObject(Classes.ReassignmentTrigger),
                    Array.Empty<byte>(),
                ],
                _ => [Array.Empty<byte>()],
            };
            Call(Joybay.Field(method.Owner), method.Name, method.Signature, arguments);
        }

        Call(Joybay.Field("iap"), "loadProductsForEconomyAsync", Sig.ByteArrayCallback);
        // This call and the next belong to objects outside joybay, where the loop above can't
        // reach them.
        Call(
            Shared.Field("tallybay").Field("capture"),
            "captureRawAsync",
            Sig.StringBytesAndByteArrayCallback,
            "event",
            Array.Empty<byte>()
        );
        Call(Shared, "initAsync", Sig.StringAndIntCallback, "key");
        return calls;

        void Call(PlatformObject platform, string method, string signature, params object?[] arguments)
        {
            // The proxy type has to match the signature, because it decides whether the response
            // is a single code or a message with codes.
            var callback = new Callback(
                signature == Sig.StringAndIntCallback ? Proxy.IntCallback : Proxy.ByteArrayCallback
            );
            // Added before the call is made, so that the callback is in the list whatever the call
            // does.
            calls.Add(callback);
            platform.Call(method, signature, [.. arguments, callback]);
        }
    }

    private sealed class Callback : PlatformProxy
    {
        /// <summary>
        /// Set when the callback is created, just before the call, so Milliseconds covers the call
        /// itself as well as the wait for its response.
        /// </summary>
        private readonly long called = Environment.TickCount64;

        public Callback(string type)
            : base(type) => On("onResult", response =>
            {
                Milliseconds = Environment.TickCount64 - called;
                Thread = System.Threading.Thread.CurrentThread.Name;
                // Has to come last. The tests poll Responses from another thread and read Thread
                // and Milliseconds once it has an entry, so these must already be set.
                Responses.Add(response);
            });

        public List<object?[]> Responses { get; } = [];

        public string? Thread { get; private set; }

        public long Milliseconds { get; private set; }

        protected override void Failed(string method, Exception exception) => Assert.Fail($"{exception}");
    }
}
