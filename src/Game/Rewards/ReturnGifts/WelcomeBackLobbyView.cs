/*
 * Puts the return gifts on a lobby button whose tap opens their popup. Refresh derives the
 * button's visibility, flags and status text from the manager's state, both when the component is
 * enabled and after each state change that the manager publishes.
 */
namespace Lexora.WelcomeBack;

/// <summary>The lobby button of the return gifts, shown while there are gifts to collect.</summary>
public sealed class WelcomeBackLobbyView : Component
{
    /// <summary>
    /// Looked up on first use, because Build creates this component before the button that it is
    /// added to.
    /// </summary>
    private LobbyButton lobbyButton => field ??= Get<LobbyButton>()!;

    private static WelcomeBackManager Manager => WelcomeBackManager.Instance;

    public static SceneObject Build()
    {
        var view = new WelcomeBackLobbyView();
        var lobbyButton = LobbyButton.Build("gift orchid", LexoraKeys.GIFTS, view.OnOpenPopupClicked);
        lobbyButton.Add(view);
        return lobbyButton;
    }

    public void Refresh()
    {
        var state = Manager.GetState();
        var isReady = state == WelcomeBackFeatureState.ActiveRewardAvailable;
        lobbyButton.IsShown = isReady || state == WelcomeBackFeatureState.ActiveTimerRunning;
        lobbyButton.Set(LobbyButton.INSTANT, true);
        lobbyButton.Set(LobbyButton.UNLOCKED, true);
        lobbyButton.Set(LobbyButton.CLAIM, isReady);
        if (isReady)
        {
            lobbyButton.StatusText = LocallyKeys.CLAIM_PRIZE;
        }
        else
        {
            // Passes the method instead of its result, so that the button can ask for the
            // remaining time again.
            lobbyButton.ShowTimeLeft(Manager.GetTimeUntilNextReward);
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
        Subscribe(OnStateChanged, on => Manager.OnStateChanged += on, off => Manager.OnStateChanged -= off);
        // The event only reports changes, so the current state has to be read once here.
        Refresh();
    }

    private void OnStateChanged(WelcomeBackFeatureState state) => Refresh();
}
