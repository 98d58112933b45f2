/*
 * Checks the start of the client and the change of its log level. Initialize first validates the
 * key, then calls initAsync and finally collectMetadata; the recorded calls show how far it got.
 */
using Skyloom.Protocol.Functional.Auth.V1;

namespace Lexora.Backend.Tests;

public sealed class InitializationTests : BackendTest
{
    [Fact]
    public async Task Backend_client_initialization_sends_the_trimmed_API_key_and_installation_metadata()
    {
        Assert.True((await Sdk.Initialize(" key ")).IsOk);

        Assert.Equal("key", Platform.Calls[0].Arguments[0]);
        Assert.Equal("collectMetadata", Platform.Calls[^1].Method);
        Assert.Equal("SkyloomSDK 0.2.2", Platform.Sent<AuthenticateRequest>().AppPlatformInfo.UserAgent);
        Assert.DoesNotContain(Lines, line => line.Contains("key", StringComparison.Ordinal));
    }

    /// <summary>
    /// A missing or blank key ends before the platform is called, so 0 calls are recorded. Code 7
    /// comes from initAsync itself, so that one call is recorded and collectMetadata is never
    /// reached.
    /// </summary>
    [Theory]
    [InlineData(null, 0, "Failure(InvalidApiKey, [CrossPlatform/Input])", 0)]
    [InlineData("  ", 0, "Failure(InvalidApiKey, [CrossPlatform/Input])", 0)]
    [InlineData("key", 7, "Failure(Internal, [Native/Internal(Unspecified)])", 1)]
    public async Task Backend_client_initialization_stops_at_the_first_error(
        string? key,
        int code,
        string outcome,
        int calls
    )
    {
        Platform.SetResponse("initAsync", code);

        Assert.Equal(outcome, (await Sdk.Initialize(key)).ToString());
        Assert.Equal(calls, Platform.Calls.Count);
    }

    [Theory]
    [InlineData(0, "Ok", LogLevel.Error)]
    [InlineData(1, "Failure(Internal, [Native/Internal(Unspecified)])", LogLevel.Debug)]
    public void Backend_log_level_changes_only_if_the_platform_accepts_it(int result, string outcome, LogLevel level)
    {
        // The base class sets the static level to Debug before each test, so Debug in the second
        // row means that the refused change left it alone.
        Platform.LogLevelResult = result;

        Assert.Equal(outcome, Sdk.SetLogLevel(LogLevel.Error).ToString());
        Assert.Equal(level, SkyloomEngineLogging.LogLevel);
    }
}
