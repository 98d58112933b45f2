namespace Lexora.UI;

/// <summary>The root of the lobby: it can only be used from the moment in which the way leads there until it leads away.</summary>
public sealed class MainMenu : Component, IEventObserver<ScreenTransitionEvent>, IManualEventObserver
{
    public void OnNotify(ScreenTransitionEvent transition) =>
        Get<Group>()!.Interactable = transition.screen == ScreenType.MainMenu;

    protected override void OnCreated() => EventManager.Instance.Subscribe(this);

    protected override void OnDestroyed() => EventManager.Instance.Unsubscribe(this);
}
