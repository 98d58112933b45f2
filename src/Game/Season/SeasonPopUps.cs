/*
 * Builds the season event's popups: the notice that it has ended, the rules, the unlock
 * announcement and the final gift. Each Build method creates the component first, because the
 * tree's buttons or shared layout need the instance, and returns the finished scene object. The
 * art comes from SeasonDlcSprite. Texts are given as keys; the failure popup inserts the event's
 * title when it is enabled, and the completion popup gets its gifts through Bind.
 */
namespace Lexora.SeasonEvent;

/// <summary>Shows that the event has ended before the player completed it.</summary>
public sealed class SeasonFailedPopUp : PopUp
{
    public static SceneObject Build()
    {
        var popUp = new SeasonFailedPopUp();

        // The event's art may be unavailable after the event has ended. Draw an emblem behind it as a replacement.
        var emblem = Emblem.Build("clock", Palette.Panel, 0xFFC9553A);
        // Added as a child of the emblem, so the art covers the emblem when it is available. The
        // negative inset extends it 9 units beyond the bottom.
        emblem.Add(SeasonDlcSprite.Build(Box.Stretch(bottom: -9), "SE_Failed_Image"));
        return popUp.BuildTree(
            Card.Message(
                emblem,
                LexoraKeys.SEASON_EVENT_FAILED_TITLE,
                LexoraKeys.SEASON_EVENT_FAILED_DESC,
                LocallyKeys.CONTINUE,
                popUp.CloseClicked
            )
        );
    }

    public override void AppearSound() => AudioService.PlaySFX("season_event_timesup_popup");

    /// <summary>
    /// The title is inserted here and not in Build, so it is read again whenever the popup is
    /// enabled.
    /// </summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        // The card doesn't hand out its captions, so the description is found by its key. First
        // throws if no caption has that key, so it must stay the same as the key passed to
        // Card.Message.
        Object
            .FindAll<Caption>()
            .First(static text => text.Words == LexoraKeys.SEASON_EVENT_FAILED_DESC)
            .SetTextByKey(LexoraKeys.SEASON_EVENT_FAILED_DESC, ("{X}", SeasonEventManager.Instance.Title));
    }
}

/// <summary>Explains how the event works.</summary>
public sealed class SeasonHowToPlayPopUp : PopUp
{
    private const float HeadHeight = 420;

    public static SceneObject Build()
    {
        var popUp = new SeasonHowToPlayPopUp();
        // The positions 520 and 655 aren't derived from HeadHeight, so a taller header requires
        // moving the title and the text too.
        return popUp.BuildTree(
            Card.Build(
                990,
                Card.Head(HeadHeight, SeasonDlcSprite.Build(Box.Stretch(), "SE_Header")),
                Card.Title(LexoraKeys.SEASON_EVENT_HOW_TO_PLAY_TITLE, 520),
                Card.Text(LexoraKeys.SEASON_EVENT_HOW_TO_PLAY_DESC, 655, lines: 3),
                Card.MainButton(LocallyKeys.CONTINUE, popUp.CloseClicked)
            )
        );
    }

    public override void AppearSound() => AudioService.PlaySFX("holiday_offer_popup");
}

/// <summary>Announces that the event is unlocked.</summary>
public sealed class SeasonUnlockOverlay : MedalPopup
{
    protected override bool OpensAutomatically => true;

    public static SceneObject Build()
    {
        var popUp = new SeasonUnlockOverlay();
        return popUp.WithMedal(
            SeasonDlcSprite.Build(Box.At(178, 282, 724, 724), "SE_Unlock_Image"),
            LexoraKeys.SEASON_EVENT_UNLOCKED_TITLE,
            1018,
            Caption.Build(
                Box.At(120, 1150, 840, 130),
                LexoraKeys.SEASON_EVENT_UNLOCKED_DESC,
                TextStyles.Paragraph with
                {
                    Size = 46,
                    Fill = Palette.Paper,
                    MaxLines = 2,
                }
            )
        );
    }

    public override void AppearSound() => AudioService.PlaySFX("season_event_unlock_popup");
}

/// <summary>
/// Shows the final gift after the player has completed the event. It has the largest medal of all popups, because an
/// event takes the most levels.
/// </summary>
public sealed class SeasonCompletionPopUp : AchievementPopup
{
    /// <summary>
    /// Sets both the size of the medal and the start of its rays. The medal reaches from 540 - 236
    /// = 304 to 776, so it stays centered on 540 if the radius changes.
    /// </summary>
    private const float MedalRadius = 236;

    /// <summary>
    /// Filled by Bind. Three gifts take 3 * 276 + 2 * 30 = 888 of the 960 units; four would need
    /// 1194.
    /// </summary>
    private readonly SceneObject gifts = new("Gifts")
    {
        Box.At(60, 970, 960, 330),
        new Line { Spacing = 30 },
    };
    private readonly SceneObject explanation = Caption.Build(
        Box.At(120, 1330, 840, 120),
        LexoraKeys.NO_ADS_STARTS_NOW,
        TextStyles.Paragraph with
        {
            Fill = Palette.Paper,
            MaxLines = 2,
        }
    );

    /// <summary>
    /// The row of gifts is still empty afterwards, so Bind has to be called before the popup is of
    /// use.
    /// </summary>
    public static SceneObject Build()
    {
        var popUp = new SeasonCompletionPopUp();
        var medal = SeasonDlcSprite.Build(
            Box.At(540 - MedalRadius, 380, 2 * MedalRadius, 2 * MedalRadius),
            "SE_Medal",
            placeholder: "gift"
        );
        Emblem.AddRays(medal, MedalRadius, 20, 360);
        return popUp.BuildCelebration(
            MedalPopup.BuildStage(
                medal,
                LexoraKeys.SEASON_EVENT_COMPLETED_TITLE,
                116,
                popUp.gifts,
                popUp.explanation,
                Button.Build(Box.At(130, 1480, 820, 148), LocallyKeys.COLLECT, popUp.CloseClicked)
            )
        );
    }

    public override void AppearSound() => AudioService.PlaySFX("season_event_complete_popup");

    /// <summary>Shows the first reward of each type.</summary>
    public void Bind(IReadOnlyList<SeasonReward> finalRewards)
    {
        // The explanation concerns ad-free time, so it is hidden unless such a reward has a
        // positive amount.
        explanation.Active = finalRewards.Any(static reward => reward is { Kind: RewardType.NoAds, Amount: > 0 });
        // Removes the gifts of an earlier call, so Bind can be repeated. The loop runs over a
        // copy, because destroying a child changes the list of children.
        foreach (var previous in gifts.Children.ToArray())
        {
            previous.DestroyNow();
        }

        // Empty amounts are dropped before duplicates. For NoAds with the amounts 0, 30 and 60,
        // the gift with 30 is shown; in the reverse order, the 0 would win and then be dropped.
        foreach (
            var reward in finalRewards
                .Where(static reward => reward.Amount > 0)
                .DistinctBy(static reward => reward.Kind)
        )
        {
            gifts.Add(
                new($"{reward.Kind}")
                {
                    Box.Sized(276, 330),
                    new Shape(Bodies.Slab(SurfaceStyle.Porcelain, 44, 12)),
                    GiftRewardView.Build(Box.Stretch(bottom: 12), 148, reward.ToReward()),
                }
            );
        }
    }
}
