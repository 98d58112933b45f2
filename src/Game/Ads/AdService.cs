namespace Lexora.Services;

/// <summary>Brings adverts. There is nobody yet who has any.</summary>
public sealed class AdService : SceneSingleton<AdService>
{
    /// <param name="hasConsent">Whether adverts may be chosen for the player; none where nobody was asked.</param>
    /// <param name="doNotSell">Whether the player's data may not be sold; none where that is not known.</param>
    public void Initialize(bool? hasConsent, bool? doNotSell)
    {
    }
}
