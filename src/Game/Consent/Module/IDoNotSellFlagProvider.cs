namespace EmberwickGames.Consent;

/// <summary>Whether the player's data must not be sold; no value as long as nobody knows.</summary>
public interface IDoNotSellFlagProvider
{
    event Action<bool> OnDoNotSellChanged;

    bool? DoNotSell { get; }
}

/// <summary>Takes the player's choice whether data may be sold.</summary>
public interface IDoNotSellFlagModifier
{
    /// <summary>Off where the choice isn't the player's: outside the USA, and where the device has made it already.</summary>
    bool CanModify { get; }

    /// <param name="forceUpdate">Whether it is no choice but what the device wants.</param>
    void UpdateDoNotSellFlag(bool doNotSellFlag, bool forceUpdate);

    /// <summary>Follows the device when its own setting has changed.</summary>
    void CheckAndUpdateDoNotSellFlagIfNeeded();
}
