namespace Vex.Numbers;

/// <summary>The analytics services as the game calls them.</summary>
public sealed record AnalyticsPlatforms(IFirebase Firebase, IAppsFlyer AppsFlyer, IAmplitude Amplitude);

/// <summary>Counts events. A parameter is a fraction, a whole number or a text.</summary>
public interface IFirebase
{
    /// <summary>Nothing is counted while this is off.</summary>
    bool IsCollecting { get; set; }

    /// <summary>The number of this installation, by which another service finds the same player.</summary>
    string AppInstanceId { get; }

    void SetUserId(string id);

    void SetUserProperty(string key, string value);

    void LogEvent(string name, IReadOnlyCollection<KeyValuePair<string, object>> parameters);
}

/// <summary>Tells where players come from. Its parameters are texts.</summary>
public interface IAppsFlyer
{
    /// <summary>The one who chooses among the networks of adverts.</summary>
    const string Mediation = "AppLovin MAX";

    /// <param name="listener">Told how the service takes what it hears, later and on the main thread.</param>
    void Start(AppsFlyerData app, string userId, bool isDebug, IAppsFlyerListener listener);

    /// <summary>Lets the service hear of every purchase from the store itself.</summary>
    /// <param name="isSandbox">Whether the purchases are trials without money.</param>
    void ObservePurchases(bool isSandbox, IAppsFlyerListener listener);

    void SendEvent(string name, IReadOnlyCollection<KeyValuePair<string, string>> parameters);

    /// <param name="network">Who has paid for the advert.</param>
    /// <param name="mediation">Who has chosen that network.</param>
    void LogAdRevenue(
        string? network,
        string mediation,
        string currency,
        double revenue,
        IReadOnlyCollection<KeyValuePair<string, string>> parameters
    );
}

/// <summary>Hears what AppsFlyer has to say.</summary>
public interface IAppsFlyerListener
{
    /// <param name="statusCode">That of the web; none when nobody has answered.</param>
    void OnRequestResponse(int? statusCode);

    /// <inheritdoc cref="OnRequestResponse"/>
    void OnInAppResponse(int? statusCode);

    /// <param name="conversionData">Where the player comes from.</param>
    void onConversionDataSuccess(string conversionData);

    void didReceivePurchaseRevenueValidationInfo(string validationInfo);

    void didReceivePurchaseRevenueError(string error);
}

/// <summary>Follows each player. It takes values of every type.</summary>
public interface IAmplitude
{
    void Start(string apiKey, string userId);

    void SetUserId(string id);

    void SetUserProperty(string key, object value);

    void AddUserProperty(string key, double value);

    void LogEvent(string name, EventParameters? properties);

    void LogRevenue(AmplitudeRevenue revenue);
}

/// <summary>Money that came in. Receipt and signature prove it to the service and stand in no text.</summary>
public sealed record AmplitudeRevenue(string ProductId, int Quantity, double Price)
{
    public string? Receipt { get; init; }

    public string? Signature { get; init; }

    public string? RevenueType { get; init; }

    public EventParameters? Properties { get; init; }

    public override string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"{ProductId}, {Quantity}, {Price}");
}
