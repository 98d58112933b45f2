namespace Lexora.Consent;

/// <summary>
/// Takes the place of a consent platform on a desktop: it knows whose law holds, asks the player in the game's window where
/// that wants an answer, and keeps every answer. Measuring covers the analytics services, personal adverts all the others.
/// </summary>
public sealed class ConsentPlatform
{
    private const string DecisionsKey = "consent_decisions";

    private List<ConsentDecision>? decisions;
    private Task<ConsentResponse>? layer;
    private int starts;

    public bool IsInitialized { get; private set; }

    /// <summary>Whether adverts may follow the player by the device's advertising ID.</summary>
    public static bool IsAdTrackingLimited => Settings.isAdTrackingLimited;

    private static ConsentSettings Settings => ConfigController.Instance.GetConfig<ConsentSettings>();

    private static ServiceConfigs Services => ConfigController.Instance.GetConfig<ServiceConfigs>();

    /// <summary>Whether the player has ever decided.</summary>
    public bool IsAnswered => Decisions.Count > 0;

    /// <summary>Every answer of the player, the newest last.</summary>
    private List<ConsentDecision> Decisions => decisions ??= Read();

    /// <summary>Whether only a yes will do. Who has once been asked keeps the answer, and the way to change it, wherever the journey goes.</summary>
    private bool RequiresConsent => Settings.IsInEu || IsAnswered;

    /// <summary>Whether an analytics service may learn anything. Where the law wants a yes, nothing else will do.</summary>
    public bool IsAllowed(AnalyticsService service) =>
        !RequiresConsent || GetConsents().Any(consent => consent.status && consent.dataProcessor == $"{service}");

    /// <exception cref="InvalidOperationException">It can't start.</exception>
    public async Task<ConsentReadyStatus> Initialize(bool isDebugMode, CancellationToken token)
    {
        await Frame.Next(token);
        var isFaulty = starts++ < Settings.faultyStarts;
        if (isFaulty && Settings.fault == ConsentFault.FailsToStart)
        {
            throw new InvalidOperationException("The settings want it to fail");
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

    /// <summary>Asks the player. Whoever asks while the question is open gets the same answer.</summary>
    public Task<ConsentResponse> ShowFirstLayer() => layer is { IsCompleted: false } ? layer : layer = RequestConsent();

    /// <summary>What holds for each of the services at present.</summary>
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

    /// <summary>What the advertising vendors may do.</summary>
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

    /// <summary>Those who advertise without being among the vendors.</summary>
    public IReadOnlyList<TcfItem> GetAdTechProviders() => Items(Settings.adTechProviders);

    /// <summary>One answer that can't be read spoils all: an older one might allow what the player has refused since.</summary>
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
                    decision is { IsValid: true } ? decision : throw new JsonException($"{decision} is no answer")
                ),
            ];
        }
        catch (JsonException exception)
        {
            Log.Error($"[Usercentrics] The decisions can't be read, so the player is asked again: {exception.Message}");
            return [];
        }
    }

    private static Task WaitForever(CancellationToken token) => Task.Delay(Timeout.Infinite, token);

    private async Task<ConsentResponse> RequestConsent()
    {
        var question = PopUpsManager.ShowPopUp<ConsentPopup>()
            ?? throw new InvalidOperationException("There is no place to ask the player");
        var before = Decisions.Count;
        question.Initialize(Decisions.LastOrDefault(), Decide);
        await question.Finished;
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
        KeyValueStore.Current.Flush();
    }

    private List<TcfItem> Items(List<ConsentSubject> subjects) =>
        [.. subjects.Select(subject => new TcfItem(subject.id, subject.name, Decisions.LastOrDefault()?.PersonalAds))];

    private HashSet<int> Allowed(List<ConsentSubject> subjects) =>
        Decisions[^1].PersonalAds ? [.. subjects.Select(static subject => subject.id)] : [];
}
