using Skyloom.Joybay.Economy;
using Skyloom.Joybay.IAP;

namespace Skyloom.Joybay;

/// <summary>The player's items and balances, as stored by the platform.</summary>
public interface IEconomyApi
{
    /// <summary>Raised when the player's items or balances have changed. Called on the platform's thread.</summary>
    event Action? Updated;

    Task<Outcome<UserBalance, ApiError>> MyBalance();

    Task<Outcome<UserBalance, ApiError>> MyMechanicsBalance();

    Task<Outcome<UserBalance, ApiError>> MyFullBalance();

    Task<Outcome<UserBalance, ApiError<TrackExecution>>> Track(BalanceChange change);

    Task<Outcome<UserBalance, ApiError<TrackExecution>>> Track(IReadOnlyList<BalanceChange>? changes);

    /// <summary>Returns the current offers; an empty list if the request fails.</summary>
    Task<IReadOnlyList<ValueProposition>> LoadValuePropositions(string? variation);
}
