namespace Vex.Core.Data;

/// <summary>How the player has rated the game, and when that was asked.</summary>
[Serializable]
public class RatingUserData
{
    public const string FileName = "RatingUserData.json";

    private int playerRating;
    private int lastRatingRequestLevel;
    private int totalRequests;

    public int PlayerRating
    {
        get => playerRating;
        set => playerRating = value;
    }
    public int LastRatingRequestLevel
    {
        get => lastRatingRequestLevel;
        set => lastRatingRequestLevel = value;
    }
    public int TotalRequests
    {
        get => totalRequests;
        set => totalRequests = value;
    }
}
