namespace EmberwickGames.Consent;

/// <summary>Provides the player's do-not-sell flag, which is null if it is unknown.</summary>
public interface IDoNotSellFlagProvider
{
    event Action<bool> OnDoNotSellChanged;

    bool? DoNotSell { get; }
}

/// <summary>Changes whether the player's data may be sold.</summary>
public interface IDoNotSellFlagModifier
{
    /// <summary>
    /// Whether the player can choose if their data may be sold. False outside the USA, and if the device's ad-tracking
    /// setting already forbids it.
    /// </summary>
    bool CanModify { get; }

    /// <param name="forceUpdate">
    /// Whether to apply the value even if <see cref="CanModify"/> is false. Use this for values that the player doesn't
    /// choose, such as the device's ad-tracking setting.
    /// </param>
    void UpdateDoNotSellFlag(bool doNotSellFlag, bool forceUpdate);

    /// <summary>Updates the do-not-sell flag if the device's ad-tracking setting has changed.</summary>
    void CheckAndUpdateDoNotSellFlagIfNeeded();
}
