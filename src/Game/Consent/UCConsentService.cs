namespace Lexora.Services.Consent;

/// <summary>
/// What the player allows to be done with data. The first phase of the start finds it out, and waits for the player's answer
/// where the law wants one; the second one, when analytics can hear of it, looks after the sale of data.
/// </summary>
public sealed partial class UCConsentService : SceneSingleton<UCConsentService>, IService
{
    internal const string CONSENT_LOG_TAG = "[ConsentService]";

    /// <summary>An answer counts as given in this run even if the clock was set back a little since.</summary>
    private const long CONSENT_STAMP_TOLERANCE_MS = 60_000;

    private long consentSessionStartUnixMs;
    private double consentSessionStartRealtime;
    private bool isRunning;
    private bool hasSucceeded;

    /// <summary>It is known what the player allows.</summary>
    public event Action? OnInitialized;

    /// <summary>It can't be found out what the player allows, and the game goes on as if nothing were.</summary>
    public event Action? OnFailedToInitialize;

    public ConsentPlatform Platform { get; init; } = new();

    /// <summary>What knows the details. Nothing does before the first phase.</summary>
    public ConsentModuleEntryPoint? ConsentServices { get; private set; }

    public IDoNotSellFlagProvider? DnsProvider => ConsentServices?.DoNotSellFlagProvider;

    public IDoNotSellFlagModifier? DnsModifier => ConsentServices?.DoNotSellFlagModifier;

    public DoNotSellAnalytics? DnsAnalytics => ConsentServices?.DoNotSellAnalytics;

    /// <summary>Whether the player lives where consent has to be asked for.</summary>
    public bool IsTcf => Consent?.IsUserHasTcf == true;

    /// <summary>Whether the player lives where the sale of data can be refused.</summary>
    public bool IsUsa => Consent?.IsUsaRegion == true;

    public bool DoNotSell => DoNotSellRaw == true;

    public bool? HasUserConsentRaw => Consent?.HasUserConsent;

    public bool? DoNotSellRaw => DnsProvider?.DoNotSell;

    /// <summary>Seconds since the player may have begun to think about the answer.</summary>
    public double ConsentPhaseSeconds => Clock.Real - consentSessionStartRealtime;

    /// <summary>Ends with the game, and with it every wait for an answer.</summary>
    public CancellationToken Token => Destruction;

    private ConsentService? Consent => ConsentServices?.ConsentService;

    private static long Now => new DateTimeOffset(Clock.UtcNow).ToUnixTimeMilliseconds();

    /// <summary>A flag as the log has it.</summary>
    public static string FormatFlag(bool? value) => value?.ToString() ?? "null";

    public void Initialize() => InitializeConsent();

    /// <summary>The first phase. It runs once at a time, and once it has succeeded it only says so again.</summary>
    public void InitializeConsent()
    {
        if (hasSucceeded)
        {
            OnInitialized?.Invoke();
        }
        else if (!isRunning)
        {
            InitializeConsentAsync().Forget();
        }
    }

    /// <summary>Whether the player has answered since the game was started.</summary>
    public bool WasConsentBannerShownThisLaunch()
    {
        if (!Platform.IsInitialized)
        {
            Log.Info($"{CONSENT_LOG_TAG} Consent decision unresolved - Usercentrics not initialized");
            return false;
        }

        IReadOnlyList<ServiceConsent> consents;
        try
        {
            consents = Platform.GetConsents();
        }
        catch (Exception exception)
        {
            Log.Error(
                $"{CONSENT_LOG_TAG} Consent decision unresolved - GetConsents() threw: {exception.WithStackTrace()}"
            );
            return false;
        }

        var newest = consents
            .SelectMany(static consent => consent.history)
            .Where(static entry => entry.type == ConsentType.Explicit)
            .Select(static entry => entry.timestampInMillis)
            .DefaultIfEmpty()
            .Max();
        Log.Info(
            $"{CONSENT_LOG_TAG} Newest explicit decision: {newest} vs session stamp {consentSessionStartUnixMs} ({consents.Count} consents)"
        );

        // A clock that was set back since makes an old answer one of the future.
        return newest >= consentSessionStartUnixMs - CONSENT_STAMP_TOLERANCE_MS
            && newest <= Now + CONSENT_STAMP_TOLERANCE_MS;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ListenToChanges(false);
        ConsentServices?.Dispose();
    }

    private async Task InitializeConsentAsync()
    {
        Log.Info($"{CONSENT_LOG_TAG} ---- PHASE 1 START ---- InitializeConsent()");
        isRunning = true;
        (consentSessionStartUnixMs, consentSessionStartRealtime) = (Now, Clock.Real);
        try
        {
            var isDebugMode = DeepLinkController.GetDebugPanel();
            ConsentServices ??= new(Platform, AnalyticsController.Instance.Platforms.Amplitude);
            Log.Info(
                $"{CONSENT_LOG_TAG} Module resolved - usercentrics sdk: {Consent!.Version}, isDebugMode: {isDebugMode}"
            );
            Log.Info(
                $"{CONSENT_LOG_TAG} Session stamp: {consentSessionStartUnixMs}, "
                    + $"rulesetId: {ConfigController.Instance.GetCredentialsConfig<CredentialsConfigs>()?.UserCentric.RulesetId}"
            );
            Log.Info($"{CONSENT_LOG_TAG} Awaiting module.Initialize() - blocks here while the banner is up");
            await ConsentServices.Initialize(new(isDebugMode, new ConsentInternetHandler()), Token);
            Log.Info(
                string.Create(
                    CultureInfo.InvariantCulture,
                    $"{CONSENT_LOG_TAG} module.Initialize() returned after {ConsentPhaseSeconds:F2}s"
                )
            );
            hasSucceeded = true;
        }
        catch (OperationCanceledException)
        {
            Log.Info($"{CONSENT_LOG_TAG} PHASE 1 cancelled (app shutting down) - boot chain stops here");
            return;
        }
        catch (Exception exception)
        {
            Log.Error($"{CONSENT_LOG_TAG} PHASE 1 FAILED - booting without consent: {exception.WithStackTrace()}");
        }
        finally
        {
            isRunning = false;
        }

        Log.Info($"{CONSENT_LOG_TAG} ---- PHASE 1 DONE ---- succeeded: {hasSucceeded}");
        Log.Info(
            $"{CONSENT_LOG_TAG}   IsTcf: {IsTcf} | IsUsa: {IsUsa} | IsEu: {FormatFlag(Consent?.IsEuRegion)} | HasUserConsent: {FormatFlag(HasUserConsentRaw)}"
        );
        (hasSucceeded ? OnInitialized : OnFailedToInitialize)?.Invoke();
    }
}
