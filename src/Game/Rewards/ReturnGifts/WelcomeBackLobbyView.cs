namespace Lexora.WelcomeBack;

/// <summary>The door to the return gifts, for as long as there are any.</summary>
public sealed class WelcomeBackLobbyView : Component
{
    private Door door => field ??= Get<Door>()!;

    private static WelcomeBackManager Manager => WelcomeBackManager.Instance;

    public static SceneObject Build()
    {
        var view = new WelcomeBackLobbyView();
        var door = Door.Build("gift", LexoraKeys.GIFTS, view.OnOpenPopupClicked);
        door.Add(view);
        return door;
    }

    public void Refresh()
    {
        var state = Manager.GetState();
        var isReady = state == WelcomeBackFeatureState.ActiveRewardAvailable;
        door.IsShown = isReady || state == WelcomeBackFeatureState.ActiveTimerRunning;
        door.Set(Door.INSTANT, true);
        door.Set(Door.UNLOCKED, true);
        door.Set(Door.CLAIM, isReady);
        if (isReady)
        {
            door.Note = LocallyKeys.CLAIM_PRIZE;
        }
        else
        {
            door.Timer.Initialize(Manager.GetTimeUntilNextReward);
        }
    }

    public void OnOpenPopupClicked()
    {
        AudioService.PlaySFX("ui_tap_widget");
        HapticsManager.Instance.PlayLightImpact();
        Manager.OpenPopup(WelcomeBackOpenReason.LobbyButton);
    }

    protected override void OnEnabled()
    {
        Manager.OnStateChanged += FollowState;
        Refresh();
    }

    protected override void OnDisabled() => Manager?.OnStateChanged -= FollowState;

    private void FollowState(WelcomeBackFeatureState state) => Refresh();
}
