namespace EmberwickGames.Consent;

/// <summary>Starts the consent platform, has the player asked where the law wants it, and says what follows from the answer.</summary>
public sealed partial class ConsentService(ConsentPlatform platform) : IDisposable
{
    /// <summary>Seconds that the player waits for each answer of the platform.</summary>
    private const double ResponseTimeout = 5;

    private const double MaxRetryDelay = 8;
    private const string OldConsentKey = "GDPR";

    private readonly CancellationTokenSource disposal = new();
    private Task<ConsentReadyStatus>? start;
    private ConsentLocation? location;

    /// <summary>The player has answered, or an earlier answer was found, and it is known what follows from it.</summary>
    public event Action? OnConsentResponseReceived;

    /// <summary>Whether an answer was understood, so that it is known what holds.</summary>
    public bool IsInitialized { get; private set; }

    /// <summary>Whether the player is where consent has to be asked for.</summary>
    public bool IsUserHasTcf => IsInitialized && IsEuRegion;

    /// <summary>Whether the player is where the sale of data can be refused.</summary>
    public bool IsUsaRegion => location?.IsUsa == true;

    /// <summary>The platform is a part of the game.</summary>
    public string Version => GameVersion.Current;

    /// <exception cref="TimeoutException">The platform is silent. It finishes behind the game, and until then an earlier answer holds.</exception>
    public async Task LaunchAsync(
        bool isDebugMode,
        IConsentServiceInitializationInternetConnectionHandler internetConnectionHandler,
        CancellationToken cancellationToken
    )
    {
        using var ending = CancellationTokenSource.CreateLinkedTokenSource(cancellationToken, disposal.Token);
        var isFirst = start == null;
        start ??= InitializeAsync(isDebugMode, internetConnectionHandler, disposal.Token);
        if (await new StartupTimeout(ResponseTimeout).Within(start, ending.Token))
        {
            await ApplyStatus(await start, ending.Token);
            return;
        }

        if (isFirst)
        {
            FinishInBackground().Forget();
        }

        throw new TimeoutException("The consent platform doesn't start");
    }

    /// <summary>Asks the player, also again. Without a first answer the game can't go on.</summary>
    public async Task CheckConsentAsync(CancellationToken cancellationToken)
    {
        using var ending = CancellationTokenSource.CreateLinkedTokenSource(cancellationToken, disposal.Token);
        var response = await platform.ShowFirstLayer();
        ending.Token.ThrowIfCancellationRequested();
        if (!platform.IsAnswered)
        {
            Desktop.Quit();
        }

        await ProcessConsentResponse(response.consents, ending.Token);
    }

    public void Dispose()
    {
        disposal.Cancel();
        IsInitialized = false;
    }

    private Task ApplyStatus(ConsentReadyStatus status, CancellationToken cancellationToken)
    {
        location = status.location;
        return status.shouldCollectConsent
            ? CheckConsentAsync(cancellationToken)
            : ProcessConsentResponse(status.consents, cancellationToken);
    }

    /// <summary>Nobody is asked in the middle of a level: a late question waits for the lobby.</summary>
    private async Task FinishInBackground()
    {
        var status = await start!;
        if (status.shouldCollectConsent)
        {
            await Frame.Until(
                static () =>
                    ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby && GameManager.AcceptInput,
                disposal.Token
            );
            await PresentationQueue.Instance.Free(PresentationPriority.PopUp, disposal.Token);
        }

        await ApplyStatus(status, disposal.Token);
    }

    /// <summary>Tries again and again, with longer and longer pauses.</summary>
    private async Task<ConsentReadyStatus> InitializeAsync(
        bool isDebugMode,
        IConsentServiceInitializationInternetConnectionHandler internetConnectionHandler,
        CancellationToken cancellationToken
    )
    {
        for (var pause = 0.5; ; pause = Math.Min(2 * pause, MaxRetryDelay))
        {
            if (await InitializeServiceAsync(isDebugMode, cancellationToken) is { } status)
            {
                return status;
            }

            await internetConnectionHandler.CheckInternetConnectionAsync(cancellationToken);
            await Frame.Delay(pause, Time.Real, cancellationToken);
        }
    }

    private async Task<ConsentReadyStatus?> InitializeServiceAsync(
        bool isDebugMode,
        CancellationToken cancellationToken
    )
    {
        try
        {
            return await platform.Initialize(isDebugMode, cancellationToken);
        }
        catch (InvalidOperationException exception)
        {
            Log.Error($"[Usercentrics] initialize error: {exception.Message}");
            return null;
        }
    }

    private async Task ProcessConsentResponse(
        IReadOnlyList<ServiceConsent> consents,
        CancellationToken cancellationToken
    )
    {
        KeyValueStore.Current.Delete(OldConsentKey);
        tcf = null;
        if (IsInitialized)
        {
            // What was allowed before counts no longer, even if nobody can say yet what is allowed now.
            SetHasUserConsent(consents);
        }

        await RequestTcfAsync(cancellationToken);
        IsInitialized = true;
        SetHasUserConsent(consents);
    }

    private async Task RequestTcfAsync(CancellationToken cancellationToken)
    {
        if (!platform.IsInitialized)
        {
            return;
        }

        Log.Info("[Usercentrics] Requesting TCF data...");
        var request = platform.GetTcfData(cancellationToken);
        if (!await Frame.Within(request, ResponseTimeout, cancellationToken))
        {
            Log.Warning("[Usercentrics] No TCF data came, so nothing counts as allowed");
            return;
        }

        tcf = await request;
        Log.Info(
            $"[Usercentrics] TCF data received. TCString: {(tcf.tcString.Length > 0 ? tcf.tcString : "No TCString available")}"
        );
    }
}
