namespace Lexora.Configs;

/// <summary>A reward that was earned with an ad but not granted yet, because the ad is still open.</summary>
public sealed class PendingReward
{
    /// <summary>Unique ID of the reward; empty if there is none.</summary>
    public string id = "";

    /// <summary>Placement of the ad, which determines the kind of reward.</summary>
    public string placement = "";

    /// <summary>Number of hints, coins or moves.</summary>
    public int amount;

    /// <summary>If the reward consists of moves, the game mode in which the player gets them.</summary>
    public GameType gameType;

    /// <summary>The past daily challenge that the ad unlocks.</summary>
    public string day = "";

    /// <summary>Analytics data about the end of the ad; null if the ad module has already reported it.</summary>
    public AdEndedEventData? end;
}
