using Skyloom.Joybay.Auth;

namespace EmberwickGames.Ads
{
    /// <summary>The player's privacy choices for ads; null while they are unknown.</summary>
    public interface IConsentProvider
    {
        event Action<bool> OnDoNotSellChanged;

        event Action<bool> OnHasUserConsentChanged;

        bool? DoNotSell { get; }

        bool? HasUserConsent { get; }
    }

    /// <summary>
    /// Notifies the ad module of new sessions at the backend platform, in addition to those that the platform's SDK
    /// reports.
    /// </summary>
    public interface ISessionUpdatedEventProvider
    {
        event Action<Session>? SessionUpdated;
    }

    /// <summary>Adds analytics parameters about ads that weren't shown.</summary>
    public interface IAdNotStartedAdditionalParamsProvider
    {
        IReadOnlyDictionary<string, object?> GetAdditionalParams(AdUnitType type, AdNotStartedInfo info);
    }

    /// <summary>Provides the name of the current screen for telemetry events.</summary>
    public interface ITelemetryEventAdditionalInfoProvider
    {
        Modules.TelemetryEventAdditionalInfo? GetAdditionalInfo();
    }
}

namespace EmberwickGames.Ads.Modules
{
    public sealed record TelemetryEventAdditionalInfo(string ScreenName);
}
