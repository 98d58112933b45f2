using EmberwickGames.Ads;

namespace Lexora.Services.Consent;

/// <summary>What the player allows, as the advertising module asks for it.</summary>
public sealed class EmberwickConsentProvider(IDoNotSellFlagProvider doNotSell, ConsentService consent)
    : ConsentProviderAdapter(doNotSell, consent),
        IConsentProvider;
