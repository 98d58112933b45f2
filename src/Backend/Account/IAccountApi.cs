using Skyloom.Joybay.Account;
using Skyloom.Joybay.Aliases;

namespace Skyloom.Joybay;

/// <summary>
/// The player's account: linked accounts at other services, the source of the installation, and properties.
/// </summary>
public interface IAccountApi
{
    Task<Outcome<ApiError>> Link(AccountAuthProvider provider);

    Task<Outcome<ApiError>> UpdateInstallationAttribution(InstallationAttribution attribution);

    Task<Outcome<ApiError>> UpdateMyCustomUserProperties(IReadOnlyList<AccountUserProperty> properties);

    Task<Outcome<IReadOnlyList<AccountUserProperty>, ApiError>> ListMyUserProperties();

    Task<Outcome<IReadOnlyList<AccountUserProperty>, ApiError>> ListMyCustomUserProperties();

    Task<Outcome<ApiError>> DeleteMyCustomUserProperties(IReadOnlyList<string> names);
}

/// <summary>Account settings for developers.</summary>
public interface IAccountApiDevTools
{
    Task<Outcome<UpdatedUser, ApiError>> UpdateMyUser(bool restorationImmunityEnabled);
}
