namespace Lexora.GiftProgressBar;

/// <summary>
/// The tag "New goal" on the play button. Shown after the player has received a reward or feature from the progress bar,
/// until they press Play. After the last reward there is no new goal, so the tag only says "New".
/// </summary>
public sealed class PlayButtonNewTagController
    : Component,
        IEventObserver<ProgressBarRewardPresentationCompleteEvent>,
        IEventObserver<ProgressBarNewTagConsumedEvent>
{
    private readonly SceneObject newTagObject = Pill.Tag(
        Box.Sized(0, 50, Anchor.Bottom with { Pivot = new(0.5f) }, 0, 28),
        LexoraKeys.NEW_GOAL
    );

    public static void AddTo(SceneObject playButton)
    {
        var tag = new PlayButtonNewTagController();
        playButton.Add(tag);
        playButton.Add(tag.newTagObject);
    }

    public void Refresh()
    {
        var manager = ProgressBarGiftManager.Instance;
        newTagObject.Get<Caption>()!.Words = manager.AllRewardsCompleted ? LexoraKeys.NEW : LexoraKeys.NEW_GOAL;
        newTagObject.Active = manager.ShowPlayButtonNewTag;
    }

    public void OnPlayButtonClicked() => ProgressBarGiftManager.Instance.ConsumePlayButtonNewTag();

    public void OnNotify(ProgressBarRewardPresentationCompleteEvent presented) => Refresh();

    public void OnNotify(ProgressBarNewTagConsumedEvent consumed) => Refresh();

    protected override void OnEnabled() => Refresh();
}
