using Skyloom.Joybay.Auth;

namespace EmberwickGames.Ads
{
    /// <summary>What adverts have to know of the player's wishes; no values as long as nobody knows.</summary>
    public interface IConsentProvider
    {
        event Action<bool> OnDoNotSellChanged;

        event Action<bool> OnHasUserConsentChanged;

        bool? DoNotSell { get; }

        bool? HasUserConsent { get; }
    }

    /// <summary>Tells of sessions that the backend platform itself doesn't tell of.</summary>
    public interface ISessionUpdatedEventProvider
    {
        event Action<Session>? SessionUpdated;
    }

    /// <summary>Adds to what analytics learns of adverts that did not start.</summary>
    public interface IAdNotStartedAdditionalParamsProvider
    {
        IReadOnlyDictionary<string, object?> GetAdditionalParams(AdUnitType type, AdNotStartedInfo info);
    }

    /// <summary>Knows where the player is.</summary>
    public interface ITelemetryEventAdditionalInfoProvider
    {
        Modules.TelemetryEventAdditionalInfo? GetAdditionalInfo();
    }
}

namespace EmberwickGames.Ads.Modules
{
    public sealed record TelemetryEventAdditionalInfo(string ScreenName);
}
