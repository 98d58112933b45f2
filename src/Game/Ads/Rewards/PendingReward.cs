namespace Lexora.Configs;

/// <summary>What the player has earned with an advert and not got yet, since the advert is still there.</summary>
public sealed class PendingReward
{
    /// <summary>Names it once and for all; empty when nothing is owed.</summary>
    public string id = "";

    /// <summary>Where the advert was wished for, which says what is owed.</summary>
    public string placement = "";

    /// <summary>Of hints, coins or moves.</summary>
    public int amount;

    /// <summary>Moves are for the board of this kind of play.</summary>
    public GameType gameType;

    /// <summary>The past day that can be played.</summary>
    public string day = "";

    /// <summary>What analytics learns of the advert's end; none where the advertising module tells it.</summary>
    public AdEndedEventData? end;
}
