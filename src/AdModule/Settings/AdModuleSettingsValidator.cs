/*
 * Walks the tree of settings and collects a message for every gap, instead of stopping at the
 * first one. Missing handles a section that may be null and runs the nested checks only if it is
 * present; Empty tests the strings and lists inside it. If Ids is null, for example, the only
 * message about it is "Ids is null", with nothing about its ad units. Optional values such as the
 * telemetry address are not checked.
 */
namespace EmberwickGames.Ads.Internal;

/// <summary>Checks that all required settings are present.</summary>
internal sealed class AdModuleSettingsValidator
{
    /// <returns>A message for each missing setting; empty if the settings are valid.</returns>
    public IReadOnlyList<string> Validate(AdModuleSettings settings) =>
        [
            .. Missing("Ids", settings.Ids, static ids =>
                [
                    .. Empty(
                        "IdsSettings",
                        ("BannerAdUnits", ids.BannerAdUnits),
                        ("InterstitialAdUnits", ids.InterstitialAdUnits),
                        ("RewardedAdUnits", ids.RewardedAdUnits)
                    ),
                    .. Missing("IdsSettings.Amazon", ids.Amazon, static amazon =>
                        Empty(
                            "AmazonSdkIds",
                            ("AppId", amazon.AppId),
                            ("BannerSlotId", amazon.BannerSlotId),
                            ("InterstitialSlotId", amazon.InterstitialSlotId),
                            ("RewardedSlotId", amazon.RewardedSlotId)
                        )
                    ),
                ]
            ),
            .. Missing("Ad", settings.Ad, static ad =>
                [
                    .. Missing("AdSettings.Interstitial", ad.Interstitial, static format =>
                        Check("Interstitial", format)
                    ),
                    .. Missing("AdSettings.Rewarded", ad.Rewarded, static format => Check("Rewarded", format)),
                ]
            ),
            .. Missing("Services", settings.Services, static services =>
                [
                    .. Missing("ExternalServices.SkyloomSdk", services.SkyloomSdk),
                    .. Missing("ExternalServices.ConsentProvider", services.ConsentProvider),
                ]
            ),
            .. Missing("Backend", settings.Backend, static backend =>
                Empty(
                    "BackendSettings",
                    ("ApiKey", backend.ApiKey),
                    ("CurrentSkyloomSession", backend.CurrentSkyloomSession?.AccessToken)
                )
            ),
        ];

    /// <summary>
    /// The retry timeouts only have to be non-null, so an empty dictionary passes, whereas the list
    /// of watched ads must also have an entry. Passing null to Empty is just a way to get the usual
    /// message, such as "FormatSettings(Rewarded).AdLoadingRetryTimeoutsInSec is null or empty".
    /// </summary>
    private static IEnumerable<string> Check(string name, AdSettings.FormatSettings format) =>
        [
            .. format.AdLoadingRetryTimeoutsInSec != null
                ? []
                : Empty($"FormatSettings({name})", ("AdLoadingRetryTimeoutsInSec", null)),
            .. Empty($"FormatSettings({name})", ("AdWatchedToSendAdEndedEvent", format.AdWatchedToSendAdEndedEvent)),
        ];

    /// <summary>
    /// The check runs only for a section that isn't null, so the lambdas can read its properties
    /// without testing it again. Without a check, being present is enough.
    /// </summary>
    private static IEnumerable<string> Missing<T>(string name, T? section, Func<T, IEnumerable<string>>? check = null)
        where T : class => section == null ? [$"{name} is null"] : check?.Invoke(section) ?? [];

    /// <summary>Returns a message for each string or list that is null or empty.</summary>
    private static IEnumerable<string> Empty(
        string section,
        params (string Name, System.Collections.IEnumerable? Value)[] fields
    ) =>
        from field in fields
        where field.Value?.Cast<object?>().Any() != true
        select $"{section}.{field.Name} is null or empty";
}
