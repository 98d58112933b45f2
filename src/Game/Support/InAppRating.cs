namespace Lexora.Services;

/// <summary>Lets the player rate the game without leaving it.</summary>
public static class InAppRating
{
    public static Action? OnSuccess { get; set; }

    public static Action? OnFail { get; set; }

    /// <summary>Asks, and calls one of the two back however the question ends. Those of an earlier question are dropped.</summary>
    public static void AskReview(Action? onSuccess, Action? onFail)
    {
        (OnSuccess, OnFail) = (onSuccess, onFail);
        Log.Info("[InAppRating]: Flow Started!");
        ShowRatingPopup().Forget();
    }

    private static async Task ShowRatingPopup()
    {
        if (PopUpsManager.ShowPopUp<RatingPopup>() is not { } popup)
        {
            Log.Error("[InAppRating]: Flow Operation Error: there is no popup to ask with");
            OnFail?.Invoke();
            return;
        }

        await popup.Finished;
        Log.Info("[InAppRating]: Flow Finished");
        (popup.IsRated ? OnSuccess : OnFail)?.Invoke();
    }
}
