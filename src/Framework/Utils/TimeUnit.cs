namespace OrreryGames.Utils;

/// <summary>Units of time.</summary>
public enum TimeUnit
{
    Millisecond,
    Second,
    Minute,
    Hour,
    Day,
    Week,
}
