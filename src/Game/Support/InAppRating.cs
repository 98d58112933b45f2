namespace Lexora.Services;

/// <summary>Asks the player to rate the game without leaving it.</summary>
public static class InAppRating
{
    public static Action? OnSuccess { get; set; }

    public static Action? OnFail { get; set; }

    /// <summary>
    /// Opens the rating popup and calls one of the callbacks when it is closed. Callbacks of an earlier request are
    /// dropped.
    /// </summary>
    public static void AskReview(Action? onSuccess, Action? onFail)
    {
        OnSuccess = onSuccess;
        OnFail = onFail;
        Log.Info("[InAppRating]: Flow Started!");
        ShowRatingPopup().Forget();
    }

    private static async Task ShowRatingPopup()
    {
        Action? callback = null;
        try
        {
            if (PopUpsManager.ShowPopUp<RatingPopup>() is { } popup)
            {
                await popup.Finished;
                Log.Info("[InAppRating]: Flow Finished");
                callback = popup.IsRated ? OnSuccess : OnFail;
            }
            else
            {
                Log.Error("[InAppRating]: Flow Operation Error: the rating popup could not be opened");
                callback = OnFail;
            }
        }
        finally
        {
            // Also release the callbacks if the scene was closed, because they keep its objects in memory.
            OnSuccess = OnFail = null;
        }

        callback?.Invoke();
    }
}
