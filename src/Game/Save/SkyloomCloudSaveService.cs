using Skyloom;
using Skyloom.Joybay.Auth;
using Skyloom.Joybay.StateStorage;

namespace Lexora.Services;

/// <summary>
/// Stores the cloud record at the backend, under the player's account. It uploads nothing before the backend's save has
/// been downloaded. Otherwise a new installation would overwrite the player's progress with level 1.
/// </summary>
public sealed class SkyloomCloudSaveService : ISaveService
{
    /// <summary>Timeout of all download attempts together, in seconds. The player waits for it at startup.</summary>
    private const double LoadTimeout = 8;

    /// <summary>
    /// If the last request is older than this many seconds, the backend is checked for a save from another device
    /// before an upload, so that no progress is overwritten.
    /// </summary>
    private const double RecheckInterval = 30;

    /// <summary>
    /// Lower limit for the timeout in the settings, in seconds. With a timeout near 0, no upload would ever succeed.
    /// </summary>
    private const float MinResponseTimeout = 5;

    private readonly CloudSaveConfigs cloudSaveConfigs;
    private readonly SaveSystemSettings settings;
    private readonly Func<bool> isPlayerBusy;
    private readonly SkyloomService skyloomService = SkyloomService.Instance;
    private bool isLoading;
    private bool isCloudDataLoaded;
    private bool isSaving;
    private bool hasUnsent;

    /// <summary>
    /// Whether the player has returned to the window and the backend must be checked for a save from another device.
    /// </summary>
    private bool mustCheckForChanges;
    private string cachedSaveData = "";

    /// <summary>The save at the backend after the last download or upload.</summary>
    private string remoteData = "";

    /// <summary>Time of the last download or upload, in seconds of real time.</summary>
    private double remoteDataTime;

    /// <param name="isPlayerBusy"><inheritdoc cref="SaveService.IsPlayerBusy" path="/summary"/></param>
    public SkyloomCloudSaveService(
        CloudSaveConfigs cloudSaveConfigs,
        SaveSystemSettings settings,
        Func<bool> isPlayerBusy
    )
    {
        this.cloudSaveConfigs = cloudSaveConfigs;
        this.settings = settings;
        this.isPlayerBusy = isPlayerBusy;
        Info($"SkyloomCloudSaveService initialized with key: {cloudSaveConfigs.ConfigID}");
        skyloomService.OnAuthenticated += OnAuthenticated;
        Stage.Current!.Quitting += SendBeforeQuit;
        Stage.Current.FocusChanged += OnFocusChanged;
        Stage.Current.MachineResumed += OnMachineResumed;
        if (skyloomService.IsAuthenticated)
        {
            LoadCloudSave().Forget();
        }
    }

    /// <summary>
    /// Raised when the backend's save couldn't be downloaded. Nothing is uploaded then. The download is retried when
    /// the player returns to the window.
    /// </summary>
    public event Action? OnLoadFailed;

    public Action<string, string>? OnSaveSync { get; set; }

    public Action? OnSaveSyncFailed { get; set; }

    public bool CanProcessSaves => !skyloomService.IsReinitializing;

    private float ResponseTimeout => Math.Max(MinResponseTimeout, settings.cloudSaveTimeout);

    /// <summary>Whether another device may have uploaded a save since the last request.</summary>
    private bool MayHaveChanged => Clock.Real - remoteDataTime > RecheckInterval;

    public string GetSave() => cachedSaveData;

    public void SetSave(string jsonData)
    {
        if (jsonData.Length == 0)
        {
            Error("❌ [SKYLOOM] Attempting to save null or empty data");
            return;
        }

        cachedSaveData = jsonData;
        hasUnsent = true;
        SendUnsent();
    }

    /// <summary>
    /// Stops this service. It must not upload anything afterwards, because its successor may already have uploaded a
    /// newer save.
    /// </summary>
    public void Detach()
    {
        hasUnsent = false;
        skyloomService.OnAuthenticated -= OnAuthenticated;
        Stage.Current!.Quitting -= SendBeforeQuit;
        Stage.Current.FocusChanged -= OnFocusChanged;
        Stage.Current.MachineResumed -= OnMachineResumed;
        OnLoadFailed = null;
    }

    private static void Info(string message) => Log.Info($"[SkyloomCloudSaveService] {message}");

    private static void Error(string message) => LogService.LogError($"[SkyloomCloudSaveService] {message}");

    private void OnAuthenticated(User user)
    {
        if (user.UserUid is not { Length: > 0 } userId)
        {
            return;
        }

        PlayerSave.Instance.UserId = userId;
        Numbers.SetUserId(userId);
        if (isCloudDataLoaded)
        {
            SendUnsent();
        }
        else if (!isLoading)
        {
            LoadCloudSave().Forget();
        }
    }

    private async Task LoadCloudSave()
    {
        isLoading = true;
        var requestTime = Clock.Real;
        Info($"Loading the state {cloudSaveConfigs.ConfigID}");
        var states = await RequestStates();

        // The response can arrive immediately. Wait until all components have been notified of the player's ID.
        await Frame.End(skyloomService.Destruction);
        isLoading = false;
        if (states == null)
        {
            OnSaveSyncFailed?.Invoke();
            OnLoadFailed?.Invoke();
            CheckIfPlayerReturned();
            return;
        }

        Info($"The backend holds {states.Count} states");
        ApplyCloudSave(FindSave(states), requestTime);
    }

    private string FindSave(IReadOnlyList<StateEntry> states) =>
        states
            .FirstOrDefault(state => state.Key.Equals(cloudSaveConfigs.ConfigID, StringComparison.OrdinalIgnoreCase))
            .Value
        ?? "";

    /// <summary>
    /// Passes a save from the backend to the game, which merges it with its own. Discards the pending upload, because
    /// the merged save will replace it.
    /// </summary>
    private void ApplyCloudSave(string jsonData, double requestTime)
    {
        isCloudDataLoaded = true;
        hasUnsent = false;
        mustCheckForChanges = false;
        cachedSaveData = jsonData;
        remoteData = jsonData;
        remoteDataTime = requestTime;
        OnSaveSync?.Invoke(jsonData, PlayerSave.CloudSource);
    }

    /// <summary>
    /// Checks the backend for a newer save when players return to the window, because they may have played on another
    /// device.
    /// </summary>
    private void OnFocusChanged(bool isFocused)
    {
        mustCheckForChanges |= isFocused;
        CheckIfPlayerReturned();
    }

    private void CheckIfPlayerReturned()
    {
        if (mustCheckForChanges && skyloomService.IsAuthenticated && !isLoading && !isSaving)
        {
            CheckForChanges().Forget();
        }
    }

    /// <summary>Another device may have uploaded a save while this machine was asleep.</summary>
    private void OnMachineResumed(double seconds) => remoteDataTime = double.NegativeInfinity;

    /// <summary>
    /// Downloads the backend's save. If another device has changed it, passes it to the game, which merges it.
    /// Otherwise uploads the pending save, if there is one.
    /// </summary>
    private async Task CheckForChanges()
    {
        isSaving = true;
        mustCheckForChanges = false;
        var requestTime = Clock.Real;
        var jsonData = await RequestSave();
        isSaving = false;
        if (jsonData == null)
        {
            if (hasUnsent && isCloudDataLoaded)
            {
                OnSaveSyncFailed?.Invoke();
            }

            CheckIfPlayerReturned();
        }
        else if (!isCloudDataLoaded || jsonData != remoteData)
        {
            ApplyCloudSave(jsonData, requestTime);
        }
        else
        {
            remoteDataTime = requestTime;
            SendNextOrFinish();
        }
    }

    /// <summary>Returns the backend's save, an empty text if it has none, or null if the request failed.</summary>
    private async Task<string?> RequestSave()
    {
        try
        {
            var response = skyloomService.SDK!.Joybay.StateStorage.ListMyStates();
            return
                await Frame.Within(response, ResponseTimeout, skyloomService.Destruction)
                && await response is { IsOk: true } outcome
                ? FindSave(outcome.Value)
                : null;
        }
        catch (Exception exception) when (!skyloomService.IsDestroyed)
        {
            Error($"❌ [SKYLOOM] Failed to check the cloud save for changes: {exception.WithStackTrace()}");
            return null;
        }
    }

    /// <summary>
    /// Returns everything that the backend stores for the player, or null if all attempts failed. A late response to an
    /// earlier attempt counts too.
    /// </summary>
    private async Task<IReadOnlyList<StateEntry>?> RequestStates()
    {
        var response = new TaskCompletionSource<IReadOnlyList<StateEntry>?>();
        var failures = 0;
        var end = Clock.Real + LoadTimeout;
        for (var attempt = 0; attempt < settings.maxRetryAttempts && Clock.Real < end; attempt++)
        {
            SendRequest().Forget();
            if (
                await Frame.Within(
                    response.Task,
                    Math.Min(settings.GetRetryDelay(attempt), end - Clock.Real),
                    skyloomService.Destruction
                )
            )
            {
                return await response.Task;
            }
        }

        if (!isPlayerBusy())
        {
            return null;
        }

        // All attempts have failed, but the player is still busy, for example with a popup, and isn't waiting for the
        // save. Keep waiting for a late response, and start again once the player is waiting.
        await skyloomService.Until(() => response.Task.IsCompleted || !isPlayerBusy());
        return response.Task.IsCompleted ? await response.Task : await RequestStates();

        async Task SendRequest()
        {
            try
            {
                var outcome = await skyloomService.SDK!.Joybay.StateStorage.ListMyStates();
                if (outcome.IsOk)
                {
                    response.TrySetResult(outcome.Value);
                    return;
                }

                Error($"❌ [SKYLOOM] ListMyStates failed: {outcome.Status.Kind} - {outcome.ErrorReport}");
                if (outcome.Status.Kind != SdkErrorKind.Network)
                {
                    response.TrySetResult(null);
                    return;
                }
            }
            catch (Exception exception)
            {
                Error($"❌ [SKYLOOM] Failed to load cloud save: {exception.WithStackTrace()}");
            }

            failures++;
            if (failures == settings.maxRetryAttempts)
            {
                response.TrySetResult(null);
            }
        }
    }

    private void SendUnsent()
    {
        if (!hasUnsent)
        {
            return;
        }

        if (!isCloudDataLoaded)
        {
            Info("⏳ [SKYLOOM] Cloud data not loaded yet, data will be saved when cloud is ready");
        }
        else if (!skyloomService.IsAuthenticated)
        {
            Info("🔐 [SKYLOOM] Not authenticated yet, data will be saved when authentication completes");
        }
        else if (isSaving)
        {
            Info("⏳ [SKYLOOM] Save already in progress, data will be updated when current save completes");
        }
        else if (MayHaveChanged)
        {
            CheckForChanges().Forget();
        }
        else
        {
            Info(
                $"🚀 [SKYLOOM] Saving {cloudSaveConfigs.ConfigID}: {cloudSaveConfigs.playerInventoryData.hints} hints, "
                    + $"forceCloudSync = {cloudSaveConfigs.forceCloudSync}"
            );
            Info($"📊 [SKYLOOM] Data length: {cachedSaveData.Length} characters");
            SaveToCloud(cachedSaveData).Forget();
        }
    }

    /// <summary>
    /// Uploads the pending save while the game closes, without waiting for the response. This is safe even during
    /// another upload, because the backend processes saves in order.
    /// </summary>
    private void SendBeforeQuit()
    {
        isSaving = false;
        if (!MayHaveChanged)
        {
            SendUnsent();
        }
        else if (hasUnsent && isCloudDataLoaded && skyloomService.IsAuthenticated)
        {
            // Don't use await here. It would continue in the next frame, but the game is closing and runs no more
            // frames. ContinueWith runs on the backend's thread instead.
            var storage = skyloomService.SDK!.Joybay.StateStorage;
            var expectedData = remoteData;
            var newData = cachedSaveData;
            storage
                .ListMyStates()
                .ContinueWith(
                    response =>
                        response.Result is { IsOk: true } outcome && FindSave(outcome.Value) == expectedData
                            ? storage.SaveMyState(cloudSaveConfigs.ConfigID, newData)
                            : Task.CompletedTask,
                    TaskContinuationOptions.ExecuteSynchronously
                );
        }
    }

    /// <summary>Uploads a save. If that fails, <see cref="PlayerSave"/> retries it with the newest data.</summary>
    private async Task SaveToCloud(string jsonData)
    {
        isSaving = true;
        hasUnsent = false;
        var requestTime = Clock.Real;
        var isSaved = await TrySave(jsonData);
        isSaving = false;
        if (!isSaved)
        {
            OnSaveSyncFailed?.Invoke();
            return;
        }

        remoteData = jsonData;
        remoteDataTime = requestTime;
        SendNextOrFinish();
    }

    /// <summary>
    /// Uploads the next save if there is one. Success is only reported once everything passed to <see cref="SetSave"/>
    /// is uploaded.
    /// </summary>
    private void SendNextOrFinish()
    {
        if (hasUnsent)
        {
            SendUnsent();
        }
        else
        {
            OnSaveSync?.Invoke(remoteData, PlayerSave.CloudSaveSuccessSource);
        }
    }

    private async Task<bool> TrySave(string jsonData)
    {
        try
        {
            var response = skyloomService.SDK!.Joybay.StateStorage.SaveMyState(cloudSaveConfigs.ConfigID, jsonData);
            if (!await Frame.Within(response, ResponseTimeout, skyloomService.Destruction))
            {
                Error($"❌ [SKYLOOM] Cloud save failed - no response after {ResponseTimeout}s");
                return false;
            }

            var outcome = await response;
            if (!outcome.IsOk)
            {
                var reason = outcome.Status.IsExecution ? $"{outcome.Status.Execution}" : $"{outcome.Status.Kind}";
                Error($"❌ [SKYLOOM] Cloud save failed - {reason}: {outcome.ErrorReport}");
                return false;
            }

            foreach (var state in outcome.Value.ResolvedStates)
            {
                Info($"[SKYLOOM] Resolved state: {state.Key}");
            }

            Info("✅ [SKYLOOM] Cloud save succeeded");
            return true;
        }
        catch (Exception exception) when (!skyloomService.IsDestroyed)
        {
            Error($"❌ [SKYLOOM] Failed to save to cloud: {exception.WithStackTrace()}");
            return false;
        }
    }
}
