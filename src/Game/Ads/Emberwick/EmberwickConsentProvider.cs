using EmberwickGames.Ads;

namespace Lexora.Services.Consent;

/// <summary>Provides the player's consent to the ad module.</summary>
public sealed class EmberwickConsentProvider(IDoNotSellFlagProvider doNotSell, ConsentService consent)
    : ConsentProviderAdapter(doNotSell, consent),
        IConsentProvider;
