namespace Lexora.LocalBackend;

/// <summary>
/// An object of the library whose methods take a message and answer with one. A call is done at once and in order, but its
/// answer takes a moment, as if it came from another program.
/// </summary>
internal abstract class PlatformUnit(LocalPlatform platform, string name) : PlatformObject($"{SdkPackage}.{name}")
{
    /// <summary>Whether it asks a server; the others do their work on the device.</summary>
    private readonly bool isRemote = name.StartsWith("joybay.", StringComparison.Ordinal);

    protected LocalPlatform Platform { get; } = platform;

    protected void On<TRequest>(string method, Func<TRequest, IMessage> answer)
        where TRequest : IMessage<TRequest>, new() =>
        AddMethod(method, Sig.BytesAndByteArrayCallback, arguments =>
            answer(Parse<TRequest>(arguments[0])).ToByteArray()
        );

    /// <summary>A method with other arguments; the last is the callback.</summary>
    protected void AddMethod(string method, string signature, Func<object?[], byte[]> answer) =>
        Add(method, signature, arguments =>
        {
            var callback = (PlatformProxy)arguments[^1]!;
            Do(
                method,
                () => answer(arguments),
                callback.SendResult,
                failure => callback.Fail(failure.Origin, failure.Domain, failure.Scope, failure.Detail)
            );
        });

    /// <summary>Does a call on the library's thread, and answers it exactly once, unless it was wished to be silent.</summary>
    protected void Do<T>(string method, Func<T> work, Action<T> answer, Action<PlatformFailure> fail)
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
                Platform.Thread.Run(() => answer(result), delay);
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

    /// <summary>Does a call that nobody waits for.</summary>
    protected void Do(string method, Action work) =>
        Do(
            method,
            () =>
            {
                work();
                return 0;
            },
            _ => { },
            _ => { }
        );

    /// <summary>A method that takes what the library calls when something happens, from then on.</summary>
    protected void Observer(string method, string type, Action<PlatformProxy> keep)
    {
        var package = type.LastIndexOf('.');
        Add(method, $"(L{type[..package]}/{type[(package + 1)..]};)V", arguments => keep((PlatformProxy)arguments[0]!));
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
