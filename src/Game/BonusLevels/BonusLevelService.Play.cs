/*
 * Takes a cached bonus level from its start to its result. Play checks that the level can start,
 * settles one left in progress earlier, marks the new one as used and hands the playable level
 * service a set of handlers. These share one PlayedLevel, whose flags decide how the level ends. A
 * win or the end of the level leads to ProcessResultOnce, which updates the save, grants rewards
 * and sends analytics. RecordPlaytime and ResumePlaytime measure the time in between.
 */
namespace Lexora.BonusLevels.Services;

/// <content>Plays a level, from its start to its result.</content>
public sealed partial class BonusLevelService
{
    private const bool PlayableVibrationEnabled = false;
    private const string LoadNeverCompletedReason = "load_never_completed";

    /// <summary>
    /// Splitting at either character turns both "pt-BR" and "pt_BR" into "pt".
    /// </summary>
    private static readonly char[] LanguageSeparators = ['-', '_'];
    private static readonly TimeSpan MaxPlausiblePlaytime = TimeSpan.FromDays(1);

    /// <summary>
    /// Start of the playtime span that hasn't been saved yet, or null while no level is being
    /// timed.
    /// </summary>
    private DateTime? _playtimeResumedAt;
    private string? _failedLevelId;

    private static PlayableLevelPreferences CurrentPreferences =>
        new(SaveManager.MusicEnabled, SaveManager.SoundEnabled, PlayableVibrationEnabled);

    public bool Play(BonusLevelPlayCallbacks callbacks)
    {
        if (GetState() is not { IsPlayable: true, BonusLevelName: { } name } state)
        {
            Log.Warning($"{LogPrefix} Play() called while not playable.");
            return false;
        }

        if (playableLevelService.IsActive)
        {
            Log.Warning($"{LogPrefix} Play() called while another level is still active.");
            return false;
        }

        // Check this before MarkConsumed, so that a level without local files isn't used up.
        if (!playableLevelCache.TryGetLocalIndexPath(name, out var indexPath))
        {
            Log.Warning($"{LogPrefix} Bonus level '{name}' is no longer cached.");
            return false;
        }

        var mainLevel = progressBridge.GetCurrentLevel();
        var next = configProvider.GetNextBonusLevel(mainLevel);
        var run = new PlayedLevel(next?.Id ?? "", name, next?.LevelType ?? "", mainLevel, state.Rewards, callbacks);
        var language = Locally.SelectedLanguage;
        var code = ToPlayableLanguageCode(language);
        var (music, sound, vibration) = CurrentPreferences;
        Log.Info(
            $"{LogPrefix} Handing '{name}' the locale '{code}' (from '{language}'), music '{music}', sound '{sound}', vibration '{vibration}'."
        );

        // Must come before MarkConsumed, which overwrites the slot of the level in progress.
        // Otherwise the old level's playtime would be lost, and the new level would be reported as
        // interrupted and made available again.
        ReportInterruptedLevel();
        // Saved before loading starts, so that a game killed during the level leaves a record for
        // ReportInterruptedLevel.
        consumptionStore.MarkConsumed(run.Id, name, run.Type, mainLevel);
        _playtimeResumedAt = VexDateTime.Now;
        BonusLevelAnalytics.Started(mainLevel, run.Id, run.Type);
        playableLevelCache.Pin(name);
        // Removing a handler that isn't there does nothing, so this keeps a single subscription.
        // OnFinished removes it.
        SaveManager.AudioSettingsChanged -= PushPreferencesToPlayable;
        SaveManager.AudioSettingsChanged += PushPreferencesToPlayable;
        playableLevelService.LoadFromPersistentDataPath(
            indexPath,
            new()
            {
                OnLoadStarted = () => OnLoadStarted(run),
                OnLoaded = () => OnLoaded(run),
                OnLoadFailed = failure => OnLoadFailed(run, failure),
                OnWon = () => ProcessResultOnce(run, BonusLevelPlayResult.Success),
                OnFinished = result => OnFinished(run, result),
            },
            new(preferences: CurrentPreferences, language: code)
        );

        // An exception in a handler must not affect the level, which has already started.
        LogService.Try(NotifyStateIfChanged);
        return true;
    }

    public void Show() => playableLevelService.Show();

    public void Close() => playableLevelService.Close();

    /// <summary>
    /// Saves the time since the previous call and starts a new span. If a level starts at 0 s,
    /// calls at 5 s and 8 s add 5 and 3 seconds. Without a level being timed, nothing happens.
    /// </summary>
    public void RecordPlaytime()
    {
        if (_playtimeResumedAt is not { } since)
        {
            return;
        }

        // Move the start even if the span is discarded below, or one clock jump would spoil the
        // following spans too.
        _playtimeResumedAt = VexDateTime.Now;
        var span = _playtimeResumedAt.Value - since;
        // A clock that was set back gives a negative span. Such a span is dropped, as is one
        // longer than a day.
        if (span >= TimeSpan.Zero && span <= MaxPlausiblePlaytime)
        {
            consumptionStore.AddInFlightPlaytime((float)span.TotalSeconds);
        }
        else
        {
            Log.Warning($"{LogPrefix} Discarding implausible playtime span of {span.TotalSeconds}s.");
        }
    }

    /// <summary>
    /// Restarts the span without saving the time since the last RecordPlaytime, which leaves out
    /// time in the background. Null stays null, so regaining focus in the lobby doesn't start
    /// timing.
    /// </summary>
    public void ResumePlaytime() => _playtimeResumedAt = _playtimeResumedAt == null ? null : VexDateTime.Now;

    /// <summary>The language code for pages, without the region.</summary>
    private static string ToPlayableLanguageCode(string? language) =>
        (language ?? "").Split(LanguageSeparators)[0].ToLowerInvariant();

    /// <summary>
    /// Midpoints go to the even number: 2.5 gives 2, and 3.5 gives 4.
    /// </summary>
    private static int Rounded(float seconds) => (int)MathF.Round(seconds);

    private static void ReportLoadFailure(int mainLevel, string bonusLevelId, string failReason) =>
        BonusLevelAnalytics.LoadFailed(
            mainLevel,
            bonusLevelId,
            failReason,
            Rounded(TimerService.Instance.ElapsedSeconds)
        );

    private static void OnLoadStarted(PlayedLevel run)
    {
        Log.Info($"{LogPrefix} Load started for '{run.Name}'.");
        run.Callbacks.OnLoadStarted?.Invoke();
    }

    private static void OnLoaded(PlayedLevel run)
    {
        run.HasLoaded = true;
        Log.Info($"{LogPrefix} Loaded '{run.Name}'.");
        run.Callbacks.OnLoaded?.Invoke();
    }

    private static void OnLoadFailed(PlayedLevel run, PlayableLevelLoadFailure failure)
    {
        Log.Warning($"{LogPrefix} Load failed for '{run.Name}': {failure.Message}");
        // Makes WasPlayable false even if the page had loaded. ProcessResult then gives the level
        // back unless it was won, and doesn't report the failure a second time.
        run.HasReportedLoadFailure = true;
        ReportLoadFailure(run.MainLevel, run.Id, failure.Message);
        run.Callbacks.OnLoadFailed?.Invoke(failure.Message);
    }

    /// <summary>
    /// Ends a level. Notifies the caller even if processing the result fails, so that the player returns to the lobby.
    /// </summary>
    private void OnFinished(PlayedLevel run, PlayableLevelResult result)
    {
        SaveManager.AudioSettingsChanged -= PushPreferencesToPlayable;
        playableLevelCache.Unpin(run.Name);
        var outcome = result switch
        {
            PlayableLevelResult.Success => BonusLevelPlayResult.Success,
            PlayableLevelResult.Fail => BonusLevelPlayResult.Fail,
            _ => BonusLevelPlayResult.Exit,
        };
        // Process the result before telling the caller, who goes on to the lobby and shows the
        // rewards as already granted.
        ProcessResultOnce(run, outcome);
        run.Callbacks.OnFinished?.Invoke(outcome);
        TryApplyPendingCreativeSegmentReload();
    }

    /// <summary>Grants the rewards and sends analytics, once per level and as soon as the result is known.</summary>
    private void ProcessResultOnce(PlayedLevel run, BonusLevelPlayResult result)
    {
        // A win can arrive through OnWon and again through OnFinished. The first result counts: if
        // OnFinished reports an exit after a win, the rewards stay granted, but the caller still
        // receives the exit.
        if (!run.IsResultProcessed)
        {
            // Set this before processing, so that an exception halfway can't lead to a second
            // grant.
            run.IsResultProcessed = true;
            LogService.Try(() => ProcessResult(run, result));
        }
    }

    private void ProcessResult(PlayedLevel run, BonusLevelPlayResult result)
    {
        // Add the last span while the level is still in progress, because AddInFlightPlaytime
        // ignores it later. The total must also be read before the slot is cleared below.
        RecordPlaytime();
        _playtimeResumedAt = null;
        Log.Info($"{LogPrefix} Finished '{run.Name}' with result: {result}");
        consumptionStore.TryGetInFlight(out _, out _, out _, out _, out var playtime);

        // Save the rewards and the end of the level in one write. If the game is killed before this write, the next start
        // makes the level available again. After the write, the level stays used.
        var rewards = result == BonusLevelPlayResult.Success ? run.Rewards : null;
        // A level that ran is used up even if it was lost or left. One that never became playable
        // is given back, except after a win, because its rewards are granted.
        var isUsed = run.WasPlayable || result == BonusLevelPlayResult.Success;
        PlayerSave.Instance.SaveAtomically(() =>
        {
            if (isUsed)
            {
                consumptionStore.ClearInFlight();
            }
            else
            {
                consumptionStore.RevertConsumption();
            }

            BonusLevelRewards.Grant(rewards, run.Name);
        });
        if (!isUsed)
        {
            _failedLevelId = run.Id;
            NotifyStateIfChanged();
        }

        // A level that wasn't playable sends no end event. The fallback reason covers one that was
        // closed before it loaded, for example after the launcher's timeout.
        if (run.WasPlayable)
        {
            BonusLevelAnalytics.Over(
                run.MainLevel,
                run.Id,
                run.Name,
                run.Type,
                result.ToAnalyticsString(),
                Rounded(playtime),
                rewards is { Count: > 0 },
                BonusLevelRewards.ToAnalyticsJson(rewards)
            );
        }
        else if (!run.HasReportedLoadFailure)
        {
            ReportLoadFailure(run.MainLevel, run.Id, LoadNeverCompletedReason);
        }
    }

    /// <summary>
    /// Sends analytics for a level during which the game was closed or killed, and makes the level available again.
    /// </summary>
    private void ReportInterruptedLevel()
    {
        if (
            consumptionStore.TryGetInFlight(out var id, out var name, out var type, out var mainLevel, out var playtime)
        )
        {
            Log.Info($"{LogPrefix} Previous session was interrupted on '{id}'; reporting it as an app relaunch.");
            BonusLevelAnalytics.Over(
                mainLevel,
                id!,
                name!,
                type!,
                BonusLevelAnalyticsReasons.AppRelaunch,
                Rounded(playtime),
                hasReward: false,
                ""
            );
            // This also clears the slot, so that the same interruption isn't reported twice.
            consumptionStore.RevertConsumption();
        }
    }

    private void PushPreferencesToPlayable()
    {
        if (playableLevelService.IsActive)
        {
            playableLevelService.ApplyPreferences(CurrentPreferences);
        }
    }

    /// <summary>The level in progress.</summary>
    private sealed record PlayedLevel(
        string Id,
        string Name,
        string Type,
        int MainLevel,
        IReadOnlyList<Reward>? Rewards,
        BonusLevelPlayCallbacks Callbacks
    )
    {
        public bool HasLoaded { get; set; }

        public bool HasReportedLoadFailure { get; set; }

        public bool IsResultProcessed { get; set; }

        /// <summary>
        /// Whether the page has loaded and hasn't failed afterwards, for example because it stopped responding.
        /// </summary>
        public bool WasPlayable => HasLoaded && !HasReportedLoadFailure;
    }
}
