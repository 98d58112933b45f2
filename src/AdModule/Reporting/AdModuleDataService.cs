using System.Text;

namespace EmberwickGames.Ads.Internal;

/// <summary>The adverts that the player has ever watched to their end.</summary>
internal readonly record struct AdModuleData(int interstitialAdViewedCount, int rewardedAdViewedCount)
{
    public static AdModuleData operator +(AdModuleData one, AdModuleData other) =>
        new(one.interstitialAdViewedCount + other.interstitialAdViewedCount, one.rewardedAdViewedCount + other.rewardedAdViewedCount);

    public override string ToString() => string.Create(
        CultureInfo.InvariantCulture,
        $$"""{"interstitialAdViewedCount":{{interstitialAdViewedCount}},"rewardedAdViewedCount":{{rewardedAdViewedCount}}}""");
}

/// <summary>Keeps them in a small file. What was counted before the file is read is added to it.</summary>
internal sealed class AdModuleDataService : IDisposable
{
    private const string FileName = "EWAMD";

    private Task writing = Task.CompletedTask;

    public AdModuleData Data
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                writing = Save(value, after: writing);
            }
        }
    }

    private static string PathOfFile => Path.Combine(Files.DataFolder, FileName);

    /// <summary>To be called once in a run: it adds.</summary>
    public async Task InitializeAsync()
    {
        var path = PathOfFile;
        var text = await Frame.OnWorker(() => Files.Read(path, Encoding.UTF8.GetString));
        Data += text == null ? default : Parse(text);
    }

    /// <summary>Waits until the file holds the last count.</summary>
    public void Dispose() => writing.Wait();

    private static AdModuleData Parse(string text)
    {
        try
        {
            return JsonRecord.Read<AdModuleData>(text);
        }
        catch (System.Text.Json.JsonException exception)
        {
            Log.Warning($"[AdModuleDataService] {FileName} can't be read: {exception.Message}");
            return default;
        }
    }

    private static Task Save(AdModuleData data, Task after)
    {
        var path = PathOfFile;
        return after.ContinueWith(
            _ =>
            {
                try
                {
                    Files.Write(path, Encoding.UTF8.GetBytes($"{data}"));
                }
                catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
                {
                    Log.Warning($"[AdModuleDataService] {FileName} can't be written: {exception.Message}");
                }
            },
            TaskScheduler.Default);
    }
}

/// <summary>Counts on.</summary>
internal sealed class AdViewCounters(AdModuleDataService service)
{
    public int GetViewedCount(AdUnitType type) =>
        type == AdUnitType.Interstitial ? service.Data.interstitialAdViewedCount : service.Data.rewardedAdViewedCount;

    public void Increment(AdUnitType type) => service.Data += type == AdUnitType.Interstitial ? new(1, 0) : new(0, 1);
}
