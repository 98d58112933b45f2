using Skyloom;
using Skyloom.Joybay.Auth;
using Skyloom.Joybay.StateStorage;

namespace Lexora.Services;

/// <summary>
/// Keeps the cloud record at the backend, under the player's account. It sends nothing before the backend has said what it
/// holds: a new installation would put its first level over the player's progress.
/// </summary>
public sealed class SkyloomCloudSaveService : ISaveService
{
    /// <summary>Seconds for all attempts to learn what the backend holds; the player waits for it.</summary>
    private const double LoadTimeout = 8;

    /// <summary>Seconds after which another device may have saved something, so that the backend is asked before it is written over.</summary>
    private const double Pause = 30;

    /// <summary>Seconds that an answer may always take. Who never waited for one would never send anything again.</summary>
    private const float MinResponseTimeout = 5;

    private readonly CloudSaveConfigs cloudSaveConfigs;
    private readonly SaveSystemSettings settings;
    private readonly Func<bool> isPlayerBusy;
    private readonly SkyloomService skyloomService = SkyloomService.Instance;
    private bool isLoading;
    private bool isCloudDataLoaded;
    private bool isSaving;
    private bool hasUnsent;

    /// <summary>The player has come back while the backend was asked or sent something, which may be in vain.</summary>
    private bool isPlayerWaiting;
    private string cachedSaveData = "";

    /// <summary>What the backend held when it was last asked or sent something, and when that was.</summary>
    private string remoteData = "";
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
        Stage.Current.MachineResumed += OnMachineSlept;
        if (skyloomService.IsAuthenticated)
        {
            LoadCloudSave().Forget();
        }
    }

    /// <summary>
    /// What the backend holds can't be learned, so nothing is saved there either. It is asked again when the player comes back to the
    /// window.
    /// </summary>
    public event Action? OnLoadFailed;

    public Action<string, string>? OnSaveSync { get; set; }

    public Action? OnSaveSyncFailed { get; set; }

    public bool CanProcessSaves => !skyloomService.IsReinitializing;

    private float ResponseTimeout => Math.Max(MinResponseTimeout, settings.cloudSaveTimeout);

    /// <summary>Whether another device may have saved something since the backend was last asked.</summary>
    private bool MayHaveChanged => Clock.Real - remoteDataTime > Pause;

    public string GetSave() => cachedSaveData;

    public void SetSave(string jsonData)
    {
        if (jsonData.Length == 0)
        {
            Error("❌ [SKYLOOM] Attempting to save null or empty data");
            return;
        }

        (cachedSaveData, hasUnsent) = (jsonData, true);
        SendUnsent();
    }

    /// <summary>Hears no more of the backend, and sends nothing more: another store may already have sent what is newer.</summary>
    public void Detach()
    {
        hasUnsent = false;
        skyloomService.OnAuthenticated -= OnAuthenticated;
        Stage.Current!.Quitting -= SendBeforeQuit;
        Stage.Current.FocusChanged -= OnFocusChanged;
        Stage.Current.MachineResumed -= OnMachineSlept;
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
        var asked = Clock.Real;
        Info($"Loading the state {cloudSaveConfigs.ConfigID}");
        var states = await RequestStates();

        // The answer can be there at once, and all who wait for the player's name hear of it first.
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
        ApplyCloudSave(FindSave(states), asked);
    }

    private string FindSave(IReadOnlyList<StateEntry> states) =>
        states
            .FirstOrDefault(state => state.Key.Equals(cloudSaveConfigs.ConfigID, StringComparison.OrdinalIgnoreCase))
            .Value
        ?? "";

    /// <summary>What waited to be sent comes again, together with this.</summary>
    private void ApplyCloudSave(string held, double asked)
    {
        (isCloudDataLoaded, hasUnsent, isPlayerWaiting) = (true, false, false);
        (cachedSaveData, remoteData, remoteDataTime) = (held, held, asked);
        OnSaveSync?.Invoke(held, PlayerSave.CloudSource);
    }

    /// <summary>The player may come from another device.</summary>
    private void OnFocusChanged(bool focused)
    {
        isPlayerWaiting |= focused;
        CheckIfPlayerReturned();
    }

    private void CheckIfPlayerReturned()
    {
        if (isPlayerWaiting && skyloomService.IsAuthenticated && !isLoading && !isSaving)
        {
            CheckForChanges().Forget();
        }
    }

    /// <summary>The clock stood still meanwhile, and other devices didn't.</summary>
    private void OnMachineSlept(double seconds) => remoteDataTime = double.NegativeInfinity;

    /// <summary>What another device has saved since joins the player's progress before anything is written over it.</summary>
    private async Task CheckForChanges()
    {
        (isSaving, isPlayerWaiting) = (true, false);
        var asked = Clock.Real;
        var held = await RequestSave();
        isSaving = false;
        if (held == null)
        {
            if (hasUnsent && isCloudDataLoaded)
            {
                OnSaveSyncFailed?.Invoke();
            }

            CheckIfPlayerReturned();
        }
        else if (!isCloudDataLoaded || held != remoteData)
        {
            ApplyCloudSave(held, asked);
        }
        else
        {
            remoteDataTime = asked;
            SendNextOrFinish();
        }
    }

    private async Task<string?> RequestSave()
    {
        try
        {
            var answer = skyloomService.SDK!.Joybay.StateStorage.ListMyStates();
            return
                await Frame.Within(answer, ResponseTimeout, skyloomService.Destruction)
                && await answer is { IsOk: true } outcome
                ? FindSave(outcome.Value)
                : null;
        }
        catch (Exception exception) when (!skyloomService.IsDestroyed)
        {
            Error($"❌ [SKYLOOM] Failed to look at the cloud save again: {exception.WithStackTrace()}");
            return null;
        }
    }

    /// <summary>Asks again and again until there is an answer, to whichever question; none in the end.</summary>
    private async Task<IReadOnlyList<StateEntry>?> RequestStates()
    {
        var answer = new TaskCompletionSource<IReadOnlyList<StateEntry>?>();
        var failures = 0;
        var end = Clock.Real + LoadTimeout;
        for (var attempt = 0; attempt < settings.maxRetryAttempts && Clock.Real < end; attempt++)
        {
            Ask().Forget();
            if (
                await Frame.Within(
                    answer.Task,
                    Math.Min(settings.GetRetryDelay(attempt), end - Clock.Real),
                    skyloomService.Destruction
                )
            )
            {
                return await answer.Task;
            }
        }

        if (!isPlayerBusy())
        {
            return null;
        }

        // Who is asked something meanwhile isn't waiting yet.
        await skyloomService.Until(() => answer.Task.IsCompleted || !isPlayerBusy());
        return answer.Task.IsCompleted ? await answer.Task : await RequestStates();

        async Task Ask()
        {
            try
            {
                var outcome = await skyloomService.SDK!.Joybay.StateStorage.ListMyStates();
                if (outcome.IsOk)
                {
                    answer.TrySetResult(outcome.Value);
                    return;
                }

                Error($"❌ [SKYLOOM] ListMyStates failed: {outcome.Status.Kind} - {outcome.ErrorReport}");
                if (outcome.Status.Kind != SdkErrorKind.Network)
                {
                    answer.TrySetResult(null);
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
                answer.TrySetResult(null);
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
            Info($"🚀 [SKYLOOM] Saving {cloudSaveConfigs.ConfigID}, {cachedSaveData.Length} characters");
            SaveToCloud(cachedSaveData).Forget();
        }
    }

    /// <summary>When the game closes, no answer comes back to it, and the backend takes saves in their order.</summary>
    private void SendBeforeQuit()
    {
        isSaving = false;
        if (!MayHaveChanged)
        {
            SendUnsent();
        }
        else if (hasUnsent && isCloudDataLoaded && skyloomService.IsAuthenticated)
        {
            // The answer still comes to the backend's own thread.
            var (storage, held, last) = (skyloomService.SDK!.Joybay.StateStorage, remoteData, cachedSaveData);
            storage
                .ListMyStates()
                .ContinueWith(
                    answer =>
                        answer.Result is { IsOk: true } outcome && FindSave(outcome.Value) == held
                            ? storage.SaveMyState(cloudSaveConfigs.ConfigID, last)
                            : Task.CompletedTask,
                    TaskContinuationOptions.ExecuteSynchronously
                );
        }
    }

    /// <summary>A save that fails is repeated by who handed it over, with what is newest then.</summary>
    private async Task SaveToCloud(string jsonData)
    {
        (isSaving, hasUnsent) = (true, false);
        var sent = Clock.Real;
        var isSaved = await TrySave(jsonData);
        isSaving = false;
        if (!isSaved)
        {
            OnSaveSyncFailed?.Invoke();
            return;
        }

        (remoteData, remoteDataTime) = (jsonData, sent);
        SendNextOrFinish();
    }

    /// <summary>The backend has taken what it was sent. Who hears that may rely on it for everything that was handed over.</summary>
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
            var answer = skyloomService.SDK!.Joybay.StateStorage.SaveMyState(cloudSaveConfigs.ConfigID, jsonData);
            if (!await Frame.Within(answer, ResponseTimeout, skyloomService.Destruction))
            {
                Error($"❌ [SKYLOOM] Cloud save failed - no answer after {ResponseTimeout}s");
                return false;
            }

            var outcome = await answer;
            if (!outcome.IsOk)
            {
                Error($"❌ [SKYLOOM] Cloud save failed - {outcome.Status}: {outcome.ErrorReport}");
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
