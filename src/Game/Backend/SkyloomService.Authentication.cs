using Skyloom;
using Skyloom.Joybay.Auth;

namespace Lexora.Services;

/// <content>Signing in, and what becomes of the session.</content>
public partial class SkyloomService
{
    private const int AUTH_MAX_ATTEMPTS = 3;
    private const double AUTH_ATTEMPT_TIMEOUT_SECONDS = 8;
    private const double AUTH_TOTAL_BUDGET_SECONDS = 20;
    private const double PERSONALIZATION_TIMEOUT_SECONDS = 8;

    private static readonly double[] AuthRetryDelaysSeconds = [1, 2];

    /// <summary>The request under way. It outlives its time limit, and the next attempt takes its answer.</summary>
    private Task<Outcome<User, ApiError>>? _pendingAuth;
    private ForcedAuth _forcedAuth;
    private bool _forcedAuthResolved;
    private bool isAuthenticating;
    private bool _isReinitializing;

    /// <summary>The player should be signed in and isn't: the session was lost, or signing in has failed.</summary>
    private bool isSignedOut;
    private bool hasFocus = true;

    /// <summary>How signing in is made to fail in tests.</summary>
    public enum ForcedAuth
    {
        None,

        /// <summary>Every request fails.</summary>
        Fail,

        /// <summary>Every request throws.</summary>
        Throw,

        /// <summary>No request is answered.</summary>
        Hang,

        /// <summary>The backend refuses for good.</summary>
        Reject,

        /// <summary>Only the first request fails.</summary>
        Flaky,

        /// <summary>What follows the answer fails.</summary>
        Post,
    }

    public bool IsAuthenticated { get; private set; }

    /// <summary>Whether the player is being signed in again after the session was lost.</summary>
    public bool IsReinitializing => _isReinitializing;

    /// <summary>The last session that the backend gave. It changes as a whole, on the library's thread.</summary>
    public Session? CurrentSession { get; private set; }

    /// <summary>Whether a developer's link makes signing in fail.</summary>
    public bool IsAuthForced => ForcedAuthMode != ForcedAuth.None;

    private ForcedAuth ForcedAuthMode
    {
        get
        {
            if (!_forcedAuthResolved)
            {
                _forcedAuthResolved = true;
                TryParse(DeepLinkController.GetForcedAuthMode(), out _forcedAuth);
                if (_forcedAuth != ForcedAuth.None)
                {
                    LogService.CrashReporter?.SetCustomKey("forced_auth_failure", $"{_forcedAuth}");
                    LogService.LogWarning(
                        $"{LOG_TAG} FORCED AUTH FAILURE ACTIVE: {_forcedAuth} - this launch cannot authenticate"
                    );
                }
            }

            return _forcedAuth;
        }
    }

    /// <summary>Whether a text names a way in which signing in can be made to fail.</summary>
    public static bool IsForcedAuth(string text) => TryParse(text, out var mode) && Enum.IsDefined(mode);

    public void Auth() => AuthAsync().Forget();

    /// <summary>Signs the player in, in a few attempts. It never throws; <see cref="OnAuthenticated"/> or its opposite tell how it went.</summary>
    public async Task AuthAsync()
    {
        if (!isAuthenticating)
        {
            var isSignedIn = await SignIn();
            ReauthenticateIfSessionLost(isSignedIn);
        }
    }

    private static bool TryParse(string text, out ForcedAuth mode) =>
        Enum.TryParse(text == "forced_auth_failure" ? nameof(ForcedAuth.Fail) : text, ignoreCase: true, out mode);

    private async Task<bool> SignIn()
    {
        isAuthenticating = true;
        try
        {
            if (await RequestUser() is not { } user)
            {
                isSignedOut = true;
                DispatcherHelper.InvokeAsync(() => OnAuthenticatedFailed?.Invoke());
                return false;
            }

            await HandleAuthSuccess(user);
            return true;
        }
        catch (Exception exception) when (!IsDestroyed)
        {
            LogService.LogError(
                $"{LOG_TAG} Post-auth initialization threw: {exception.GetType().Name} - {exception.WithStackTrace()}"
            );
            DispatcherHelper.InvokeAsync(() => OnAuthenticatedFailed?.Invoke());
            return false;
        }
        finally
        {
            isAuthenticating = false;
        }
    }

    private async Task<User?> RequestUser()
    {
        var budgetEnd = Clock.Real + AUTH_TOTAL_BUDGET_SECONDS;
        var (attempts, lastFailure) = (0, "unknown");
        while (attempts < AUTH_MAX_ATTEMPTS && Clock.Real < budgetEnd)
        {
            attempts++;
            var result = await Attempt(attempts, Math.Min(AUTH_ATTEMPT_TIMEOUT_SECONDS, budgetEnd - Clock.Real));
            if (result.User != null)
            {
                return result.User;
            }

            lastFailure = result.Failure;
            if (!result.IsRetryable || !await WaitBeforeRetry(attempts, budgetEnd))
            {
                break;
            }
        }

        LogService.LogError($"{LOG_TAG} SDK auth failed after {attempts} attempt(s): {lastFailure}");
        return null;
    }

    private async Task<AuthAttempt> Attempt(int attempt, double timeout)
    {
        if (ForcedAuthMode == ForcedAuth.Reject)
        {
            LogService.LogWarning($"{LOG_TAG} Forced non-retryable auth failure (deep link)");
            return new(null, "Forced/NonRetryable", IsRetryable: false);
        }

        Log.Info(
            $"{LOG_TAG} SDK auth event (attempt {attempt}/{AUTH_MAX_ATTEMPTS}) {ServicesController.Instance.IsTestUser}"
        );
        try
        {
            var request = _pendingAuth ??= StartAuthRequest(attempt);
            if (!await Frame.Within(request, timeout, Destruction))
            {
                LogService.LogWarning(
                    string.Create(
                        CultureInfo.InvariantCulture,
                        $"{LOG_TAG} SDK auth timed out after {timeout:0.#}s (attempt {attempt}/{AUTH_MAX_ATTEMPTS})"
                    )
                );
                return new(null, "Timeout", IsRetryable: true);
            }

            _pendingAuth = null;
            var outcome = await request;

            if (outcome is { IsOk: true, Value: { } user })
            {
                // A player's id is nobody's business but the player's; a maker's may stand in the log.
                Log.Secrets = user.IsDeveloper ? [] : [user.UserUid, user.InstallationId];
            }

            Log.Info($"{LOG_TAG} SDK auth executed with response: {outcome}");
            if (outcome.IsOk)
            {
                return new(outcome.Value, "", IsRetryable: false);
            }

            var kind = outcome.Status.Kind;
            LogService.LogWarning(
                $"{LOG_TAG} SDK auth failed (attempt {attempt}/{AUTH_MAX_ATTEMPTS}): {kind} - {outcome.ErrorReport}"
            );
            return new(null, $"{kind}", IsRetryable(kind));
        }
        catch (Exception exception) when (!IsDestroyed)
        {
            _pendingAuth = null;
            var name = exception.GetType().Name;
            LogService.LogWarning($"{LOG_TAG} SDK auth threw: {name} - {exception.WithStackTrace()}");
            return new(null, name, IsRetryable: true);
        }
    }

    private Task<Outcome<User, ApiError>> StartAuthRequest(int attempt) =>
        ForcedAuthMode switch
        {
            ForcedAuth.Fail => Task.FromResult(default(Outcome<User, ApiError>)),
            ForcedAuth.Flaky when attempt == 1 => Task.FromResult(default(Outcome<User, ApiError>)),
            ForcedAuth.Throw => throw new InvalidOperationException("Forced auth throw (deep link)"),
            ForcedAuth.Hang => new TaskCompletionSource<Outcome<User, ApiError>>().Task,
            _ => SDK!.Joybay.Auth.Authenticate(ServicesController.Instance.IsTestUser),
        };

    private static bool IsRetryable(SdkErrorKind kind) => kind is SdkErrorKind.Network or SdkErrorKind.Internal;

    private async Task<bool> WaitBeforeRetry(int attempt, double budgetEnd)
    {
        if (attempt > AuthRetryDelaysSeconds.Length || Clock.Real + AuthRetryDelaysSeconds[attempt - 1] >= budgetEnd)
        {
            return false;
        }

        await Delay(AuthRetryDelaysSeconds[attempt - 1], Time.Real);
        return true;
    }

    private async Task HandleAuthSuccess(User user)
    {
        if (ForcedAuthMode == ForcedAuth.Post)
        {
            throw new InvalidOperationException("Forced post-auth failure (deep link)");
        }

        (isSignedOut, IsAuthenticated) = (false, true);
        SDK!.Joybay.Auth.SessionCollapsed -= SessionCollapsed;
        SDK.Joybay.Auth.SessionCollapsed += SessionCollapsed;
        await SafeGetUserSegmentInfo();
        DispatcherHelper.InvokeAsync(() => OnAuthenticated?.Invoke(user));
    }

    /// <summary>The game goes on without the segment; an answer that comes later still counts.</summary>
    public async Task SafeGetUserSegmentInfo()
    {
        try
        {
            if (!await Frame.Within(GetUserSegmentInfo(), PERSONALIZATION_TIMEOUT_SECONDS, Destruction))
            {
                LogService.LogWarning(
                    $"{LOG_TAG} GetUserSegmentInfo timed out after {PERSONALIZATION_TIMEOUT_SECONDS}s"
                );
            }
        }
        catch (Exception exception) when (!IsDestroyed)
        {
            LogService.LogWarning(
                $"{LOG_TAG} GetUserSegmentInfo threw: {exception.GetType().Name} - {exception.WithStackTrace()}"
            );
        }
    }

    private void OnSessionUpdated(Session session)
    {
        Log.Info($"{LOG_TAG} OnSessionUpdated event: {session}");
        CurrentSession = session;
    }

    private void SessionCollapsed() =>
        DispatcherHelper.InvokeAsync(() =>
        {
            Log.Info($"{LOG_TAG} SessionCollapsed event");
            SDK!.Joybay.Auth.SessionCollapsed -= SessionCollapsed;
            (isSignedOut, IsAuthenticated) = (true, false);
            if (hasFocus)
            {
                Log.Info(
                    "[Skyloom-IMP] Session collapsed while app is focused. Attempting to re-authenticate immediately."
                );
                ReInitializeSdk().Forget();
            }
        });

    private async Task ReInitializeSdk()
    {
        if (!_isLaunchInitialized || _isReinitializing)
        {
            return;
        }

        if (!isSignedOut)
        {
            Log.Info($"{LOG_TAG} User still authenticated, no need to re-authenticate SDK.");
            return;
        }

        Log.Info($"{LOG_TAG} Re-Authenticate SDK after session collapse.");
        _isReinitializing = true;
        var isSignedIn = !isAuthenticating && await SignIn();
        _isReinitializing = false;
        ReauthenticateIfSessionLost(isSignedIn);
    }

    /// <summary>A session that was lost while the player was still being signed in would be missed for the rest of the run.</summary>
    private void ReauthenticateIfSessionLost(bool wasSignedIn)
    {
        if (wasSignedIn && isSignedOut && hasFocus)
        {
            ReInitializeSdk().Forget();
        }
    }

    private void OnApplicationFocus(bool focusStatus)
    {
        hasFocus = focusStatus;
        Log.Info($"[Skyloom-IMP] Focus: {focusStatus}, launch initialized: {_isLaunchInitialized}");
        if (focusStatus)
        {
            ReInitializeSdk().Forget();
        }
    }

    private void OnNetworkChanged(bool isNetworkAvailable)
    {
        if (isNetworkAvailable)
        {
            ReInitializeSdk().Forget();
        }
    }

    private readonly record struct AuthAttempt(User? User, string Failure, bool IsRetryable);
}
