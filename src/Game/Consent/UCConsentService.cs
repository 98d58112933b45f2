namespace Lexora.Services.Consent;

/// <summary>
/// Manages the player's consent to data use, in two startup phases. Phase 1 determines the consent and waits for the
/// player's answer where the law requires one. Phase 2 runs once analytics is ready and determines whether data may be
/// sold.
/// </summary>
public sealed partial class UCConsentService : SceneSingleton<UCConsentService>, IService
{
    internal const string CONSENT_LOG_TAG = "[ConsentService]";

    /// <summary>
    /// Tolerance in milliseconds for clock changes when checking whether an answer was given in this session.
    /// </summary>
    private const long CONSENT_STAMP_TOLERANCE_MS = 60_000;

    private long consentSessionStartUnixMs;
    private double consentSessionStartRealtime;
    private bool isRunning;
    private bool hasSucceeded;

    /// <summary>Raised when the player's consent is known.</summary>
    public event Action? OnInitialized;

    /// <summary>Raised when the consent couldn't be determined. The game continues without waiting for it.</summary>
    public event Action? OnFailedToInitialize;

    public ConsentPlatform Platform { get; init; } = new();

    /// <summary>The consent module; null until startup phase 1 starts.</summary>
    public ConsentModuleEntryPoint? ConsentServices { get; private set; }

    public IDoNotSellFlagProvider? DnsProvider => ConsentServices?.DoNotSellFlagProvider;

    public IDoNotSellFlagModifier? DnsModifier => ConsentServices?.DoNotSellFlagModifier;

    public DoNotSellAnalytics? DnsAnalytics => ConsentServices?.DoNotSellAnalytics;

    /// <summary>Whether the player is in a region that requires consent.</summary>
    public bool IsTcf => Consent?.IsUserHasTcf == true;

    /// <summary>Whether the player is in a region where the sale of data can be refused.</summary>
    public bool IsUsa => Consent?.IsUsaRegion == true;

    public bool DoNotSell => DoNotSellRaw == true;

    public bool? HasUserConsentRaw => Consent?.HasUserConsent;

    public bool? DoNotSellRaw => DnsProvider?.DoNotSell;

    /// <summary>Seconds since the game started to determine the player's consent (phase 1).</summary>
    public double ConsentPhaseSeconds => Clock.Real - consentSessionStartRealtime;

    /// <summary>Canceled when the game closes.</summary>
    public CancellationToken Token => Destruction;

    private ConsentService? Consent => ConsentServices?.ConsentService;

    private static long Now => new DateTimeOffset(Clock.UtcNow).ToUnixTimeMilliseconds();

    /// <summary>Formats a flag for log messages.</summary>
    public static string FormatFlag(bool? value) => value?.ToString() ?? "null";

    public void Initialize() => InitializeConsent();

    /// <summary>
    /// Determines the player's consent (phase 1). If this has already succeeded, only raises
    /// <see cref="OnInitialized"/> again.
    /// </summary>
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

    /// <summary>Whether the player has answered the consent question in this session.</summary>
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

        // An answer that lies in the future was given in an earlier session, before the clock was set back.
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
        consentSessionStartUnixMs = Now;
        consentSessionStartRealtime = Clock.Real;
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
