namespace Vex.Numbers;

/// <summary>The APIs of the analytics services.</summary>
public sealed record AnalyticsPlatforms(IFirebase Firebase, IAppsFlyer AppsFlyer, IAmplitude Amplitude);

/// <summary>API of Firebase Analytics. Event parameters are numbers or strings.</summary>
public interface IFirebase
{
    /// <summary>Whether events are collected. If false, they are discarded.</summary>
    bool IsCollecting { get; set; }

    /// <summary>ID of this installation. Sent to other services, so that they can identify the same player.</summary>
    string AppInstanceId { get; }

    void SetUserId(string id);

    /// <param name="value">The value; null to remove it.</param>
    void SetUserProperty(string key, string? value);

    void LogEvent(string name, IReadOnlyCollection<KeyValuePair<string, object>> parameters);
}

/// <summary>
/// API of the attribution service, which determines the ad that brought a player to the game. Event parameters are
/// strings.
/// </summary>
public interface IAppsFlyer
{
    /// <summary>Name of the service that selects the ad network.</summary>
    const string Mediation = "AppLovin MAX";

    /// <param name="listener">Receives the service's responses, on the main thread.</param>
    void Start(AppsFlyerData app, string userId, bool isDebug, IAppsFlyerListener listener);

    /// <summary>Reports all purchases of the store to the service.</summary>
    /// <param name="isSandbox">Whether the store is in test mode, in which purchases cost nothing.</param>
    void ObservePurchases(bool isSandbox, IAppsFlyerListener listener);

    void SendEvent(string name, IReadOnlyCollection<KeyValuePair<string, string>> parameters);

    /// <param name="network">The ad network that paid for the ad.</param>
    /// <param name="mediation">The service that selected the network.</param>
    void LogAdRevenue(
        string? network,
        string mediation,
        string currency,
        double revenue,
        IReadOnlyCollection<KeyValuePair<string, string>> parameters
    );
}

/// <summary>Receives the responses of AppsFlyer.</summary>
public interface IAppsFlyerListener
{
    /// <param name="statusCode">HTTP status code; null if there was no response.</param>
    void OnRequestResponse(int? statusCode);

    /// <inheritdoc cref="OnRequestResponse"/>
    void OnInAppResponse(int? statusCode);

    /// <param name="conversionData">How the player found the game: "organic" if not through an ad.</param>
    void onConversionDataSuccess(string conversionData);

    void didReceivePurchaseRevenueValidationInfo(string validationInfo);

    void didReceivePurchaseRevenueError(string error);
}

/// <summary>API of Amplitude, which tracks individual players. Accepts values of all types.</summary>
public interface IAmplitude
{
    void Start(string apiKey, string userId);

    void SetUserId(string id);

    /// <param name="value">The value; null to remove it.</param>
    void SetUserProperty(string key, object? value);

    void AddUserProperty(string key, double value);

    void LogEvent(string name, EventParameters? properties);

    void LogRevenue(AmplitudeRevenue revenue);
}

/// <summary>
/// Revenue from a purchase or an ad. The string representation omits the receipt and the signature, which prove a
/// purchase and must not be logged.
/// </summary>
public sealed record AmplitudeRevenue(string ProductId, int Quantity, double Price)
{
    public string? Receipt { get; init; }

    public string? Signature { get; init; }

    public string? RevenueType { get; init; }

    public EventParameters? Properties { get; init; }

    public override string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"{ProductId}, {Quantity}, {Price}");
}
