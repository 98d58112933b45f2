namespace Lexora.UI;

/// <summary>A level on the lobby's path or in the list of all levels.</summary>
public sealed partial class LevelButton : Component
{
    /// <summary>Seconds from the start of the unlock animation to <see cref="LevelUnlockAnimCompleted"/>.</summary>
    private const float UnlockAnimTime = 1.33f;

    private int levelIndex;

    public int Level => levelIndex;

    private Animator _animator => field ??= Get<Animator>()!;

    private Group _canvasGroup => field ??= Get<Group>()!;

    public void Initialize(int levelIndex)
    {
        this.levelIndex = levelIndex;
        _levelText.ForEach(text => text.Text = levelIndex.ToString(CultureInfo.InvariantCulture));
        MakeVisible();
    }

    public void MakeVisible() => SetVisible(true);

    public void MakeInvisible() => SetVisible(false);

    /// <summary>Starts the level regardless of the player's progress. Only used in the list of all levels.</summary>
    public void OnClick()
    {
        if (!PlayButton.CanStartLevel())
        {
            return;
        }

        Log.Info("LevelButton clicked");
        PlayButton.LevelToLoad = levelIndex;
        PlayButton.LevelStartInProgress = true;
        LevelManager.Instance.SetLevelIndex(GameType.MainGame, levelIndex);
        EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.Gameplay, playAnimation: true));
    }

    public void SetLocked() => GoTo(LOCKED_STATE_NAME);

    /// <summary>
    /// Plays the unlock animation, then sends <see cref="LevelUnlockAnimCompleted"/>. Other features wait for this
    /// event, so it is sent even if the lobby has been closed.
    /// </summary>
    public void SetUnlocked()
    {
        GoTo(UNLOCKED_STATE_NAME);
        Tween.Delay(UnlockAnimTime, () => EventManager.Instance.Notify(new LevelUnlockAnimCompleted(levelIndex)), this);
    }

    public void SetCurrentLevel() => GoTo(CURRENT_LEVEL_STATE_NAME);

    /// <summary>Plays the animation of a level that was just won or skipped.</summary>
    public void SetComplete(bool isLevelSkipped) => GoTo(isLevelSkipped ? INCOMPLETE_STATE_NAME : COMPLETE_STATE_NAME);

    public void SetCompleted() => GoTo(COMPLETED_STATE_NAME);

    private void SetVisible(bool isVisible)
    {
        _canvasGroup.Alpha = isVisible ? 1 : 0;
        _canvasGroup.Interactable = isVisible;
        _canvasGroup.BlocksPointer = isVisible;
    }

    private void GoTo(string state) => _animator.CrossFade(state, 0.1f);
}
