namespace Lexora.Services;

/// <summary>Asks the platform's service of games who plays, without a word to the player. The game goes on whatever it answers.</summary>
public sealed class GPGSService : SceneSingleton<GPGSService>, IService
{
    public event Action? OnInitialized;

    public event Action? OnFailedToInitialize;

    /// <summary>The platform has answered: whether it knows the player.</summary>
    public event Action<bool>? OnSignInCompleted;

    /// <summary>A desktop has no such service, which is as if the player had refused.</summary>
    public Func<Task<SignInResult>> Authenticate { get; init; } =
        static () => Task.FromResult(new SignInResult(SignInStatus.Canceled));

    public bool IsSignedIn { get; private set; }

    public string UserId { get; private set; } = "";

    public string DisplayName { get; private set; } = "";

    /// <summary>Starts to sign in, and doesn't wait for the answer.</summary>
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
            (UserId, DisplayName) = (userId, displayName);
            Log.Info("[GPGSService] Sign-in success");
        }
        else
        {
            Log.Warning($"[GPGSService] Sign-in failed: {status}");
        }

        OnSignInCompleted?.Invoke(IsSignedIn);
    }
}
