/*
 * Registers three handlers under the unit name "Sdk", each of which reads its arguments by
 * position, so a lambda must stay in step with the signature beside it.
 */
using Skyloom.Protocol.Functional.Auth.V1;

namespace Lexora.LocalBackend;

/// <summary>The root object of the platform library.</summary>
internal sealed class Sdk : PlatformUnit
{
    private const int LastLogLevel = 5;

    public Sdk(LocalPlatform platform)
        : base(platform, "Sdk")
    {
        Add("initAsync", Sig.StringAndIntCallback, arguments =>
        {
            var callback = (PlatformProxy)arguments[1]!;
            // A blank first argument raises an input failure. The callback then gets the failure's
            // domain, raised to at least 1, so that a failure can't look like the 0 that reports
            // success.
            Execute(
                "initAsync",
                () => string.IsNullOrWhiteSpace((string?)arguments[0]) ? throw PlatformFailure.Input() : 0,
                callback.SendResult,
                failure => callback.SendResult(Math.Max(1, failure.Domain))
            );
        });
        Add("collectMetadata", Sig.Bytes, arguments =>
            Execute("collectMetadata", () => platform.Files.Write("metadata", Parse<AuthenticateRequest>(arguments[0])))
        );
        Add("setLogLevel", $"(L{Classes.LogLevel};){Types.Int}", arguments =>
        {
            var level = ((LogLevel)arguments[0]!).Code;
            // Codes 0 to 5 are accepted. A code of 6 or -1 keeps the current level and returns 1.
            var isKnown = level is >= 0 and <= LastLogLevel;
            platform.LogLevel = isKnown ? level : platform.LogLevel;
            return isKnown ? 0 : 1;
        });
    }
}

internal sealed class LogLevel(int code) : PlatformObject(Classes.LogLevel)
{
    public int Code => code;
}
