using System.Diagnostics.CodeAnalysis;

namespace Lexora.HolidayOffer;

/// <summary>An offer for a few days of the year. The game has none yet.</summary>
public sealed class HolidayOfferService : SceneSingleton<HolidayOfferService>
{
    public bool TryShowAutoPopUp([NotNullWhen(true)] out PopUp? popUp)
    {
        popUp = null;
        return false;
    }
}
