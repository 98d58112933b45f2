namespace Lexora.UI;

/// <summary>
/// The root of the lobby. It accepts input as soon as a transition to the lobby starts, and stops accepting it when a
/// transition to another screen starts.
/// </summary>
public sealed class MainMenu : Component, IEventObserver<ScreenTransitionEvent>, IManualEventObserver
{
    public void OnNotify(ScreenTransitionEvent transition) =>
        Get<Group>()!.Interactable = transition.screen == ScreenType.MainMenu;

    protected override void OnCreated() => EventManager.Instance.Subscribe(this);

    protected override void OnDestroyed() => EventManager.Instance.Unsubscribe(this);
}
