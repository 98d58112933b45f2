namespace Vex.Core.Data;

/// <summary>The player's rating of the game, and when they were asked for it.</summary>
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
