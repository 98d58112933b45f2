namespace Lexora.Services;

/// <summary>Signs in to the platform's game service in the background. The game doesn't depend on the result.</summary>
public sealed class GPGSService : SceneSingleton<GPGSService>, IService
{
    public event Action? OnInitialized;

    public event Action? OnFailedToInitialize;

    /// <summary>Raised when the sign-in has ended. The argument is true if it succeeded.</summary>
    [Unused]
    public event Action<bool>? OnSignInCompleted;

    /// <summary>
    /// Signs in to the platform's game service. The default function returns a canceled sign-in, because desktops have
    /// no game service.
    /// </summary>
    public Func<Task<SignInResult>> Authenticate { get; init; } =
        static () => Task.FromResult(new SignInResult(SignInStatus.Canceled));

    public bool IsSignedIn { get; private set; }

    public string UserId { get; private set; } = "";

    public string DisplayName { get; private set; } = "";

    /// <summary>Starts the sign-in without waiting for its result.</summary>
    public void Initialize()
    {
        Log.Info("[GPGSService] Initialize() called");
        try
        {
            var answer = Authenticate();
            OnInitialized?.Invoke();
            Finish(answer).Forget();
        }
        catch (Exception exception)
        {
            Log.Error($"[GPGSService] Failed to initialize: {exception.WithStackTrace()}");
            OnFailedToInitialize?.Invoke();
        }
    }

    private async Task Finish(Task<SignInResult> answer)
    {
        var (status, userId, displayName) = await answer;
        IsSignedIn = status == SignInStatus.Success;
        if (IsSignedIn)
        {
            UserId = userId;
            DisplayName = displayName;
            Log.Info("[GPGSService] Sign-in success");
        }
        else
        {
            Log.Warning($"[GPGSService] Sign-in failed: {status}");
        }

        OnSignInCompleted?.Invoke(IsSignedIn);
    }
}
