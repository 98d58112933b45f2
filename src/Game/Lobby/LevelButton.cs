namespace Lexora.UI;

/// <summary>One level of a list or of the lobby's path, from locked over current to won.</summary>
public sealed partial class LevelButton : Component
{
    /// <summary>Seconds after which all that waits for the step of the path goes on.</summary>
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

    public void MakeVisible() =>
        (_canvasGroup.Alpha, _canvasGroup.Interactable, _canvasGroup.BlocksPointer) = (1, true, true);

    public void MakeInvisible() =>
        (_canvasGroup.Alpha, _canvasGroup.Interactable, _canvasGroup.BlocksPointer) = (0, false, false);

    /// <summary>Goes to the level, whatever the player has come to: only for where levels are chosen freely.</summary>
    public void OnClick()
    {
        if (!PlayButton.CanStartLevel())
        {
            return;
        }

        Log.Info("LevelButton clicked");
        (PlayButton.LevelToLoad, PlayButton.LevelStartInProgress) = (levelIndex, true);
        LevelManager.Instance.SetLevelIndex(GameType.MainGame, levelIndex);
        EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.Gameplay, playAnimation: true));
    }

    public void SetLocked() => GoTo(LOCKED_STATE_NAME);

    /// <summary>The player has just come to this level. Much waits for the end of that, so it is told also where the lobby has gone meanwhile.</summary>
    public void SetUnlocked()
    {
        GoTo(UNLOCKED_STATE_NAME);
        Tween.Delay(UnlockAnimTime, () => EventManager.Instance.Notify(new LevelUnlockAnimCompleted(levelIndex)), this);
    }

    public void SetCurrentLevel() => GoTo(CURRENT_LEVEL_STATE_NAME);

    /// <summary>The level was just won, or left out.</summary>
    public void SetComplete(bool isLevelSkipped) => GoTo(isLevelSkipped ? INCOMPLETE_STATE_NAME : COMPLETE_STATE_NAME);

    public void SetCompleted() => GoTo(COMPLETED_STATE_NAME);

    private void GoTo(string state) => _animator.CrossFade(state, 0.1f);
}
