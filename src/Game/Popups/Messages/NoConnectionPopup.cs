namespace Lexora.Popups;

/// <summary>Reports that there is no network connection and lets the player retry.</summary>
public sealed class NoConnectionPopup : PopUp
{
    /// <summary>Called when the player clicks the retry button.</summary>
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
