using System.Globalization;
using Lexora.Engine;

namespace Lexora.Mediation;

/// <summary>What all parts of the simulated network share: its scenario, its dice and the way it answers.</summary>
internal sealed class SimulationContext(MediationScenario scenario, IAdScreen screen)
{
    public MediationScenario Scenario { get; set; } = scenario;

    private const int MaxShownAds = 10;

    /// <summary>Adverts take turns, beginning with another one at each start, so that nobody sees the same one twice in a row.</summary>
    private int turn = Random.Shared.Next(1000);

    private Random Rng => field ??= new(Scenario.Seed);

    public IAdScreen Screen => screen;

    public bool IsInitialized { get; set; }

    public bool IsVerbose { get; set; }

    /// <summary>What the network was told, by ad unit and key; the unit is empty where all are meant.</summary>
    public Dictionary<(string AdUnit, string Key), object?> Parameters { get; } = [];

    /// <summary>The adverts that were on the screen, the last one first.</summary>
    public List<string> Shown { get; } = [];

    public double NextLatency() => Scenario.Latency.At(Rng.NextDouble());

    /// <summary>An operation begins. It throws when it is to.</summary>
    public MediationScenario.Fault BeginOperation(string operation)
    {
        var fault = GetFault(operation);
        return fault.Throws
            ? throw new InvalidOperationException($"\"{operation}\" throws, as its scenario has it.")
            : fault;
    }

    /// <summary>Answers after a time, never within the call, or not at all.</summary>
    public void Answer(string operation, double seconds, Action answer)
    {
        var fault = GetFault(operation);
        if (!fault.Silent)
        {
            AnswerAfterDelay(fault.Delay ?? seconds, answer).Forget();
        }
    }

    /// <summary>Tells what has happened; only a silent or late scenario changes that.</summary>
    public void Notify(string operation, Action notify)
    {
        if (GetFault(operation) is { Silent: false, Delay: null })
        {
            notify();
        }
        else
        {
            Answer(operation, 0, notify);
        }
    }

    /// <summary>Looks for an advert: what it is and pays, or why there is none.</summary>
    public (HouseAd? Advert, double Revenue, MediationErrorCode Error) SelectAd(
        MediationScenario.Fault fault,
        string adUnitId,
        IReadOnlyList<HouseAd> catalog
    )
    {
        var fitting = catalog.Where(ad => Scenario.IsEligible(ad)).ToList();
        var (filled, revenue) = (Rng.NextDouble() < Scenario.FillRate, Scenario.Revenue.At(Rng.NextDouble()));
        var error =
            fault.Refuses || adUnitId.Length == 0 ? MediationErrorCode.InvalidAdUnit
            : fault.Fails ? MediationErrorCode.NetworkError
            : !IsInitialized ? MediationErrorCode.NotInitialized
            : filled && fitting.Count > 0 && revenue * 1000 >= GetBidFloor(adUnitId) ? (MediationErrorCode?)null
            : MediationErrorCode.NoFill;
        return error == null ? (fitting[turn++ % fitting.Count], revenue, default) : (null, 0, error.Value);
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

    private static async Task AnswerAfterDelay(double seconds, Action answer)
    {
        await Frame.Delay(seconds, Time.Real);
        answer();
    }

    /// <summary>The least that an advert must pay for a thousand showings, where the caller has named a floor.</summary>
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
