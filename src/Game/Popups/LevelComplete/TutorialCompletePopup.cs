using static Lexora.Engine.Condition;

namespace Lexora.Popups;

/// <summary>Celebrates the first completed level. Its button opens a gift, and then the second level.</summary>
public sealed class TutorialCompletePopup : LevelEndPopup
{
    private const int NextLevel = 2;

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = [SHOW],
        Triggers = [APPEAR, HIDE, DISAPPEAR],
        States =
        [
            Hidden,
            new("Appear")
            {
                When = { On(APPEAR) },
                Clip = BuildCelebrationClip(),
                Next = "Shown",
            },
            new("Shown"),
            new("Given way")
            {
                When = { On(DISAPPEAR) },
                Clip = new(0.18f) { Track.Fade(1, 0).On(CONTENT) },
            },
        ],
    };

    private static int HintsReward =>
        ConfigController.Instance.GetConfig<GameplaySettings>().TutorialCompleteHintsReward;

    protected override AnimationStateMachine Clips => StateMachine;

    public static SceneObject Build()
    {
        var popUp = new TutorialCompletePopup();
        return popUp.WithBoard(
            LocallyKeys.TUTORIAL_COMPLETED_TITLE,
            Paragraph.Build(780, LocallyKeys.TUTORIAL_COMPLETED_DESC),
            Button.Build(Box.Sized(820, 158), LocallyKeys.CONTINUE, popUp.NextButtonClicked)
        );
    }

    public override void AppearSound() => AudioService.PlaySFX("level_complete_appear");

    /// <summary>Called by the Escape key. Continues as if the player had clicked the button.</summary>
    public override void Close() => NextButtonClicked();

    public void NextButtonClicked()
    {
        InputLocked(true);
        HintsManager.Instance.SetHints(HintsReward, "TutorialGift");
        AnalyticsHelpers.Send<TutorialCompleteAnalyticsEvent, TutorialCompletedEventData>(static () => new());
        if (PopUpsManager.ShowPopUp(PopUpType.TutorialGift) is GiftPopup gift)
        {
            gift.Initialize(new Reward(RewardType.Hints, HintsReward), GoToNextLevel);

            // Hide the card, so that it doesn't reappear after the gift.
            animator.Trigger(DISAPPEAR);
        }
        else
        {
            GoToNextLevel();
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        ShowTitle(LocallyKeys.LEVEL_NO);

        // Grant the gift's hints now, in case the player closes the game before opening the gift.
        SaveManager.Hints = Math.Max(SaveManager.Hints, HintsReward);
    }

    /// <summary>Opens the next level. The popup closes once the transition covers the screen.</summary>
    private static void GoToNextLevel()
    {
        PlayButton.LevelToLoad = Math.Max(NextLevel, LevelManager.CurrentLevelIndex(GameType.MainGame));
        EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.Gameplay, playAnimation: true));
    }
}
