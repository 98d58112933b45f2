namespace Lexora.Popups;

/// <summary>Tells that there is no way to the network, and lets the player try again.</summary>
public sealed class NoConnectionPopup : PopUp
{
    /// <summary>Called when the player wants to try again.</summary>
    public Action? OnRetryButtonClicked { get; set; }

    public override bool UseSystemBackButton => false;

    public static SceneObject Build()
    {
        var popUp = new NoConnectionPopup();
        return popUp.BuildTree(
            Card.Message(
                Emblem.Build("connection lost", Palette.Panel),
                LocallyKeys.CONNECTION_LOST,
                LocallyKeys.NO_INTERNET_CONNECTION,
                LocallyKeys.TRY_AGAIN,
                popUp.OnRetryButtonClickedEvent
            )
        );
    }

    public void OnRetryButtonClickedEvent()
    {
        AnalyticsHelpers.Send<ErrorPopupTappedAnalyticsEvent, ErrorPopupTappedEventData>(static () =>
            new(ErrorPopupType.LostConnection, TransitionScreenType.Loading, "retry")
        );
        OnRetryButtonClicked?.Invoke();
        Close();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        AnalyticsHelpers.Send<ErrorPopupShownAnalyticsEvent, ErrorPopupShownEventData>(static () =>
            new(ErrorPopupType.LostConnection, TransitionScreenType.Loading)
        );
    }
}
