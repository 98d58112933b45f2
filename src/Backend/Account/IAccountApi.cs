using Skyloom.Joybay.Account;
using Skyloom.Joybay.Aliases;

namespace Skyloom.Joybay;

/// <summary>The player's account: who the player is elsewhere, where the installation came from, and properties.</summary>
public interface IAccountApi
{
    Task<Outcome<ApiError>> Link(AccountAuthProvider provider);

    Task<Outcome<ApiError>> UpdateInstallationAttribution(InstallationAttribution attribution);

    Task<Outcome<ApiError>> UpdateMyCustomUserProperties(IReadOnlyList<AccountUserProperty> properties);

    Task<Outcome<IReadOnlyList<AccountUserProperty>, ApiError>> ListMyUserProperties();

    Task<Outcome<IReadOnlyList<AccountUserProperty>, ApiError>> ListMyCustomUserProperties();

    Task<Outcome<ApiError>> DeleteMyCustomUserProperties(IReadOnlyList<string> names);
}

/// <summary>What a developer can change.</summary>
public interface IAccountApiDevTools
{
    Task<Outcome<UpdatedUser, ApiError>> UpdateMyUser(bool restorationImmunityEnabled);
}
