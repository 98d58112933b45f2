using System.Globalization;
using Lexora.Engine;

namespace Lexora.Mediation;

/// <summary>
/// State that all parts of the simulated network share: its scenario, its random numbers and its responses.
/// </summary>
internal sealed class SimulationContext(MediationScenario scenario, IAdScreen screen)
{
    public MediationScenario Scenario { get; set; } = scenario;

    private const int MaxShownAds = 10;

    /// <summary>
    /// Index of the next ad. It starts at random, so that players don't always see the same ad first.
    /// </summary>
    private int nextAd = Random.Shared.Next(1000);

    private Random Rng => field ??= new(Scenario.Seed);

    public IAdScreen Screen => screen;

    public bool IsInitialized { get; set; }

    public bool IsVerbose { get; set; }

    /// <summary>
    /// The parameters that were set, by ad unit and key. The ad unit is empty for parameters of the whole network.
    /// </summary>
    public Dictionary<(string AdUnit, string Key), object?> Parameters { get; } = [];

    /// <summary>The ads that were shown, latest first.</summary>
    public List<string> Shown { get; } = [];

    public double NextLatency() => Scenario.Latency.At(Rng.NextDouble());

    /// <summary>Returns the simulated fault of an operation. Throws if the fault is an exception.</summary>
    public MediationScenario.Fault BeginOperation(string operation)
    {
        var fault = GetFault(operation);
        return fault.Throws
            ? throw new InvalidOperationException($"\"{operation}\" throws because of the scenario.")
            : fault;
    }

    /// <summary>
    /// Calls <paramref name="respond"/> after a delay in seconds, but never before this method has returned. Does
    /// nothing if the scenario suppresses the response.
    /// </summary>
    public void Respond(string operation, double seconds, Action respond)
    {
        var fault = GetFault(operation);
        if (!fault.Silent)
        {
            RespondAfterDelay(fault.Delay ?? seconds, respond).Forget();
        }
    }

    /// <summary>Reports an event immediately, unless the scenario delays or suppresses it.</summary>
    public void Notify(string operation, Action notify)
    {
        if (GetFault(operation) is { Silent: false, Delay: null })
        {
            notify();
        }
        else
        {
            Respond(operation, 0, notify);
        }
    }

    /// <summary>Selects an ad. Returns it with its revenue, or the reason why there is none.</summary>
    public (HouseAd? Ad, double Revenue, MediationErrorCode Error) SelectAd(
        MediationScenario.Fault fault,
        string adUnitId,
        IReadOnlyList<HouseAd> catalog
    )
    {
        var eligible = catalog.Where(ad => Scenario.IsEligible(ad)).ToList();
        var isFilled = Rng.NextDouble() < Scenario.FillRate;
        var revenue = Scenario.Revenue.At(Rng.NextDouble());
        var error =
            fault.Refuses || adUnitId.Length == 0 ? MediationErrorCode.InvalidAdUnit
            : fault.Fails ? MediationErrorCode.NetworkError
            : !IsInitialized ? MediationErrorCode.NotInitialized
            : isFilled && eligible.Count > 0 && revenue * 1000 >= GetBidFloor(adUnitId) ? (MediationErrorCode?)null
            : MediationErrorCode.NoFill;
        return error == null ? (eligible[nextAd++ % eligible.Count], revenue, default) : (null, 0, error.Value);
    }

    public static MediationErrorInfo Error(MediationErrorCode code, double latency = 0) =>
        new()
        {
            Code = code,
            Message = $"The simulated network says {code}",
            LatencyMillis = (long)(latency * 1000),
            WaterfallInfo = Waterfall(latency),
        };

    public static MediationAdInfo CreateAdInfo(
        string adUnitId,
        string format,
        HouseAd? ad,
        double revenue,
        double latency
    ) =>
        new()
        {
            AdUnitIdentifier = adUnitId,
            AdFormat = format,
            NetworkName = "House",
            CreativeIdentifier = ad?.Id ?? "",
            Revenue = revenue,
            RevenuePrecision = "estimated",
            LatencyMillis = (long)(latency * 1000),
            WaterfallInfo = Waterfall(latency),
        };

    public void RecordShownAd(MediationAdInfo info)
    {
        Shown.Insert(
            0,
            string.Create(
                CultureInfo.InvariantCulture,
                $"{info.AdFormat} \"{info.CreativeIdentifier}\": ${info.Revenue:F4}"
            )
        );
        Shown.RemoveRange(Math.Min(MaxShownAds, Shown.Count), Math.Max(0, Shown.Count - MaxShownAds));
    }

    public void LogVerbose(string line)
    {
        if (IsVerbose)
        {
            Log.Info($"[Mediation] {line}");
        }
    }

    private static MediationWaterfallInfo Waterfall(double latency) => new("House adverts", "", (long)(latency * 1000));

    private static async Task RespondAfterDelay(double seconds, Action respond)
    {
        await Frame.Delay(seconds, Time.Real);
        respond();
    }

    /// <summary>Minimum revenue for showing an ad 1000 times; 0 if the caller hasn't set a bid floor.</summary>
    private double GetBidFloor(string adUnitId) =>
        double.TryParse(
            Parameters.GetValueOrDefault((adUnitId, "bid_floor")) as string,
            CultureInfo.InvariantCulture,
            out var floor
        )
            ? floor
            : 0;

    private MediationScenario.Fault GetFault(string operation) =>
        Scenario.Faults.GetValueOrDefault(operation)
        ?? Scenario.Faults.GetValueOrDefault(operation[(operation.IndexOf('.') + 1)..])
        ?? Scenario.Faults.GetValueOrDefault("*")
        ?? new();
}
