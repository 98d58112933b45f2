/*
 * Covers analytics: events sent asynchronously through captureRawAsync, and user properties sent
 * synchronously through setUserProperty. Properties travel as serialized protobuf Struct or Value
 * messages, which the tests read back from the fake library as JSON text. Invalid input is
 * expected to come back as an error status, except for reserved keys, which throw when the event
 * or property is built.
 */
using Google.Protobuf.WellKnownTypes;
using Skyloom;
using Skyloom.Tallybay.Capture;

namespace Lexora.Backend.Tests;

public sealed class CaptureTests : BackendTest
{
    private static readonly Dictionary<string, PropertyValue> Level = new() { ["level"] = new(5) };

    [Fact]
    public async Task Analytics_events_are_sent_with_their_properties()
    {
        Assert.True((await Sdk.Tallybay.Capture.Capture(new("start"))).IsOk);
        Assert.Equal("start", Platform.Calls[^1].Arguments[0]);
        Assert.Empty((byte[])Platform.Calls[^1].Arguments[1]!);

        var won = new AnalyticsEvent("won", Level, new ComputedEventProperty("stars", new(3)));
        await Sdk.Tallybay.Capture.Capture(won);

        Assert.Equal("""{ "level": 5, "$value": { "stars": 3 } }""", Platform.Sent<Struct>().ToString());
        Assert.Equal("""won { level: 5, $value: { "stars": 3 } }""", won.ToString());
        // Level is shared and static; adding the computed "$value" entry must not change the
        // caller's dictionary.
        Assert.Single(Level);
    }

    [Fact]
    public async Task Analytics_event_that_cannot_be_sent_returns_an_error()
    {
        Platform.Fail("captureRawAsync", 2, 4, 9, 1);
        Assert.Equal(SdkErrorKind.Execution, (await Sdk.Tallybay.Capture.Capture(new("start"))).Status.Kind);

        // Four zero codes passed to the failure callback count as success for this method.
        Platform.Fail("captureRawAsync", 0, 0, 0, 0);
        Assert.True((await Sdk.Tallybay.Capture.Capture(new("start"))).IsOk);

        // A default event has no name, and the default property value below has kind None; both
        // end as Internal errors. An intended null is written as PropertyValue.Null() instead.
        Assert.Equal(SdkErrorKind.Internal, (await Sdk.Tallybay.Capture.Capture(default)).Status.Kind);

        var nothing = new AnalyticsEvent("start", new Dictionary<string, PropertyValue> { ["a"] = default });
        Assert.Equal(SdkErrorKind.Internal, (await Sdk.Tallybay.Capture.Capture(nothing)).Status.Kind);
        Assert.StartsWith("Error Unknown PropertyValue type: None\n", Lines[^1]);
    }

    [Fact]
    public void Analytics_property_keys_that_start_with_a_dollar_sign_are_rejected()
    {
        // Only a leading dollar sign is reserved, so "a$" is accepted at the end of this test.
        var reserved = new Dictionary<string, PropertyValue> { ["$a"] = new(1) };

        Assert.Throws<ArgumentException>(() => new AnalyticsEvent("start", reserved));
        Assert.Throws<ArgumentException>(() => new EventProperty("$a", new(1)));
        Assert.Throws<ArgumentException>(() => new ComputedEventProperty(reserved));
        Assert.Equal("a$: 1", new EventProperty("a$", new(1)).ToString());
    }

    [Fact]
    public void User_properties_for_analytics_are_sent_to_the_backend_immediately()
    {
        var capture = Sdk.Tallybay.Capture;
        var outcomes = new[]
        {
            capture.SetUserProperty("a", new(1)),
            capture.SetUserPropertyOnce("a", new(1)),
            capture.SetUserPropertyPermanently("a", new(1)),
            capture.AddUserProperty("a", PropertyValue.Null()),
        };

        Assert.All(outcomes, outcome => Assert.True(outcome.IsOk));
        // The first argument tells the kind of change: 0 to set, 1 to set once, 2 to set
        // permanently, 4 to add.
        Assert.Equal([0, 1, 2, 4], Platform.Calls.Select(call => (int)call.Arguments[0]!));
        Assert.Equal(Value.ForNull(), Platform.Sent<Value>());
        // A default value is refused before the library is called, so the count of calls stays at
        // 4.
        Assert.Equal(SdkErrorKind.Input, capture.SetUserProperty("a", default).Status.Kind);
        Assert.Equal(4, Platform.Calls.Count);
    }

    /// <summary>
    /// Named leaves become null and nested objects keep their shape, while the empty list "d"
    /// disappears. A list of plain values collapses to one null, and in the mixed list the two
    /// plain values give a single null before the object. An empty object names nothing to remove
    /// and a top-level list is no property tree, so both are refused.
    /// </summary>
    [Theory]
    [InlineData("""{ "a": 1, "b": { "c": "text", "d": [ ] } }""", """{ "a": null, "b": { "c": null } }""")]
    [InlineData("""{ "l": [ 1, 2 ] }""", """{ "l": null }""")]
    [InlineData("""{ "l": [ 1, "text", { "k": true } ] }""", """{ "l": [ null, { "k": null } ] }""")]
    [InlineData("""{ "a": { } }""", null)]
    [InlineData("""[ "a" ]""", null)]
    public void Removing_analytics_user_properties_sends_their_names_with_null_values(string named, string? tree)
    {
        var value = Value.Parser.ParseJson(named);
        // StructValue is null when the JSON is not an object, so the last row takes the other
        // branch and passes a list holding "a".
        var outcome = Sdk.Tallybay.Capture.UnsetUserProperty(
            value.StructValue is { } fields ? new PropertyValue(fields) : new PropertyValue([new("a")])
        );

        Assert.Equal(tree is not null, outcome.IsOk);
        Assert.Equal(tree, tree is null ? null : Platform.Sent<Value>().ToString());
    }

    [Fact]
    public void Removing_an_analytics_user_property_by_path_sends_only_that_path()
    {
        var path = PropertyPath.Root("a").Child("b");

        Assert.True(Sdk.Tallybay.Capture.UnsetUserProperty(path).IsOk);

        Assert.Equal("""{ "a": { "b": null } }""", Platform.Sent<Value>().ToString());
        Assert.Equal("a.b", path.ToString());
    }
}
