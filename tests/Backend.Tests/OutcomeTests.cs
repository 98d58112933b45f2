/*
 * Checks how the four platform error codes turn into an error report and a status, and how
 * outcomes are written as text. The asynchronous tests use requestTimeAsync as a simple call whose
 * answer they control.
 */
using Skyloom;
using Skyloom.Joybay.StateStorage;

namespace Lexora.Backend.Tests;

public sealed class OutcomeTests : BackendTest
{
    /// <summary>
    /// Codes 2, 4, 1, 2 read as Native, Execution, StateStorage, StaleVersion. Input errors leave
    /// scope and detail out of the text. A detail without a name is printed as its number, here 42,
    /// and an unknown scope such as 12 gives Unspecified but keeps the kind Execution. Origin 0 has
    /// no name either, and four zeros are still a failure here.
    /// </summary>
    [Theory]
    [InlineData(2, 4, 1, 2, "[Native/Execution(StateStorage(StaleVersion))]", SdkErrorKind.Execution)]
    [InlineData(3, 3, 7, 9, "[CrossPlatform/Input]", SdkErrorKind.Input)]
    [InlineData(1, 2, 0, 5, "[Foundation/Networking(RateLimited)]", SdkErrorKind.Network)]
    [InlineData(2, 9, 0, 42, "[Native/Internal(42)]", SdkErrorKind.Internal)]
    [InlineData(2, 4, 12, 1, "[Native/Execution(Unspecified)]", SdkErrorKind.Execution)]
    [InlineData(0, 0, 0, 0, "[0/Internal(Unspecified)]", SdkErrorKind.Internal)]
    public async Task Platform_error_codes_are_converted_to_an_error_report(
        int origin,
        int domain,
        int scope,
        int detail,
        string text,
        SdkErrorKind kind
    )
    {
        Platform.Fail("requestTimeAsync", origin, domain, scope, detail);

        var outcome = await Sdk.Joybay.System.RequestTime();

        Assert.False(outcome.IsOk);
        Assert.Equal((text, kind), (outcome.ErrorReport!.ToString(), outcome.Status.Kind));
    }

    [Fact]
    public async Task Platform_call_fails_if_its_response_is_invalid_but_not_if_it_is_empty()
    {
        // The byte 8 announces a varint that never follows, so parsing fails. Zero bytes are a
        // valid message with default values, which makes the time the Unix epoch.
        Platform.SetResponse("requestTimeAsync", [8]);
        var damaged = await Sdk.Joybay.System.RequestTime();
        Platform.SetResponse("requestTimeAsync", []);
        var empty = await Sdk.Joybay.System.RequestTime();

        Assert.Equal("Failure(Internal, [CrossPlatform/Internal(Unspecified)])", damaged.ToString());
        // Both calls are finished by now, so this also requires that the empty response logged
        // nothing after the error.
        Assert.StartsWith("Error [requestTimeAsync] ", Lines[^1], StringComparison.Ordinal);
        Assert.Equal(DateTime.UnixEpoch, empty.Value.UtcNow);
    }

    [Fact]
    public void Result_of_a_backend_call_has_a_readable_text_for_the_log()
    {
        var report = SdkErrorReport.FromCodes(2, 4, 1, 2);
        // The typed error and the platform's report are separate values, and the text shows both.
        var failure = Outcome<StateResolution, ApiError<SaveMyStateExecution>>.Error(
            new(SdkErrorKind.Execution, SaveMyStateExecution.StaleVersion),
            report
        );

        Assert.Equal(
            "Failure(Execution(StaleVersion), [Native/Execution(StateStorage(StaleVersion))])",
            failure.ToString()
        );
        Assert.Equal("Success(5)", Outcome<int, ApiError>.Ok(5).ToString());
        Assert.Equal("Ok", Outcome<ApiError>.Ok.ToString());
    }
}
