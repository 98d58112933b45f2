/*
 * Builds a tree of PlatformObject instances that stands in for the native SDK, reachable from
 * Library through the static field "shared". The constructor adds a unit for each owner in
 * PlatformMethods.All and then the members that need special handling. Methods with a callback go
 * through AddMethod, which records the call in Calls and answers from responses. Tests choose
 * answers with SetResponse, SetLateResponse or Fail before the client calls, then inspect Calls,
 * Sent and Observers.
 */
using static Skyloom.Execution.JniConstants;

namespace Lexora.Backend.Tests;

/// <summary>
/// A fake platform library. Responds immediately with the message that the test has set, or with an empty message.
/// </summary>
internal sealed class FakePlatformLibrary
{
    /// <summary>
    /// Keyed by method name alone, without the unit. An answer stays in force for later calls until
    /// another one replaces it.
    /// </summary>
    private readonly Dictionary<string, Action<PlatformProxy>> responses = [];
    private readonly Dictionary<string, string> secrets = [];

    public FakePlatformLibrary()
    {
        var joybay = new PlatformObject("joybay");
        var objects = PlatformMethods.All.ToLookup(method => method.Owner);
        // A lookup gives an empty sequence for an unknown key, so "iap" can be listed here without
        // methods of its own; they are added further down.
        foreach (var unit in (string[])[.. objects.Select(unit => unit.Key), "iap"])
        {
            var platform = new PlatformObject(unit);
            foreach (var method in objects[unit])
            {
                AddMethod(platform, method.Name, method.Signature);
            }

            joybay.Add(unit, platform);
        }

        // Must come after the loop, because Observer looks up units that the loop has added to
        // joybay.
        Observer("auth", "setCollapseObserver", "auth/SessionCollapsedObserver");
        Observer("auth", "setRefreshObserver", "auth/SessionRefreshedObserver");
        Observer(
            "personalization",
            "setPersonalizationUpdatedObserver",
            "personalization/PersonalizationUpdatedObserver"
        );
        Observer("notification", "setNotificationsReceivedObserver", "notification/NotificationsReceivedObserver");
        Observer("economy", "setEconomyUpdatedObserver", "economy/EconomyUpdatedObserver");
        Observer("iap", "setDelegate", "iap/IapCallbacksDelegate");
        AddMethod(joybay.Field("iap"), "loadProductsForEconomyAsync", Sig.ByteArrayCallback);

        var capture = new PlatformObject("capture");
        AddMethod(capture, "captureRawAsync", Sig.StringBytesAndByteArrayCallback);
        // Has no callback argument, so it cannot use AddMethod, which casts the last argument to
        // PlatformProxy. It is recorded directly, as is collectMetadata below.
        capture.Add("setUserProperty", Sig.IntStringAndBytes, arguments => Calls.Add(("setUserProperty", arguments)));

        // Secure storage works on the secrets dictionary and is not recorded in Calls, so it does
        // not disturb tests that count calls or read the last one. loadData returns null for an
        // unknown key.
        var sdk = new PlatformObject("sdk")
        {
            { "joybay", joybay },
            {
                "tallybay",
                new PlatformObject("tallybay") { { "capture", capture } }
            },
            {
                "secureStorage",
                new PlatformObject("secureStorage")
                {
                    {
                        "saveData",
                        "(Ljava/lang/String;Ljava/lang/String;)V",
                        arguments => secrets[(string)arguments[0]!] = (string)arguments[1]!
                    },
                    {
                        "loadData",
                        "(Ljava/lang/String;)Ljava/lang/String;",
                        arguments => secrets.GetValueOrDefault((string)arguments[0]!)
                    },
                    { "removeData", "(Ljava/lang/String;)V", arguments => secrets.Remove((string)arguments[0]!) },
                    { "clearData", "()V", _ => secrets.Clear() },
                }
            },
            { "setLogLevel", $"(L{Classes.LogLevel};)I", _ => LogLevelResult },
            { "collectMetadata", Sig.Bytes, arguments => Calls.Add(("collectMetadata", arguments)) },
        };
        AddMethod(sdk, "initAsync", Sig.StringAndIntCallback);
        // The callback of initAsync expects an int, so the usual empty byte message would not fit.
        // Code 0 lets initialization succeed unless a test sets another.
        responses["initAsync"] = callback => callback.SendResult(0);

        Library =
        [
            new(Classes.GlobalStatic)
            {
                {
                    "shared",
                    new PlatformObject("shared") { { "sdk", sdk } }
                },
            },
            new(Classes.LogLevel) { { "fromInt", "(I)L", _ => new PlatformObject(Classes.LogLevel) } },
            new(Classes.ReassignmentTrigger)
            {
                { "valueOf", "(Ljava/lang/String;)L", _ => new PlatformObject(Classes.ReassignmentTrigger) },
            },
        ];

        // Adds a setter that keeps the observer it receives under the part of the type after the
        // slash: "auth/SessionCollapsedObserver" is found as "SessionCollapsedObserver". A second
        // registration replaces the first.
        void Observer(string unit, string method, string type) =>
            joybay
                .Field(unit)
                .Add(method, $"(L{JoybayPackage}.{type};)V", arguments =>
                    Observers[type[(type.IndexOf('/') + 1)..]] = (PlatformProxy)arguments[0]!
                );
    }

    public PlatformLibrary Library { get; }

    /// <summary>
    /// Read when setLogLevel is called, so a test may change it after the library has been built.
    /// </summary>
    public int LogLevelResult { get; set; }

    /// <summary>
    /// Does nothing until the client calls a method prepared with SetLateResponse; that call stores
    /// its callback here. Only the latest such call can be answered.
    /// </summary>
    public Action Late { get; private set; } = () => { };

    /// <summary>
    /// Grows in call order. Storage access, log level changes and observer registrations are left
    /// out.
    /// </summary>
    public List<(string Method, object?[] Arguments)> Calls { get; } = [];

    /// <summary>Observers that the client has passed to the library, by the last part of their type.</summary>
    public Dictionary<string, PlatformProxy> Observers { get; } = [];

    public void SetResponse(string method, IMessage reply) => SetResponse(method, reply.ToByteArray());

    /// <summary>
    /// Takes raw bytes so that tests can also answer with damaged messages.
    /// </summary>
    public void SetResponse(string method, byte[] reply) => responses[method] = callback => callback.SendResult(reply);

    public void SetResponse(string method, int code) => responses[method] = callback => callback.SendResult(code);

    /// <summary>Sets a response that is sent only when <see cref="Late"/> is called.</summary>
    public void SetLateResponse(string method, IMessage reply) =>
        responses[method] = callback => Late = () => callback.SendResult(reply.ToByteArray());

    public void Fail(string method, int origin, int domain, int scope, int detail) =>
        responses[method] = callback => callback.Fail(origin, domain, scope, detail);

    /// <summary>The message that the client sent in its last call.</summary>
    public T Sent<T>()
        where T : IMessage<T>, new()
    {
        var message = new T();
        // Single throws unless the last call has exactly one byte array among its arguments. An
        // empty array is fine and gives a message with default values.
        message.MergeFrom(Calls[^1].Arguments.OfType<byte[]>().Single());
        return message;
    }

    private void AddMethod(PlatformObject platform, string method, string signature) =>
        platform.Add(method, signature, arguments =>
        {
            // Recorded before the answer, so a call that is answered with a failure can still be
            // inspected. The callback then runs before the platform method returns.
            Calls.Add((method, arguments));
            var callback = (PlatformProxy)arguments[^1]!;
            if (responses.TryGetValue(method, out var respond))
            {
                respond(callback);
            }
            else
            {
                callback.SendResult([]);
            }
        });
}
