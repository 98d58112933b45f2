/*
 * Decides by length, first character and reserved words whether a name may be sent, and puts
 * parameter keys through the same case-sensitive test.
 */
namespace EmberwickGames.Ads.Internal;

/// <summary>Checks names and values against the rules of Firebase.</summary>
internal sealed class FirebaseEventNameValidator
{
    private const int MaxNameLength = 40;
    private const int MaxValueLength = 100;

    private static readonly string[] ReservedPrefixes = ["firebase_", "google_", "ga_"];

    private static readonly HashSet<string> ReservedNames =
    [
        "ad_activeview",
        "ad_click",
        "ad_exposure",
        "ad_query",
        "ad_reward",
        "adunit_exposure",
        "app_clear_data",
        "app_exception",
        "app_remove",
        "app_store_refund",
        "app_store_subscription_cancel",
        "app_store_subscription_convert",
        "app_store_subscription_renew",
        "app_update",
        "app_upgrade",
        "dynamic_link_app_open",
        "dynamic_link_app_update",
        "dynamic_link_first_open",
        "error",
        "firebase_campaign",
        "first_open",
        "first_visit",
        "in_app_purchase",
        "notification_dismiss",
        "notification_foreground",
        "notification_open",
        "notification_receive",
        "os_update",
        "session_start",
        "session_start_with_rollout",
        "user_engagement",
    ];

    /// <summary>
    /// The length check comes first, so name[0] isn't reached for an empty name. Prefixes match the
    /// beginning, reserved names the whole text: "ga_start" and "error" fail, while "gallery" and
    /// "error_shown" pass.
    /// </summary>
    public bool IsValidEventName(string name) =>
        name.Length is > 0 and <= MaxNameLength
        && char.IsLetter(name[0])
        && !Array.Exists(ReservedPrefixes, beginning => name.StartsWith(beginning, StringComparison.Ordinal))
        && !ReservedNames.Contains(name);

    /// <summary>
    /// The limit applies to the value's text form, so a number counts by its characters. A text of
    /// 100 characters passes; an empty one or one of 101 rejects the parameter.
    /// </summary>
    public bool IsValidParameter(string key, object value) =>
        IsValidEventName(key) && EventParameters.ToInvariantString(value).Length is > 0 and <= MaxValueLength;
}
