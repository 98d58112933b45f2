/*
 * Checks the personalization client: typed values made from flags and configurations, the requests
 * built for queries and reassignment, a refused submission, and the update event. Replies are
 * prepared on the fake platform, and requests are read back with Platform.Sent. The platform
 * reports new settings through an observer that the client registers.
 */
using Google.Protobuf.WellKnownTypes;
using Skyloom.Joybay;
using Skyloom.Joybay.Personalization;
using Skyloom.Protocol.Functional.Personalization.V1;
using Config = Skyloom.Protocol.Functional.Personalization.V1.PersonalizedConfig;
using Flag = Skyloom.Protocol.Functional.FeatureFlag.V1.FeatureFlagVariation;

namespace Lexora.Backend.Tests;

public sealed class PersonalizationTests : BackendTest
{
    [Fact]
    public async Task Feature_flags_and_configurations_are_converted_to_typed_values()
    {
        // The flags cover the conversions: BoolValue is text, where " TRUE " counts as true
        // despite case and spaces, and "yes" counts as false. The last two flags have no name, and
        // the last has no value either. The string "[]" must stay a string and not be parsed as a
        // list.
        Platform.SetResponse(
            "getMyPersonalizationAsync",
            new GetMyPersonalizationResponse
            {
                FeatureFlagVariations =
                {
                    new Flag
                    {
                        FeatureFlag = new() { Name = "segment" },
                        StringValue = "b",
                    },
                    new Flag
                    {
                        FeatureFlag = new() { Name = "on" },
                        BoolValue = " TRUE ",
                    },
                    new Flag
                    {
                        FeatureFlag = new() { Name = "off" },
                        BoolValue = "yes",
                    },
                    new Flag { IntValue = 3, IsDefault = true },
                    new Flag(),
                },
                Configs =
                {
                    new Config { Key = "text", StringValue = "[]" },
                    new Config
                    {
                        Key = "struct",
                        StructValue = new() { Fields = { ["a"] = Value.ForBool(true) } },
                    },
                    new Config { Key = "none" },
                },
            }
        );

        var info = (await Sdk.Joybay.Personalization.All()).Value;

        Assert.Equal(
            "PersonalizationInfo { FeatureFlags = [FeatureFlagVariation(segment=\"b\"), FeatureFlagVariation(on=true), "
                + "FeatureFlagVariation(off=false), FeatureFlagVariation(=3), FeatureFlagVariation(=nullvalue)], "
                + "Configs = [PersonalizedConfig(text, \"[]\"), PersonalizedConfig(struct, { \"a\": true }), PersonalizedConfig(none, nullvalue)] }",
            info.ToString()
        );
        // The text above shows a missing name as nothing before the equals sign; the key itself is
        // null, not an empty string.
        Assert.Null(info.FeatureFlags![3].Key);
    }

    [Fact]
    public async Task Feature_flag_request_contains_only_the_given_flag_names()
    {
        await Sdk.Joybay.Personalization.FeatureFlags(["a", "b"]);
        Assert.Equal(
            new() { Query = new() { FeatureFlagNames = { "a", "b" } } },
            Platform.Sent<GetMyPersonalizationRequest>()
        );

        // Null means no filter: the request still contains a Query, but an empty one.
        await Sdk.Joybay.Personalization.Configs(null);
        Assert.Equal(new() { Query = new() }, Platform.Sent<GetMyPersonalizationRequest>());

        await Sdk.Joybay.Personalization.Reassign(
            ReassignmentTrigger.AdValue,
            new Dictionary<string, string> { ["a"] = "1" }
        );
        // The value "1" is sent as a string and not turned into a number. Sent works here because
        // the trigger is passed as an object, leaving the Struct as the one byte array in the
        // call.
        Assert.Equal(new() { Fields = { ["a"] = Value.ForString("1") } }, Platform.Sent<Struct>());
    }

    [Fact]
    public async Task Submitting_a_feature_flag_variation_without_permission_is_refused()
    {
        // With origin 2 and domain 4, scope 3 selects the errors of this operation, in which
        // detail 2 is PermissionDenied.
        Platform.Fail("submitMyPendingFeatureFlagVariationAsync", 2, 4, 3, 2);

        var outcome = await Sdk.InternalDevTools.Personalization.SubmitMyPendingFeatureFlagVariation("segment", 5);

        Assert.Equal(SubmitMyPendingFeatureFlagVariationExecution.PermissionDenied, outcome.Status.Execution);
        // The fake records a call before it answers, so the request can be read although it was
        // refused.
        Assert.Equal(5, Platform.Sent<SubmitMyPendingFeatureFlagVariationRequest>().IntValue);
    }

    [Fact]
    public void Event_is_raised_when_the_backend_reports_new_personalization_settings()
    {
        var updates = 0;
        // Using Sdk here creates the client, without which the observer looked up below would not
        // be registered.
        Sdk.Joybay.Personalization.Updated += () => updates++;

        Platform.Observers["PersonalizationUpdatedObserver"].Call("personalizationUpdated");

        Assert.Equal(1, updates);
    }
}
