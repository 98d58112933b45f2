/*
 * Checks what DeepLinkController reads from a link: debug arguments, the player segment and the
 * target of an offer. The tests build links from the controller's own appIdentifier, so the inline
 * data holds only what follows it. The controller shares a stage with a ConfigController, whose
 * settings decide whether debug arguments count.
 */
namespace Lexora.Game.Tests.Links;

/// <summary>Tests which links and arguments the game accepts.</summary>
public sealed class DeepLinkTests : StageTest
{
    private readonly DeepLinkController links = new();

    public DeepLinkTests() => Stage.Open(new("Links") { new ConfigController(), links });

    /// <summary>
    /// Of two arguments with the same key, the first wins. Parts without exactly one equals sign
    /// are dropped, so "x&amp;y=2&amp;z=1=2" leaves only y. In the last case, the x extends the app
    /// identifier, so the link no longer matches.
    /// </summary>
    [Theory]
    [InlineData("://debugTools?a=1&a=2", "a=1")]
    [InlineData("://debugTools?x&y=2&z=1=2", "y=2")]
    [InlineData("://debugTools?", "")]
    [InlineData("://offers?a=1", "")]
    [InlineData("x://debugTools?a=1", "")]
    public void Debug_link_arguments_are_parsed(string link, string expected)
    {
        links.DeepLink = links.appIdentifier + link;
        Assert.Equal(
            expected,
            string.Join(
                '&',
                links.GetDebugModeArguments().Select(static argument => $"{argument.Key}={argument.Value}")
            )
        );
    }

    [Theory]
    [InlineData("debugPanel=enabled", true)]
    [InlineData("configs=dev", true)]
    [InlineData("configs=Prod", false)]
    [InlineData("configs=../../elsewhere", false)]
    [InlineData("skyloom=dev", true)]
    [InlineData("skyloom=mine", false)]
    [InlineData("force_auth=hang", true)]
    [InlineData("force_auth=forced_auth_failure", true)]
    [InlineData("force_auth=99", false)]
    public void Debug_link_arguments_work_only_on_developer_machines_and_with_known_values(
        string argument,
        bool isKnown
    )
    {
        links.DeepLink = $"{links.appIdentifier}://debugTools?{argument}";
        Assert.False(HasArgument(links));

        ConfigController.Instance.GetConfig<LocalBackendSettings>().isDeveloper = true;
        // A new controller reads the same link, so what the first one answered before the setting
        // changed can't affect the result.
        var next = new DeepLinkController { DeepLink = links.DeepLink };
        Assert.Equal(isKnown, HasArgument(next));

        // Compares only the key, for example "configs" of "configs=dev". An unknown value must
        // therefore remove the whole argument.
        bool HasArgument(DeepLinkController controller) =>
            controller.GetDebugModeArguments().ContainsKey(argument.Split('=')[0]);
    }

    [Fact]
    public void First_debug_link_sets_the_player_segment_and_later_ones_are_ignored()
    {
        Assert.Empty(DeepLinkController.GetSegmentName());
        links.DeepLink = $"{links.appIdentifier}://debugTools?segment=tiny";
        Assert.Equal("tiny", DeepLinkController.GetSegmentName());
        links.DeepLink = $"{links.appIdentifier}://debugTools?segment=generous";
        Assert.Equal("tiny", DeepLinkController.GetSegmentName());
    }

    [Fact]
    public void Debug_link_opened_while_the_game_runs_does_not_change_the_player_segment()
    {
        // The link arrives through the stage's notification here instead of the DeepLink property,
        // and a frame runs before the check.
        _ = Stage.NotifyReopened($"{links.appIdentifier}://debugTools?segment=tiny");
        Run();
        Assert.Empty(DeepLinkController.GetSegmentName());
    }

    [Theory]
    [InlineData("://offers?target=Holiday_Offer", true)]
    [InlineData("://offers/?x=1&target=holiday_offer", true)]
    [InlineData("://offers?target=other", false)]
    [InlineData("://offers", false)]
    [InlineData("://debugTools?target=holiday_offer", false)]
    public void Offer_link_opens_its_offer_only_once(string link, bool opens)
    {
        links.DeepLink = links.appIdentifier + link;
        // Asking must not use up the argument, or the next line would fail. Upper and lower case
        // in the target don't matter.
        Assert.Equal(opens, links.HasUnusedArgument("target", "holiday_offer"));
        Assert.Equal(opens, links.ConsumeArgumentOnce("target", "holiday_offer"));
        Assert.False(links.HasUnusedArgument("target", "holiday_offer"));
        Assert.False(links.ConsumeArgumentOnce("target", "holiday_offer"));
    }
}
