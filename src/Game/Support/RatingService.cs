namespace Lexora.Services;

/// <summary>Decides when the player is asked to rate the game: once, after a level that the settings name.</summary>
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
        var (first, frequency) = (Settings.RateUs_UnlockLevel, Settings.RateUs_Frequency);
        return first > 0
            && !IsRatingScreenShown
            && level >= first
            && (level == first || (frequency != 0 && (level - first) % frequency == 0));
    }

    /// <summary>Asks if it is time; false when it isn't, and nobody calls back then.</summary>
    /// <param name="onClose">Called when the player has answered or refused.</param>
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
