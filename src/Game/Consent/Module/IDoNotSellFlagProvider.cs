namespace EmberwickGames.Consent;

/// <summary>Provides the player's do-not-sell flag, which is null until it is known.</summary>
public interface IDoNotSellFlagProvider
{
    event Action<bool> OnDoNotSellChanged;

    bool? DoNotSell { get; }
}

/// <summary>Changes whether the player's data may be sold.</summary>
public interface IDoNotSellFlagModifier
{
    /// <summary>
    /// Whether the player can choose if their data may be sold. False outside the USA, and if the device's setting
    /// already decides.
    /// </summary>
    bool CanModify { get; }

    /// <param name="forceUpdate">
    /// Apply the value even if the player can't choose, because the device's setting requires it.
    /// </param>
    void UpdateDoNotSellFlag(bool doNotSellFlag, bool forceUpdate);

    /// <summary>Updates the do-not-sell flag if the device's ad-tracking setting has changed.</summary>
    void CheckAndUpdateDoNotSellFlagIfNeeded();
}
