using Skyloom.Joybay.Economy;
using Skyloom.Joybay.IAP;

namespace Skyloom.Joybay;

/// <summary>What the player owns by the platform's books.</summary>
public interface IEconomyApi
{
    /// <summary>Something changed there. Raised on the platform's thread.</summary>
    event Action? Updated;

    Task<Outcome<UserBalance, ApiError>> MyBalance();

    Task<Outcome<UserBalance, ApiError>> MyMechanicsBalance();

    Task<Outcome<UserBalance, ApiError>> MyFullBalance();

    Task<Outcome<UserBalance, ApiError<TrackExecution>>> Track(BalanceChange change);

    Task<Outcome<UserBalance, ApiError<TrackExecution>>> Track(IReadOnlyList<BalanceChange>? changes);

    /// <summary>What is on offer; nothing when it can't be learned.</summary>
    Task<IReadOnlyList<ValueProposition>> LoadValuePropositions(string? variation);
}
