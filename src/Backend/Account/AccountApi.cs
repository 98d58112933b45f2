/*
 * Sends account requests to the platform and reports errors as ApiError values. The methods wrap
 * their arguments in one protobuf request and pass it with a PlatformMethods entry to an inherited
 * helper: Send when success carries no data, Request when the reply is mapped to a result.
 * AccountMapping converts between the account records and the messages.
 */
using Skyloom.Joybay.Aliases;
using Skyloom.Proto;
using Skyloom.Protocol.Functional.Account.V1;

namespace Skyloom.Joybay.Account;

public sealed class AccountApi(PlatformObject account) : PlatformUnit(account), IAccountApi, IAccountApiDevTools
{
    public async Task<Outcome<ApiError>> Link(AccountAuthProvider provider) =>
        await Send(
            PlatformMethods.Link,
            [new LinkRequest { UserAuthenticationProvider = AccountMapping.ToProto(provider) }],
            ApiError.From
        );

    public async Task<Outcome<ApiError>> UpdateInstallationAttribution(InstallationAttribution attribution) =>
        await Send(
            PlatformMethods.UpdateInstallationAttribution,
            [
                new UpdateInstallationAttributionRequest
                {
                    // Unknown values are null in the attribution, and generated setters of plain
                    // string fields throw on null, so code that copies these fields must skip or
                    // replace nulls.
                    AttributionInfo = new AttributionInfo().SetFieldsFrom(attribution),
                },
            ],
            ApiError.From
        );

    /// <summary>
    /// The list is mapped while the request is built, so an exception from the mapping faults the
    /// returned task instead of becoming an ApiError.
    /// </summary>
    public async Task<Outcome<ApiError>> UpdateMyCustomUserProperties(IReadOnlyList<AccountUserProperty> properties) =>
        await Send(
            PlatformMethods.UpdateMyCustomUserProperties,
            [new UpdateMyCustomUserPropertiesRequest { Properties = { properties.Select(AccountMapping.ToProto) } }],
            ApiError.From
        );

    public async Task<Outcome<IReadOnlyList<AccountUserProperty>, ApiError>> ListMyUserProperties() =>
        await Request(
            PlatformMethods.ListMyUserProperties,
            [new ListMyUserPropertiesRequest()],
            reply => AccountMapping.ToProperties(reply.Properties),
            ApiError.From
        );

    public async Task<Outcome<IReadOnlyList<AccountUserProperty>, ApiError>> ListMyCustomUserProperties() =>
        await Request(
            PlatformMethods.ListMyCustomUserProperties,
            [new ListMyCustomUserPropertiesRequest()],
            reply => AccountMapping.ToProperties(reply.Properties),
            ApiError.From
        );

    /// <summary>
    /// An empty list still makes a request. A null name makes the protobuf list throw, which faults
    /// the returned task.
    /// </summary>
    public async Task<Outcome<ApiError>> DeleteMyCustomUserProperties(IReadOnlyList<string> names) =>
        await Send(
            PlatformMethods.DeleteMyCustomUserProperties,
            [new DeleteMyCustomUserPropertiesRequest { Names = { names } }],
            ApiError.From
        );

    /// <summary>
    /// The result holds the setting from the platform's reply, not the argument, so callers learn
    /// what the platform reports.
    /// </summary>
    public async Task<Outcome<UpdatedUser, ApiError>> UpdateMyUser(bool restorationImmunityEnabled) =>
        await Request(
            PlatformMethods.UpdateMyUser,
            [new UpdateMyUserRequest { RestorationImmunityEnabled = restorationImmunityEnabled }],
            reply => new UpdatedUser(reply.RestorationImmunityEnabled),
            ApiError.From
        );
}
