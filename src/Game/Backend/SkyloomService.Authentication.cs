/*
 * Signs the player in to the backend and signs them in again when the session is lost. AuthAsync
 * runs SignIn, which gets a user from RequestUser in up to three timed attempts and passes it to
 * HandleAuthSuccess to set the state, request the segment and raise the event. When the session
 * collapses, focus returns or the network comes back, ReInitializeSdk runs the same SignIn,
 * provided that the client is initialized and isSignedOut is set. isAuthenticating lets only one
 * sign-in run at a time, and a session lost meanwhile is handled right after it. A debug link can
 * replace the requests with simulated failures.
 */
using Skyloom;
using Skyloom.Joybay.Auth;

namespace Lexora.Services;

/// <content>Authentication and sessions.</content>
public partial class SkyloomService
{
    private const int AUTH_MAX_ATTEMPTS = 3;
    private const double AUTH_ATTEMPT_TIMEOUT_SECONDS = 8;
    /// <summary>
    /// If each attempt times out, attempt 1 ends at 8 s, attempt 2 runs from 9 s to 17 s, and
    /// attempt 3 starts at 19 s with only 1 s left.
    /// </summary>
    private const double AUTH_TOTAL_BUDGET_SECONDS = 20;
    private const double PERSONALIZATION_TIMEOUT_SECONDS = 8;

    /// <summary>
    /// Entry 0 is the wait after attempt 1, entry 1 the wait after attempt 2. WaitBeforeRetry gives
    /// up when there is no entry, so a higher AUTH_MAX_ATTEMPTS has no effect without more entries
    /// here.
    /// </summary>
    private static readonly double[] AuthRetryDelaysSeconds = [1, 2];

    /// <summary>
    /// The pending authentication request. A timeout doesn't cancel it, so the next attempt can use its response.
    /// </summary>
    private Task<Outcome<User, ApiError>>? _pendingAuth;
    /// <summary>
    /// Holds the link's mode only once _forcedAuthResolved is set, so read it through
    /// ForcedAuthMode.
    /// </summary>
    private ForcedAuth _forcedAuth;
    private bool _forcedAuthResolved;
    /// <summary>
    /// True while SignIn runs. Both AuthAsync and ReInitializeSdk check it before they start a
    /// sign-in.
    /// </summary>
    private bool isAuthenticating;
    private bool _isReinitializing;

    /// <summary>
    /// Whether the player isn't signed in although they should be, because the session was lost or the sign-in failed.
    /// </summary>
    private bool isSignedOut;
    private bool hasFocus = true;

    /// <summary>Simulated failures of the authentication.</summary>
    public enum ForcedAuth
    {
        /// <summary>
        /// Must stay the zero value, because a text that can't be parsed yields the enum's default.
        /// </summary>
        None,

        /// <summary>All requests fail.</summary>
        Fail,

        /// <summary>All requests throw.</summary>
        Throw,

        /// <summary>Requests are never answered.</summary>
        Hang,

        /// <summary>The backend rejects the player. There is no retry.</summary>
        Reject,

        /// <summary>The first request fails, the others succeed.</summary>
        Flaky,

        /// <summary>The request succeeds, but the steps after it fail.</summary>
        Post,
    }

    /// <summary>
    /// Set before the segment is requested, so it can be true for some seconds before
    /// OnAuthenticated is raised.
    /// </summary>
    public bool IsAuthenticated { get; private set; }

    /// <summary>Whether the player is being signed in again after losing the session or a failed sign-in.</summary>
    public bool IsReinitializing => _isReinitializing;

    /// <summary>The current session. Updated on the backend library's thread.</summary>
    public Session? CurrentSession { get; private set; }

    /// <summary>Whether a debug link simulates a failure of the authentication.</summary>
    public bool IsAuthForced => ForcedAuthMode != ForcedAuth.None;

    private ForcedAuth ForcedAuthMode
    {
        get
        {
            // The link is read on first access only, so a link opened later doesn't change the
            // mode, and the warning is logged once.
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

    /// <summary>Whether a text is the name of a simulated failure.</summary>
    public static bool IsForcedAuth(string text) => TryParse(text, out var mode) && Enum.IsDefined(mode);

    public void Auth() => AuthAsync().Forget();

    /// <summary>
    /// Signs the player in, with several attempts. Never throws. Reports the result by <see cref="OnAuthenticated"/> or
    /// <see cref="OnAuthenticatedFailed"/>.
    /// </summary>
    public async Task AuthAsync()
    {
        // A call during a running sign-in does nothing. Its caller learns the result from the
        // events of the running one.
        if (!isAuthenticating)
        {
            var isSignedIn = await SignIn();
            ReauthenticateIfSessionLost(isSignedIn);
        }
    }

    /// <summary>
    /// Accepts the mode names in any case, such as "hang", and the alias "forced_auth_failure" for
    /// Fail. Enum.TryParse also accepts numbers such as "42", which is why IsForcedAuth checks that
    /// the mode is defined.
    /// </summary>
    private static bool TryParse(string text, out ForcedAuth mode) =>
        Enum.TryParse(text == "forced_auth_failure" ? nameof(ForcedAuth.Fail) : text, ignoreCase: true, out mode);

    private async Task<bool> SignIn()
    {
        isAuthenticating = true;
        try
        {
            if (await RequestUser() is not { } user)
            {
                // Lets the next focus or network change try again through ReInitializeSdk.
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
            // Must be reset before the caller runs ReauthenticateIfSessionLost, as ReInitializeSdk
            // doesn't sign in while it is set.
            isAuthenticating = false;
        }
    }

    private async Task<User?> RequestUser()
    {
        var budgetEnd = Clock.Real + AUTH_TOTAL_BUDGET_SECONDS;
        var attempts = 0;
        var lastFailure = "unknown";
        while (attempts < AUTH_MAX_ATTEMPTS && Clock.Real < budgetEnd)
        {
            attempts++;
            // The last attempt gets only what is left of the budget, for example 1 s instead of 8
            // s when it starts at 19 s.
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
            // Reuses a request that timed out earlier, even one from a previous sign-in, so that a
            // slow response isn't lost and requests don't pile up. If StartAuthRequest throws,
            // nothing is stored and the catch block handles it.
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

            // Cleared before the result is read, so that the next attempt starts a new request
            // whether this one succeeded, failed or threw.
            _pendingAuth = null;
            var outcome = await request;

            if (outcome is { IsOk: true, Value: { } user })
            {
                // Hide the player's IDs in the log, but not those of developers.
                Log.Secrets = user.IsDeveloper ? [] : [user.UserUid, user.InstallationId];
            }

            Log.Info($"{LOG_TAG} SDK auth executed with response: {outcome}");
            if (outcome.IsOk)
            {
                // A successful response without a user gives a null User that isn't retryable, so
                // RequestUser stops and the sign-in counts as failed.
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
            // Without this, later attempts would await the same faulted request and throw again.
            _pendingAuth = null;
            var name = exception.GetType().Name;
            LogService.LogWarning($"{LOG_TAG} SDK auth threw: {name} - {exception.WithStackTrace()}");
            return new(null, name, IsRetryable: true);
        }
    }

    /// <summary>
    /// The attempt number restarts at 1 with each sign-in, so Flaky can fail once in each of them.
    /// Hang returns a task that never completes, so the attempts run into their timeouts.
    /// </summary>
    private Task<Outcome<User, ApiError>> StartAuthRequest(int attempt) =>
        ForcedAuthMode switch
        {
            ForcedAuth.Fail => Task.FromResult(default(Outcome<User, ApiError>)),
            ForcedAuth.Flaky when attempt == 1 => Task.FromResult(default(Outcome<User, ApiError>)),
            ForcedAuth.Throw => throw new InvalidOperationException("Forced auth throw (deep link)"),
            ForcedAuth.Hang => new TaskCompletionSource<Outcome<User, ApiError>>().Task,
            _ => SDK!.Joybay.Auth.Authenticate(ServicesController.Instance.IsTestUser),
        };

    /// <summary>
    /// Other kinds of error end the sign-in at once. Timeouts and exceptions don't come through
    /// here; Attempt marks them as retryable itself.
    /// </summary>
    private static bool IsRetryable(SdkErrorKind kind) => kind is SdkErrorKind.Network or SdkErrorKind.Internal;

    private async Task<bool> WaitBeforeRetry(int attempt, double budgetEnd)
    {
        // Returns false without waiting if the wait would use up the budget: at 18.5 s, a wait of
        // 2 s would end at 20.5 s, after the limit of 20 s.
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

        // Must come before the segment request. If the session collapses during that wait,
        // SessionCollapsed sets the flag again, and resetting it afterwards would hide the loss.
        isSignedOut = false;
        IsAuthenticated = true;
        // Unsubscribing first keeps a repeated sign-in from adding the handler twice.
        SDK!.Joybay.Auth.SessionCollapsed -= SessionCollapsed;
        SDK.Joybay.Auth.SessionCollapsed += SessionCollapsed;
        // Awaited before the event, so that listeners of OnAuthenticated usually find the player's
        // segment already applied. It delays them by about 8 s at most.
        await SafeGetUserSegmentInfo();
        DispatcherHelper.InvokeAsync(() => OnAuthenticated?.Invoke(user));
    }

    /// <summary>
    /// Requests the player's segment. Continues without it after a timeout. A later response is still applied.
    /// </summary>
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
            // HandleAuthSuccess subscribes again after the next successful sign-in.
            SDK!.Joybay.Auth.SessionCollapsed -= SessionCollapsed;
            isSignedOut = true;
            IsAuthenticated = false;
            // Without focus, the sign-in waits until OnApplicationFocus or OnNetworkChanged starts
            // it.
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

        // The flag is false until a sign-in fails or a session collapses, so focus and network
        // changes don't sign the player in before the game has called Auth.
        if (!isSignedOut)
        {
            Log.Info($"{LOG_TAG} User still authenticated, no need to re-authenticate SDK.");
            return;
        }

        Log.Info($"{LOG_TAG} Re-Authenticate SDK after session collapse.");
        _isReinitializing = true;
        // If AuthAsync is already signing in, this does nothing and counts as not signed in. The
        // running AuthAsync then checks for a lost session itself.
        var isSignedIn = !isAuthenticating && await SignIn();
        // Reset before the check below, which may call this method again and would otherwise be
        // turned away by the guard at the top.
        _isReinitializing = false;
        ReauthenticateIfSessionLost(isSignedIn);
    }

    /// <summary>
    /// Signs the player in again if the session was lost during the sign-in. Otherwise they would stay signed out.
    /// </summary>
    private void ReauthenticateIfSessionLost(bool wasSignedIn)
    {
        // A failed sign-in also sets isSignedOut. Without the check of wasSignedIn, each failure
        // would start the next sign-in immediately, in an endless loop.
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

    /// <summary>
    /// User is set only on success. Failure is text for the log, and IsRetryable decides whether
    /// RequestUser may try again.
    /// </summary>
    private readonly record struct AuthAttempt(User? User, string Failure, bool IsRetryable);
}
