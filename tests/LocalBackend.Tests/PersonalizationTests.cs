/*
 * Checks how the real client receives player segments and their settings from the local backend.
 * The base class starts both in a temporary folder with a copy of the shipped segments file, and a
 * test may call Start again to use other options. Tests sign in first, then edit the file or use
 * the developer tools, and read the outcome through Segment.
 */
using Skyloom.Joybay;
using Skyloom.Joybay.Personalization;
using Kind = Google.Protobuf.WellKnownTypes.Value.KindOneofCase;

namespace Lexora.LocalBackend.Tests;

public sealed class PersonalizationTests : LocalBackendTest
{
    /// <summary>
    /// The literal text of the linked settings for this segment. The default segment has "[]"
    /// instead, since the folder holds no file but the segments.
    /// </summary>
    private const string Linked = """[{"configName":"GameplaySettings","variantName":"generous","v":1}]""";

    [Fact]
    public async Task First_player_segment_in_the_content_file_is_the_default()
    {
        await SignIn();
        Assert.Equal(("default", "[]"), await Segment());

        // Taking "default" off the front makes "generous" the first entry. The backend isn't
        // restarted, so the edited file must take effect while it runs.
        File.WriteAllText(
            Content,
            File.ReadAllText(Content).Replace("""["default", "generous", """, """["generous", """)
        );

        Assert.Equal(("generous", Linked), await Segment());
        var settings = (await Sdk.Joybay.ConfigStorage.GetActiveConfig("GameplaySettings")).Value;
        Assert.Equal((1, Kind.StructValue), (settings.Version, settings.Value.Type));
    }

    [Fact]
    public async Task Personalization_request_with_names_returns_only_the_named_feature_flags()
    {
        await SignIn();

        // "other" matches no config, so the result must have none instead of falling back to the
        // full list.
        var named = (await Sdk.Joybay.Personalization.All(["creative-segment"], ["other"])).Value;

        Assert.Equal("creative-segment", Assert.Single(named.FeatureFlags!).Key);
        Assert.Empty(named.Configs!);
    }

    [Fact]
    public async Task Changed_player_segment_is_reported_when_the_session_is_renewed()
    {
        // Start creates a new Sdk, so the event handler below must be attached after it.
        Start(new() { SessionLength = TimeSpan.FromSeconds(0.5) });
        var updates = 0;
        Sdk.Joybay.Personalization.Updated += () => updates++;
        await SignIn();
        await Segment();

        // Outlasts one session of 500 ms while the content is unchanged, to show that time passing
        // alone doesn't raise the event.
        await Task.Delay(600);
        Assert.Equal(0, updates);
        File.WriteAllText(
            Content,
            File.ReadAllText(Content).Replace("""["default", "generous", """, """["generous", """)
        );
        await Wait.Until(() => updates > 0);

        Assert.Equal("generous", (await Segment()).Name);
    }

    [Fact]
    public async Task Player_segment_chosen_by_a_developer_applies_after_the_next_sign_in()
    {
        Start(new() { IsDeveloper = true });
        await SignIn();
        var tools = Sdk.InternalDevTools.Personalization;

        var options = (await tools.ListFeatureFlagDefinitions(["segment"])).Value!.Single().Variations;
        Assert.Equal(
            [("default", true), ("generous", false), ("adverts", false)],
            options.Select(option => (option.It<string>(), option.IsDefault))
        );
        Assert.True((await tools.SubmitMyPendingFeatureFlagVariation("segment", "generous")).IsOk);
        // The rejected name must not replace the pending choice, which the second sign-in below
        // still applies.
        Assert.False((await tools.SubmitMyPendingFeatureFlagVariation("segment", "unheard of")).IsOk);

        Assert.Equal("default", (await Segment()).Name);
        await SignIn();
        Assert.Equal(("generous", Linked), await Segment());
    }

    [Fact]
    public async Task Backend_does_not_let_players_choose_their_own_segment()
    {
        await SignIn();

        // Start was called without options here, so the player isn't a developer and the same
        // request as above is refused.
        var outcome = await Sdk.InternalDevTools.Personalization.SubmitMyPendingFeatureFlagVariation(
            "segment",
            "generous"
        );

        Assert.Equal(SubmitMyPendingFeatureFlagVariationExecution.PermissionDenied, outcome.Status.Execution);
    }

    [Fact]
    public void Every_player_segment_in_the_shipped_content_has_valid_settings()
    {
        var content = BackendContent.Read(Content, DateTime.UtcNow, Assert.Fail);

        Assert.All(content.Flags["segment"], segment => Assert.Contains(segment, content.Segments.Keys));
        Assert.All(content.Segments.Keys, segment => Assert.All(content.SettingsOf(segment), settings =>
            {
                Assert.True(settings.Variant.V > 0);
                // The text must begin as a JSON object or list. An empty text fails too, because
                // it has no first character.
                Assert.Contains(settings.Variant.Text[0], "{[");
            }));
    }

    /// <summary>
    /// Requests a reassignment and checks that a plain query then gives the same answer, so callers
    /// can rely on either. Single makes a missing or repeated flag or config fail the test.
    /// </summary>
    private async Task<(string Name, string Settings)> Segment()
    {
        var info = (await Sdk.Joybay.Personalization.Reassign(ReassignmentTrigger.AdValue, null)).Value;
        Assert.Equal($"{info}", $"{(await Sdk.Joybay.Personalization.All()).Value}");
        return (
            info.FeatureFlags!.Single(flag => flag.Key == "segment").It<string>(),
            info.Configs!.Single(config => config.Key == "linked_configs").Value.It<string>()
        );
    }
}
