using System.Text;
using System.Text.Json;
using Skyloom.Joybay;
using Skyloom.Joybay.StateStorage;

namespace EmberwickGames.Ads.Internal;

/// <summary>Total numbers of interstitials and rewarded ads that were shown to the player.</summary>
internal readonly record struct AdModuleData(int interstitialAdViewedCount, int rewardedAdViewedCount)
{
    public static AdModuleData operator +(AdModuleData one, AdModuleData other) =>
        new(
            one.interstitialAdViewedCount + other.interstitialAdViewedCount,
            one.rewardedAdViewedCount + other.rewardedAdViewedCount
        );

    public static AdModuleData Parse(string text)
    {
        try
        {
            return JsonSerializer.Deserialize(text, AdModuleJsonContext.Default.AdModuleData);
        }
        catch (JsonException exception)
        {
            Log.Warning($"[AdModuleData] The numbers of watched ads can't be read: {exception.Message}");
            return default;
        }
    }

    /// <summary>Merges two copies of the same counts by taking the higher values.</summary>
    public AdModuleData Max(AdModuleData other) =>
        new(
            Math.Max(interstitialAdViewedCount, other.interstitialAdViewedCount),
            Math.Max(rewardedAdViewedCount, other.rewardedAdViewedCount)
        );

    public override string ToString() =>
        string.Create(
            CultureInfo.InvariantCulture,
            $$"""{"interstitialAdViewedCount":{{interstitialAdViewedCount}},"rewardedAdViewedCount":{{rewardedAdViewedCount}}}"""
        );
}

/// <summary>
/// Saves the numbers of watched ads in a file. Ads counted before the file was read are added to the saved numbers. A
/// cloud copy allows a new installation to continue counting.
/// </summary>
internal sealed class AdModuleDataService : IDisposable
{
    private const string FileName = "EWAMD";

    /// <summary>Seconds between two synchronizations with the cloud copy.</summary>
    private const double CloudSyncInterval = 60;

    private readonly CancellationTokenSource stopping = new();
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

    private static string FilePath => Path.Combine(Files.DataFolder, FileName);

    /// <summary>
    /// Loads the saved ad counts and adds them to those of this session. Then synchronizes them with the cloud copy
    /// until the service is disposed, so don't await the task. Call this only once per session, because another call
    /// would add the saved counts again.
    /// </summary>
    public async Task InitializeAsync(AdModuleDataCloudStore cloud)
    {
        var path = FilePath;
        var text = await Frame.OnWorker(() => Files.Read(path, Encoding.UTF8.GetString));
        Data += text == null ? default : AdModuleData.Parse(text);
        await SyncWithCloud(cloud);
    }

    /// <summary>Waits until the latest ad counts are saved.</summary>
    public void Dispose()
    {
        stopping.Cancel();
        writing.Wait();
    }

    private async Task SyncWithCloud(AdModuleDataCloudStore cloud)
    {
        AdModuleData? copy = null;
        while (true)
        {
            await Frame.Delay(CloudSyncInterval, Time.Scaled, stopping.Token);
            if (copy == null && (copy = await cloud.LoadAsync()) is { } found)
            {
                Data = Data.Max(found);
            }

            var current = Data;
            if (copy != null && copy != current && await cloud.SaveAsync(current))
            {
                copy = current;
            }
        }
    }

    private static Task Save(AdModuleData data, Task after)
    {
        var path = FilePath;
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
            TaskScheduler.Default
        );
    }
}

/// <summary>Cloud copy of the numbers of watched ads, in the player's account at the backend platform.</summary>
internal sealed class AdModuleDataCloudStore(IStateStorageApi states)
{
    private const string Key = "EmberwickGamesAdvertisementModuleData";

    /// <summary>Returns the saved ad counts, which are 0 for new players; null if the request failed.</summary>
    public async Task<AdModuleData?> LoadAsync()
    {
        var response = await states.GetMyState(Key);
        return response.IsOk ? AdModuleData.Parse(response.Value.Value)
            : response.Status.Execution == GetMyStateExecution.StateNotFound ? default(AdModuleData)
            : null;
    }

    public async Task<bool> SaveAsync(AdModuleData data) => (await states.SaveMyState(Key, $"{data}")).IsOk;
}

/// <summary>Counts the ads that the player has watched.</summary>
internal sealed class AdViewCounters(AdModuleDataService service)
{
    public int GetViewedCount(AdUnitType type) =>
        type == AdUnitType.Interstitial ? service.Data.interstitialAdViewedCount : service.Data.rewardedAdViewedCount;

    public void Increment(AdUnitType type) => service.Data += type == AdUnitType.Interstitial ? new(1, 0) : new(0, 1);
}
