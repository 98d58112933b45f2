namespace EmberwickGames.Consent;

/// <summary>Starts the consent platform, has the player asked where the law wants it, and says what follows from the answer.</summary>
public sealed partial class ConsentService(ConsentPlatform platform) : IDisposable
{
    /// <summary>Seconds that the game waits for the platform while there is a network.</summary>
    private const double Patience = 30;

    private const double LongestPause = 8;
    private const string OldConsentKey = "GDPR";

    private readonly CancellationTokenSource disposal = new();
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

    public async Task LaunchAsync(
        bool isDebugMode, IConsentServiceInitializationInternetConnectionHandler internetConnectionHandler, CancellationToken cancellationToken)
    {
        using var ending = CancellationTokenSource.CreateLinkedTokenSource(cancellationToken, disposal.Token);
        var status = await InitializeAsync(isDebugMode, internetConnectionHandler, ending.Token);
        location = status.location;
        await (status.shouldCollectConsent ? CheckConsentAsync(ending.Token) : ProcessConsentResponse(status.consents, ending.Token));
    }

    /// <summary>Asks the player, also again. Without an answer the game can't go on.</summary>
    public async Task CheckConsentAsync(CancellationToken cancellationToken)
    {
        using var ending = CancellationTokenSource.CreateLinkedTokenSource(cancellationToken, disposal.Token);
        var response = await platform.ShowFirstLayer();
        ending.Token.ThrowIfCancellationRequested();
        if (response.userInteraction == UserInteraction.NoInteraction)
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

    /// <summary>Tries again and again, with longer and longer pauses. Time without a network doesn't count.</summary>
    private async Task<ConsentReadyStatus> InitializeAsync(
        bool isDebugMode, IConsentServiceInitializationInternetConnectionHandler internetConnectionHandler, CancellationToken cancellationToken)
    {
        var (end, pause) = (Clock.Real + Patience, 1.0);
        while (true)
        {
            var start = InitializeServiceAsync(isDebugMode, cancellationToken);
            if (await Frame.Within(start, end - Clock.Real, cancellationToken) && await start is { } status)
            {
                return status;
            }

            var network = internetConnectionHandler.CheckInternetConnectionAsync(cancellationToken);
            if (!network.IsCompletedSuccessfully)
            {
                await network;
                (end, pause) = (Clock.Real + Patience, 1);
            }
            else if (Clock.Real + pause >= end)
            {
                throw new TimeoutException("The consent platform doesn't start");
            }
            else
            {
                await Frame.Delay(pause, Time.Real, cancellationToken);
                pause = Math.Min(2 * pause, LongestPause);
            }
        }
    }

    private async Task<ConsentReadyStatus?> InitializeServiceAsync(bool isDebugMode, CancellationToken cancellationToken)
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

    private async Task ProcessConsentResponse(IReadOnlyList<ServiceConsent> consents, CancellationToken cancellationToken)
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
        if (!await Frame.Within(request, Patience, cancellationToken))
        {
            Log.Warning("[Usercentrics] No TCF data came, so nothing counts as allowed");
            return;
        }

        tcf = await request;
        Log.Info($"[Usercentrics] TCF data received. TCString: {(tcf.tcString.Length > 0 ? tcf.tcString : "No TCString available")}");
    }
}
