namespace Lexora.Transition;

/// <summary>Switches between the screens of the game, behind the cover where the player looks on.</summary>
public sealed class ScreenTransitionManager : Component,
    IEventObserver<ScreenTransitionEvent>, IEventObserver<LevelLoadedEvent>, IEventObserver<LevelErrorEvent>
{
    private bool isLevelAwaited;

    public required GameplayController gameplayScreen { get; init; }

    public required TransitionScreen transitionScreen { get; init; }

    public void OnNotify(ScreenTransitionEvent transition)
    {
        Log.Info($"[LevelOverFlow] OnNotify: {transition.screen} {transition.playAnimation}");
        if (transition.playAnimation)
        {
            isLevelAwaited = true;
            transitionScreen.ShowAndHold(Switch);
        }
        else
        {
            Switch();
        }
    }

    public void OnNotify(LevelLoadedEvent loaded) => Uncover();

    public void OnNotify(LevelErrorEvent error) => Uncover();

    protected override void OnEnabled() => EventManager.Instance.SubscribeAll(this);

    protected override void OnStarted() => EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.Gameplay, playAnimation: false));

    protected override void OnDisabled() => EventManager.Instance.UnsubscribeAll(this);

    /// <summary>Whatever was asked for: there is nothing but the board yet.</summary>
    private void Switch()
    {
        gameplayScreen.Show();
        EventManager.Instance.Notify(new ScreenTransitionCompletedEvent(ScreenType.Gameplay));
    }

    /// <summary>The next level lies ready behind the cover.</summary>
    private void Uncover()
    {
        if (isLevelAwaited)
        {
            isLevelAwaited = false;
            transitionScreen.Hide();
        }
    }
}
