/*
 * Fills the cache with the next bonus levels in the background. A run looks up the upcoming
 * levels, marks them as recently used and prepares them in parallel, while the OnPrepare handlers
 * log the progress and send analytics for failures. A run with levels to prepare ends by notifying
 * about the state, even after an error, because some levels may have become available; a cancelled
 * run doesn't.
 */
namespace Lexora.BonusLevels.Services;

/// <content>Downloads the next levels before the player reaches them.</content>
public sealed partial class BonusLevelService
{
    private void StartPrecache() => PrecacheUpcomingLevelsAsync(_precacheCts.Token).Forget();

    private void CancelPrecache()
    {
        _precacheCts.Cancel();
        _precacheCts.Dispose();
        // A cancelled source can't be reset, so later runs need a new one.
        _precacheCts = new();
    }

    private async Task PrecacheUpcomingLevelsAsync(CancellationToken token)
    {
        var count = progressBridge.GetBonusLevelsPrecacheCount();
        // A count below 1 turns precaching off without asking for the levels.
        var upcoming = count < 1 ? [] : configProvider.GetUpcomingBonusLevels(progressBridge.GetCurrentLevel(), count);
        if (upcoming.Count == 0)
        {
            return;
        }

        try
        {
            Log.Info($"{LogPrefix} Precaching {upcoming.Count} upcoming bonus level(s).");

            // The cache only has room for the upcoming levels. Mark those that are already cached as recently used, so
            // that the new downloads don't replace them.
            upcoming.ForEach(level => playableLevelCache.Touch(level.LevelName));
            await Task.WhenAll(upcoming.Select(level => PrecacheBonusLevelAsync(level.LevelName, token)));
        }
        catch (OperationCanceledException)
        {
            Log.Info($"{LogPrefix} Precache cancelled.");
            return;
        }
        catch (Exception exception)
        {
            Log.Warning($"{LogPrefix} Precache failed: {exception.WithStackTrace()}");
        }

        NotifyStateIfChanged();
    }

    private async Task PrecacheBonusLevelAsync(string levelId, CancellationToken token)
    {
        if (levelId.Length > 0)
        {
            await playableLevelCache.PrepareLevelAsync(new(levelId, configBridge.GetDlcUrl()), null, token);
            // If the call returns normally despite the cancellation, throw here, so that the run
            // takes the cancel branch and skips the notification.
            token.ThrowIfCancellationRequested();
        }
    }

    private void OnPrepareStarted(string? levelId) => Log.Info($"{LogPrefix} Precache started for '{levelId}'.");

    private void OnPrepareSucceeded(CachePrepareOutcome outcome) =>
        Log.Info(
            $"{LogPrefix} Precache succeeded for '{outcome.LevelId}'. wasAlreadyCached='{outcome.WasAlreadyCached}'."
        );

    private void OnPrepareFailed(CachePrepareOutcome outcome)
    {
        var status = outcome.Result.Status;
        var message = outcome.Result.ErrorMessage;
        // A cancelled download isn't a load failure, so it is kept out of the warnings and
        // analytics.
        if (status == CacheResultStatus.Cancelled)
        {
            return;
        }

        Log.Warning(
            $"{LogPrefix} Precache failed for '{outcome.LevelId}': {status} - {message}\n{outcome.Result.Exception}"
        );
        ReportLoadFailure(progressBridge.GetCurrentLevel(), outcome.LevelId ?? "", $"{status}: {message}");
    }
}
