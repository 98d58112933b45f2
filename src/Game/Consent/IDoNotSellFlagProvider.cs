namespace Lexora.Services.Consent;

/// <summary>Whether the player's data may be sold, as far as that is known.</summary>
public interface IDoNotSellFlagProvider
{
    event Action<bool> OnDoNotSellChanged;

    bool? DoNotSell { get; }
}

/// <summary>Takes the player's choice whether data may be sold.</summary>
public interface IDoNotSellFlagModifier
{
    /// <summary>Off where the choice isn't the player's: outside the places with such a right.</summary>
    bool CanModify { get; }

    void UpdateDoNotSellFlag(bool doNotSellFlag, bool forceUpdate);
}
