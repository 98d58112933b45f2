/*
 * Gathers the game services behind one object. On construction, JoybaySdk reads one field of the
 * platform object per service and wraps it in the matching client class, so later property reads
 * return the same instances. It also serves as the developer tools: account and personalization
 * each have one instance that is exposed through two interfaces.
 */
using Skyloom.Joybay.Account;
using Skyloom.Joybay.Authentication;
using Skyloom.Joybay.ConfigStorage;
using Skyloom.Joybay.Economy;
using Skyloom.Joybay.IAP;
using Skyloom.Joybay.Integrations;
using Skyloom.Joybay.Notification;
using Skyloom.Joybay.Personalization;
using Skyloom.Joybay.StateStorage;
using Skyloom.Joybay.System;
using Skyloom.Joybay.Tournament;

namespace Skyloom.Joybay;

/// <summary>The platform's services for games.</summary>
public interface IJoybaySdk
{
    ISystemApi System { get; }

    IAuthApi Auth { get; }

    IStateStorageApi StateStorage { get; }

    IAccountApi Account { get; }

    IIapApi Iap { get; }

    IPersonalizationApi Personalization { get; }

    INotificationApi Notification { get; }

    IEconomyApi Economy { get; }

    ITournamentApi Tournament { get; }

    IIntegrationsApi Integrations { get; }

    IConfigStorageApi ConfigStorage { get; }
}

internal sealed class JoybaySdk(
    PlatformObject joybay,
    PlatformLibrary library,
    ISkyloomRuntime runtime,
    AuthRequestBuilder requests
) : IJoybaySdk, IInternalDevTools
{
    /// <summary>
    /// Held by its concrete type because the explicit properties below return it as two different
    /// interfaces.
    /// </summary>
    private readonly AccountApi account = new(joybay.Field("account"));
    private readonly PersonalizationApi personalization = new(joybay.Field("personalization"), library);

    /// <summary>
    /// Shares its request builder with SkyloomSdk, which uses the same one for the device metadata.
    /// </summary>
    public IAuthApi Auth { get; } = new AuthApi(joybay.Field("auth"), requests);

    public ISystemApi System { get; } = new SystemApi(joybay.Field("system"));

    public IStateStorageApi StateStorage { get; } = new StateStorageApi(joybay.Field("stateStorage"), runtime);

    public INotificationApi Notification { get; } = new NotificationApi(joybay.Field("notification"));

    /// <summary>
    /// Creating the unit already registers its purchase delegate with the platform, even if no one
    /// reads this property.
    /// </summary>
    public IIapApi Iap { get; } = new IapUnit(joybay.Field("iap"));

    public IEconomyApi Economy { get; } = new EconomyApi(joybay.Field("economy"));

    public ITournamentApi Tournament { get; } = new TournamentApi(joybay.Field("tournament"));

    public IIntegrationsApi Integrations { get; } = new IntegrationsApi(joybay.Field("integrations"));

    public IConfigStorageApi ConfigStorage { get; } = new ConfigStorageApi(joybay.Field("configStorage"));

    /// <summary>
    /// Both interfaces declare Account and Personalization with different types, so one public
    /// property can't satisfy both. The explicit versions are reachable only through the respective
    /// interface.
    /// </summary>
    IAccountApi IJoybaySdk.Account => account;

    IAccountApiDevTools IInternalDevTools.Account => account;

    IPersonalizationApi IJoybaySdk.Personalization => personalization;

    IPersonalizationDevTools IInternalDevTools.Personalization => personalization;
}
