namespace Lexora.Services;

/// <summary>
/// Decides when the player is asked to rate the game: once, after one of the levels set in
/// <see cref="GameplaySettings"/>.
/// </summary>
public sealed class RatingService : SceneSingleton<RatingService>
{
    private const string ShownKey = "rating_screen_shown";

    public static bool IsRatingScreenShown
    {
        get => KeyValueStore.Current.GetBool(ShownKey);
        set
        {
            KeyValueStore.Current.Set(ShownKey, value);
            KeyValueStore.Current.Flush();
        }
    }

    private GameplaySettings Settings => ConfigController.ConfigNullChecker(ref field);

    public bool CanShowRating(int level)
    {
        var first = Settings.RateUs_UnlockLevel;
        var frequency = Settings.RateUs_Frequency;
        return first > 0
            && !IsRatingScreenShown
            && level >= first
            && (level == first || (frequency != 0 && (level - first) % frequency == 0));
    }

    /// <summary>Asks for a rating if it is due after this level.</summary>
    /// <param name="onClose">
    /// Called when the player has closed the popup. Not called if the method returns false.
    /// </param>
    /// <returns>Whether the player is asked.</returns>
    public bool RequestRating(int level, Action onClose)
    {
        if (!CanShowRating(level))
        {
            return false;
        }

        Log.Info($"Requesting rating for level {level}");
        IsRatingScreenShown = true;
        InAppRating.AskReview(onClose, onClose);
        return true;
    }
}
