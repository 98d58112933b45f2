using System.Diagnostics.CodeAnalysis;

namespace Lexora.HolidayOffer;

/// <summary>An offer for a few days of the year. The game has none yet.</summary>
public sealed class HolidayOfferService : SceneSingleton<HolidayOfferService>
{
    /// <summary>The name of the present offer.</summary>
    public string EventID => "";

    /// <summary>The player has bought the offer, which ends with that.</summary>
    public void ProcessPurchaseSucceeded()
    {
    }

    public bool TryShowAutoPopUp([NotNullWhen(true)] out PopUp? popUp)
    {
        popUp = null;
        return false;
    }
}
