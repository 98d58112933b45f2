namespace Lexora.Consent;

/// <summary>
/// Local stand-in for a consent platform. Determines which law applies, asks the player in a popup where consent is
/// required, and stores every answer. Players can allow measuring, which covers the analytics services, and personal
/// ads, which cover all other vendors.
/// </summary>
public sealed class ConsentPlatform
{
    private const string DecisionsKey = "consent_decisions";

    private List<ConsentDecision>? decisions;
    private Task<ConsentResponse>? layer;
    private int starts;

    public bool IsInitialized { get; private set; }

    /// <summary>Whether the device limits ad tracking by advertising ID.</summary>
    public static bool IsAdTrackingLimited => Settings.isAdTrackingLimited;

    private static ConsentSettings Settings => ConfigController.Instance.GetConfig<ConsentSettings>();

    private static ServiceConfigs Services => ConfigController.Instance.GetConfig<ServiceConfigs>();

    /// <summary>Whether the player has ever answered the consent question.</summary>
    public bool IsAnswered => Decisions.Count > 0;

    /// <summary>All of the player's answers to the consent question, newest last.</summary>
    private List<ConsentDecision> Decisions => decisions ??= Read();

    /// <summary>
    /// Whether explicit consent is required. Players who have answered once keep their answer, and the option to change
    /// it, even after moving to a region that doesn't require it.
    /// </summary>
    private bool RequiresConsent => Settings.IsInEu || IsAnswered;

    /// <summary>Whether an analytics service may receive data.</summary>
    public bool IsAllowed(AnalyticsService service) =>
        !RequiresConsent || GetConsents().Any(consent => consent.status && consent.dataProcessor == $"{service}");

    /// <summary>Starts the platform and returns the current consents.</summary>
    /// <exception cref="InvalidOperationException">The platform failed to start.</exception>
    public async Task<ConsentReadyStatus> Initialize(bool isDebugMode, CancellationToken token)
    {
        await Frame.Next(token);
        if (Decisions is [.., { Measuring: false }])
        {
            // Earlier versions of the game kept the data when the player refused measuring.
            AnalyticsController.Instance.DeleteData();
        }

        var isFaulty = starts++ < Settings.faultyStarts;
        if (isFaulty && Settings.fault == ConsentFault.FailsToStart)
        {
            throw new InvalidOperationException("Simulated failure, see ConsentSettings");
        }

        if (isFaulty && Settings.fault == ConsentFault.NeverStarts)
        {
            await WaitForever(token);
        }

        IsInitialized = true;
        if (isDebugMode)
        {
            Log.Info($"[Usercentrics] {Decisions.Count} decisions, the last: {Decisions.LastOrDefault()}");
        }

        return new(
            RequiresConsent && !IsAnswered,
            GetConsents(),
            new(RequiresConsent && !Settings.IsInEu ? "" : Settings.Country, RequiresConsent)
        );
    }

    /// <summary>Asks the player for consent. Concurrent calls share one popup and its result.</summary>
    public Task<ConsentResponse> ShowFirstLayer() => layer is { IsCompleted: false } ? layer : layer = RequestConsent();

    /// <summary>Returns the current consent for each analytics service.</summary>
    public IReadOnlyList<ServiceConsent> GetConsents()
    {
        var (isAllowed, type) =
            !RequiresConsent ? (true, ConsentType.Implicit)
            : Decisions is [.., var last] ? (last.Measuring, last.Type)
            : (false, ConsentType.Implicit);
        List<ConsentHistoryEntry> history =
        [
            .. Decisions.Select(static decision => new ConsentHistoryEntry(
                decision.Measuring,
                decision.Type,
                decision.Time
            )),
        ];
        return
        [
            .. from service in Services.userCentricsServiceConsents
            select new ServiceConsent(
                service.templateId,
                service.serviceName,
                isAllowed,
                type,
                isEssential: false,
                history
            ),
        ];
    }

    /// <summary>Returns the current consent for ad vendors, including the consent string.</summary>
    public async Task<TcfData> GetTcfData(CancellationToken token)
    {
        await Frame.Next(token);
        if (Settings.fault == ConsentFault.KeepsString)
        {
            await WaitForever(token);
        }

        if (!IsAnswered)
        {
            return new([], [], [], "");
        }

        var settings = Settings;
        var tcString = TcString.Write(
            DateTimeOffset.FromUnixTimeMilliseconds(Decisions[0].Time),
            DateTimeOffset.FromUnixTimeMilliseconds(Decisions[^1].Time),
            Locally.SelectedLanguage,
            settings.Country,
            Allowed(settings.specialFeatures),
            Allowed(settings.purposes),
            Allowed(settings.vendors)
        );
        return new(Items(settings.purposes), Items(settings.specialFeatures), Items(settings.vendors), tcString);
    }

    /// <summary>Returns the consent for ad tech providers that aren't part of the vendor list.</summary>
    public IReadOnlyList<TcfItem> GetAdTechProviders() => Items(Settings.adTechProviders);

    /// <summary>
    /// Loads the stored answers. If one of them is invalid, discards all, because an older answer might allow something
    /// that the player has refused since.
    /// </summary>
    private static List<ConsentDecision> Read()
    {
        try
        {
            var kept = JsonSerializer.Deserialize(
                KeyValueStore.Current.GetText(DecisionsKey, "[]"),
                ConsentRecords.Default.ListConsentDecision
            ) ?? [];
            return
            [
                .. kept.Select(static decision =>
                    decision is { IsValid: true } ? decision : throw new JsonException($"Invalid decision: {decision}")
                ),
            ];
        }
        catch (JsonException exception)
        {
            Log.Error($"[Usercentrics] Stored decisions are invalid; asking the player again: {exception.Message}");
            return [];
        }
    }

    private static Task WaitForever(CancellationToken token) => Task.Delay(Timeout.Infinite, token);

    private async Task<ConsentResponse> RequestConsent()
    {
        var popUp = PopUpsManager.ShowPopUp<ConsentPopup>()
            ?? throw new InvalidOperationException("The consent popup can't be shown");
        var before = Decisions.Count;
        popUp.Initialize(Decisions.LastOrDefault(), Decide);
        await popUp.Finished;
        return new(Decisions.Count > before ? Decisions[^1].Interaction : UserInteraction.NoInteraction, GetConsents());
    }

    private void Decide(bool measuring, bool personalAds)
    {
        Decisions.Add(
            new(measuring, personalAds, ConsentType.Explicit, new DateTimeOffset(Clock.UtcNow).ToUnixTimeMilliseconds())
        );
        KeyValueStore.Current.Set(
            DecisionsKey,
            JsonSerializer.Serialize(Decisions, ConsentRecords.Default.ListConsentDecision)
        );
        if (!measuring)
        {
            AnalyticsController.Instance.DeleteData();
        }

        KeyValueStore.Current.Flush();
    }

    private List<TcfItem> Items(List<ConsentSubject> subjects) =>
        [.. subjects.Select(subject => new TcfItem(subject.id, subject.name, Decisions.LastOrDefault()?.PersonalAds))];

    private HashSet<int> Allowed(List<ConsentSubject> subjects) =>
        Decisions[^1].PersonalAds ? [.. subjects.Select(static subject => subject.id)] : [];
}
