/*
 * Describes each asynchronous call to the platform as a constant: the field that holds the target
 * object, the name of the method, its JNI signature and, through the type argument, the message as
 * which the reply is parsed. Services such as IntegrationsApi and NotificationApi pass an entry to
 * Request or Send of PlatformUnit, which hand it to AwaitableAsync.ExecuteRaw together with the
 * arguments. Names and signatures are plain strings and the reply types are only declared here, so
 * the compiler can't notice an entry that disagrees with the library.
 */
using Google.Protobuf.WellKnownTypes;
using Skyloom.Protocol.Functional.Account.V1;
using Skyloom.Protocol.Functional.Auth.V1;
using Skyloom.Protocol.Functional.ConfigStorage.V1;
using Skyloom.Protocol.Functional.Economy.V1;
using Skyloom.Protocol.Functional.Integration.V1;
using Skyloom.Protocol.Functional.Notification.V1;
using Skyloom.Protocol.Functional.Personalization.V1;
using Skyloom.Protocol.Functional.StateStorage.V1;
using Skyloom.Protocol.Functional.Tournament.V1;
using static Skyloom.Execution.JniConstants;

namespace Skyloom.Execution;

/// <summary>All methods of the platform that the client uses and that respond with a message.</summary>
public static class PlatformMethods
{
    /// <summary>
    /// Without a third argument, an entry has the default signature: a request as bytes, then a
    /// callback that receives bytes. The method names have to match the library exactly and can't
    /// be derived from the field names, because some contain "Raw" and others don't.
    /// </summary>
    public static readonly PlatformMethod<AuthenticateResponse> Authenticate = new("auth", "authRawAsync");
    /// <summary>
    /// The reply is parsed as a Session itself, not as a response message that wraps one.
    /// </summary>
    public static readonly PlatformMethod<Session> OverrideSession = new("auth", "overrideSessionAsync");

    /// <summary>
    /// The signature has only the callback, so this call takes no request message. The reply is
    /// protobuf's own Timestamp, which counts seconds and nanoseconds from the Unix epoch in UTC.
    /// </summary>
    public static readonly PlatformMethod<Timestamp> RequestTime = new(
        "system",
        "requestTimeAsync",
        Sig.ByteArrayCallback
    );

    public static readonly PlatformMethod<GetMyStateResponse> GetMyState = new("stateStorage", "getMyStateRawAsync");
    public static readonly PlatformMethod<ListMyStatesResponse> ListMyStates = new(
        "stateStorage",
        "listMyStatesRawAsync"
    );
    /// <summary>
    /// Has its own reply type, although it resembles GetMyState. The two can't share code that
    /// depends on the concrete message.
    /// </summary>
    public static readonly PlatformMethod<GetUserStateResponse> GetUserState = new(
        "stateStorage",
        "getUserStateRawAsync"
    );
    public static readonly PlatformMethod<ListUserStatesResponse> ListUserStates = new(
        "stateStorage",
        "listUserStatesRawAsync"
    );

    // Both methods respond with the message type that is also used for save requests.
    public static readonly PlatformMethod<SaveMyStatesRequest> SaveMyState = new("stateStorage", "saveMyStateRawAsync");
    /// <summary>
    /// Takes a string where SaveMyState takes a request message, so the signature must be given.
    /// With the default one, the lookup would be for a method with other parameters.
    /// </summary>
    public static readonly PlatformMethod<SaveMyStatesRequest> RollbackMyState = new(
        "stateStorage",
        "rollbackMyStateRawAsync",
        Sig.StringAndByteArrayCallback
    );

    public static readonly PlatformMethod<GetMyPersonalizationResponse> GetMyPersonalization = new(
        "personalization",
        "getMyPersonalizationAsync"
    );
    /// <summary>
    /// Replies with the same message as GetMyPersonalization, so one mapping function can serve
    /// both. Its signature has a trigger before the request bytes, so the arguments differ and
    /// their order matters.
    /// </summary>
    public static readonly PlatformMethod<GetMyPersonalizationResponse> Reassign = new(
        "personalization",
        "reassignRawAsync",
        Sig.TriggerBytesAndByteArrayCallback
    );
    public static readonly PlatformMethod<ListFeatureFlagDefinitionsResponse> ListFeatureFlagDefinitions = new(
        "personalization",
        "listFeatureFlagDefinitionsAsync"
    );
    public static readonly PlatformMethod<SubmitMyPendingFeatureFlagVariationResponse> SubmitMyPendingFeatureFlagVariation =
        new("personalization", "submitMyPendingFeatureFlagVariationAsync");

    public static readonly PlatformMethod<LinkResponse> Link = new("account", "linkAsync");
    public static readonly PlatformMethod<UpdateInstallationAttributionResponse> UpdateInstallationAttribution = new(
        "account",
        "updateInstallationAttributionAsync"
    );
    public static readonly PlatformMethod<UpdateMyCustomUserPropertiesResponse> UpdateMyCustomUserProperties = new(
        "account",
        "updateMyCustomUserPropertiesAsync"
    );
    public static readonly PlatformMethod<ListMyUserPropertiesResponse> ListMyUserProperties = new(
        "account",
        "listMyUserPropertiesAsync"
    );
    public static readonly PlatformMethod<ListMyCustomUserPropertiesResponse> ListMyCustomUserProperties = new(
        "account",
        "listMyCustomUserPropertiesAsync"
    );
    public static readonly PlatformMethod<DeleteMyCustomUserPropertiesResponse> DeleteMyCustomUserProperties = new(
        "account",
        "deleteMyCustomUserPropertiesAsync"
    );
    public static readonly PlatformMethod<UpdateMyUserResponse> UpdateMyUser = new("account", "updateMyUserAsync");

    /// <summary>
    /// NotificationApi calls this with Request, because it needs the messages in the reply, and
    /// DeleteNotifications with Send, which keeps only success or error.
    /// </summary>
    public static readonly PlatformMethod<ListNotificationsResponse> ListNotifications = new(
        "notification",
        "listNotificationsAsync"
    );
    public static readonly PlatformMethod<DeleteNotificationsResponse> DeleteNotifications = new(
        "notification",
        "deleteNotificationsAsync"
    );

    public static readonly PlatformMethod<GetActiveConfigResponse> GetActiveConfig = new(
        "configStorage",
        "getActiveConfigAsync"
    );

    /// <summary>
    /// The three balance calls share a reply type and a signature and differ only in the method
    /// name. If two names were swapped, everything would still compile and parse, but callers would
    /// get the wrong balance.
    /// </summary>
    public static readonly PlatformMethod<GetUserBalanceResponse> MyBalance = new("economy", "myBalance");
    public static readonly PlatformMethod<GetUserBalanceResponse> MyMechanicsBalance = new(
        "economy",
        "myMechanicsBalance"
    );
    public static readonly PlatformMethod<GetUserBalanceResponse> MyFullBalance = new("economy", "myFullBalance");
    public static readonly PlatformMethod<UpdateUserBalanceResponse> TrackBalance = new("economy", "trackAsync");
    public static readonly PlatformMethod<ListValuePropositionsResponse> LoadValuePropositions = new(
        "economy",
        "loadValuePropositionsAsync"
    );

    public static readonly PlatformMethod<ListTournamentsResponse> ListTournaments = new(
        "tournament",
        "listTournamentsAsync"
    );
    public static readonly PlatformMethod<JoinTournamentResponse> JoinTournament = new(
        "tournament",
        "joinTournamentAsync"
    );
    public static readonly PlatformMethod<AddTournamentScoreResponse> AddTournamentScore = new(
        "tournament",
        "addTournamentScoreAsync"
    );
    public static readonly PlatformMethod<GetTournamentStateResponse> GetTournamentState = new(
        "tournament",
        "getTournamentStateAsync"
    );
    public static readonly PlatformMethod<ClaimTournamentRewardResponse> ClaimTournamentReward = new(
        "tournament",
        "claimTournamentRewardAsync"
    );

    public static readonly PlatformMethod<TrackEventResponse> AppsFlyerTrackEvent = new(
        "integrations",
        "appsFlyerTrackEventAsync"
    );

    /// <summary>
    /// Finds the entries by reflection, so a new field is included without being listed anywhere.
    /// Each public field of this class must therefore hold a PlatformMethod, or the cast throws
    /// during enumeration. This property isn't a field and doesn't find itself. Reflection
    /// guarantees no order, and each use repeats the lookup.
    /// </summary>
    public static IEnumerable<PlatformMethod> All =>
        typeof(PlatformMethods).GetFields().Select(method => (PlatformMethod)method.GetValue(null)!);
}
