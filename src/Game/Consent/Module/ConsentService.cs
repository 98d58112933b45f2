namespace EmberwickGames.Consent;

/// <summary>Starts the consent platform, asks the player where the law requires it, and evaluates the answer.</summary>
public sealed partial class ConsentService(ConsentPlatform platform) : IDisposable
{
    /// <summary>Seconds to wait for each response of the platform.</summary>
    private const double ResponseTimeout = 5;

    private const double MaxRetryDelay = 8;
    private const string OldConsentKey = "GDPR";

    private readonly CancellationTokenSource disposal = new();
    private Task<ConsentReadyStatus>? start;
    private ConsentLocation? location;

    /// <summary>
    /// Raised when the player's consent is known: from a new or an earlier answer, or from the player's region if no
    /// answer is required.
    /// </summary>
    public event Action? OnConsentResponseReceived;

    /// <summary>Whether the player's consent has been evaluated.</summary>
    public bool IsInitialized { get; private set; }

    /// <summary>Whether the player is in a region that requires consent.</summary>
    public bool IsUserHasTcf => IsInitialized && IsEuRegion;

    /// <summary>Whether the player is in a region where the sale of data can be refused.</summary>
    public bool IsUsaRegion => location?.IsUsa == true;

    /// <summary>The platform's version. Same as the game's version, because it is built into the game.</summary>
    public string Version => GameVersion.Current;

    /// <summary>Starts the platform and evaluates the player's consent.</summary>
    /// <exception cref="TimeoutException">
    /// The platform didn't respond in time. Initialization continues in the background. Until it completes, the
    /// player's earlier answer applies.
    /// </exception>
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

    /// <summary>
    /// Asks the player for consent, even if they have answered before. The game quits if there is no answer at all.
    /// </summary>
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

    /// <summary>
    /// Completes a late initialization. Shows the consent question in the lobby only, so that it never interrupts a
    /// level.
    /// </summary>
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

    /// <summary>Retries until the platform has started, with exponential backoff.</summary>
    private async Task<ConsentReadyStatus> InitializeAsync(
        bool isDebugMode,
        IConsentServiceInitializationInternetConnectionHandler internetConnectionHandler,
        CancellationToken cancellationToken
    )
    {
        for (var retryDelay = 0.5; ; retryDelay = Math.Min(2 * retryDelay, MaxRetryDelay))
        {
            if (await InitializeServiceAsync(isDebugMode, cancellationToken) is { } status)
            {
                return status;
            }

            await internetConnectionHandler.CheckInternetConnectionAsync(cancellationToken);
            await Frame.Delay(retryDelay, Time.Real, cancellationToken);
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
            // Apply the new consents before the consent string is loaded, because the previous ones are no longer
            // valid.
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
            Log.Warning("[Usercentrics] TCF data request timed out; treating everything as refused");
            return;
        }

        tcf = await request;
        Log.Info(
            $"[Usercentrics] TCF data received. TCString: {(tcf.tcString.Length > 0 ? tcf.tcString : "No TCString available")}"
        );
    }
}
