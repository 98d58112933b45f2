/*
 * Reads and changes the player's balance through platform requests and relays the platform's
 * update notifications. The three balance reads share Read and differ only in the platform method.
 * Both Track overloads end in one request, whose reply carries the resulting balance.
 * EconomyMapping and IapMapping convert the messages.
 */
using Skyloom.Joybay.IAP;
using Skyloom.Protocol.Functional.Economy.V1;
using ValueProposition = Skyloom.Joybay.IAP.ValueProposition;

namespace Skyloom.Joybay.Economy;

public sealed class EconomyApi : PlatformUnit, IEconomyApi
{
    /// <summary>
    /// Gives Track a distinguishable error for a version mismatch, in addition to the general
    /// ApiError.
    /// </summary>
    private static readonly ExecutionMap<EconomyReason, TrackExecution> TrackErrors = new()
    {
        { EconomyReason.SourceVersionMismatch, TrackExecution.SourceVersionMismatch },
    };

    /// <summary>
    /// The lambda reads Updated at each notification, so handlers added after construction are
    /// called too.
    /// </summary>
    public EconomyApi(PlatformObject economy)
        : base(economy) =>
        economy.CallByName("setEconomyUpdatedObserver", new EconomyUpdatedListener(() => Updated?.Invoke()));

    public event Action? Updated;

    public Task<Outcome<UserBalance, ApiError>> MyBalance() => Read(PlatformMethods.MyBalance);

    public Task<Outcome<UserBalance, ApiError>> MyMechanicsBalance() => Read(PlatformMethods.MyMechanicsBalance);

    public Task<Outcome<UserBalance, ApiError>> MyFullBalance() => Read(PlatformMethods.MyFullBalance);

    public Task<Outcome<UserBalance, ApiError<TrackExecution>>> Track(BalanceChange change) => Track([change]);

    /// <summary>
    /// A null list is sent as a request without operations, not rejected.
    /// </summary>
    public async Task<Outcome<UserBalance, ApiError<TrackExecution>>> Track(IReadOnlyList<BalanceChange>? changes) =>
        await Request(
            PlatformMethods.TrackBalance,
            [new UpdateUserBalanceRequest { Operations = { (changes ?? []).Select(EconomyMapping.ToProto) } }],
            reply => EconomyMapping.ToDomain(reply.Balance),
            TrackErrors.ToError
        );

    public async Task<IReadOnlyList<ValueProposition>> LoadValuePropositions(string? variation)
    {
        var request = new ListValuePropositionsRequest();
        // A blank variation leaves the field unset instead of sending blank text.
        if (!string.IsNullOrWhiteSpace(variation))
        {
            request.VariationName = variation;
        }

        var loaded = await Request(
            PlatformMethods.LoadValuePropositions,
            [request],
            reply => IapMapping.ToDomain(reply.ValuePropositions),
            ApiError.From
        );
        // Drops the error: callers can't tell a failed request from an empty offer list.
        return loaded.Value ?? [];
    }

    private Task<Outcome<UserBalance, ApiError>> Read(PlatformMethod<GetUserBalanceResponse> method) =>
        Request(method, [new GetUserBalanceRequest()], reply => EconomyMapping.ToDomain(reply.Balance), ApiError.From);

    private sealed class EconomyUpdatedListener : ClientProxy
    {
        public EconomyUpdatedListener(Action updated)
            : base(JniConstants.Proxy.EconomyUpdatedObserver) => On("economyUpdated", _ => updated());
    }
}
