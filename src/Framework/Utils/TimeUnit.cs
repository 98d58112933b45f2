namespace OrreryGames.Utils;

/// <summary>The units that amounts of time are given in.</summary>
public enum TimeUnit
{
    Millisecond,
    Second,
    Minute,
    Hour,
    Day,
    Week,
}
