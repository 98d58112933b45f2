namespace Lexora.LocalBackend;

/// <summary>
/// Base class of the platform library's services. Each method receives a message and responds with a message. Calls are
/// processed in order. Their responses are slightly delayed, as if they came from another program.
/// </summary>
internal abstract class PlatformUnit(LocalPlatform platform, string name) : PlatformObject($"{SdkPackage}.{name}")
{
    /// <summary>
    /// Whether the real service would call a server, which may be unreachable. Other services only work on the device.
    /// </summary>
    private readonly bool isRemote = name.StartsWith("joybay.", StringComparison.Ordinal);

    protected LocalPlatform Platform { get; } = platform;

    protected void On<TRequest>(string method, Func<TRequest, IMessage> handler)
        where TRequest : IMessage<TRequest>, new() => AddMethod(method, Sig.BytesAndByteArrayCallback, arguments =>
        {
            var request = Parse<TRequest>(arguments[0]);
            if (TextLengths.AreChecked && TextLengths.FindInvalidField(request) is { } field)
            {
                Platform.LogError($"[{method}] The text of {field} is too long or too short");
            }

            return handler(request).ToByteArray();
        });

    /// <summary>Adds a method with the given signature. Its last argument must be the callback.</summary>
    protected void AddMethod(string method, string signature, Func<object?[], byte[]> handler) =>
        Add(method, signature, arguments =>
        {
            var callback = (PlatformProxy)arguments[^1]!;
            Execute(
                method,
                () => handler(arguments),
                callback.SendResult,
                failure => callback.Fail(failure.Origin, failure.Domain, failure.Scope, failure.Detail)
            );
        });

    /// <summary>
    /// Runs a call on the library's thread and responds exactly once, unless a missing response is simulated.
    /// </summary>
    protected void Execute<T>(string method, Func<T> work, Action<T> respond, Action<PlatformFailure> fail)
    {
        var faults = Platform.Options.Faults;
        var fault = faults.GetValueOrDefault(method) ?? faults.GetValueOrDefault("*");
        if (fault is { Silent: true })
        {
            return;
        }

        Platform.Thread.Run(() =>
        {
            var delay = fault?.Delay ?? TimeSpan.FromMilliseconds(Random.Shared.Next(4, 12));
            try
            {
                if (isRemote && !Platform.IsReachable())
                {
                    throw PlatformFailure.Unreachable;
                }

                var result = fault?.Codes is [var origin, var domain, var scope, var detail]
                    ? throw new PlatformFailure(origin, domain, scope, detail)
                    : work();
                Platform.Thread.Run(() => respond(result), delay);
            }
            catch (Exception exception)
            {
                var failure = exception as PlatformFailure ?? PlatformFailure.Internal(exception);
                if (failure.InnerException is { } cause)
                {
                    Platform.LogError($"[{method}] {cause}");
                }

                Platform.Thread.Run(() => fail(failure), delay);
            }
        });
    }

    /// <summary>Runs a call that doesn't send a response to the client.</summary>
    protected void Execute(string method, Action work) =>
        Execute(
            method,
            () =>
            {
                work();
                return 0;
            },
            _ => { },
            _ => { }
        );

    /// <summary>Adds a method that sets an observer, which the library calls when something happens.</summary>
    protected void AddObserver(string method, string type, Action<PlatformProxy> setObserver)
    {
        var package = type.LastIndexOf('.');
        Add(method, $"(L{type[..package]}/{type[(package + 1)..]};)V", arguments =>
            setObserver((PlatformProxy)arguments[0]!)
        );
    }

    protected static T Parse<T>(object? bytes)
        where T : IMessage<T>, new()
    {
        var message = new T();
        try
        {
            message.MergeFrom((byte[])bytes!);
        }
        catch (InvalidProtocolBufferException exception)
        {
            throw PlatformFailure.Input(exception);
        }

        return message;
    }
}
