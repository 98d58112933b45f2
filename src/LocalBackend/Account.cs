/*
 * Answers account requests from files that belong to the current player. The constructor registers
 * a handler for each request, and the handlers read a whole file, change its content and write it
 * back. Protocol messages double as the file format, and a missing file counts as empty. Auth also
 * uses LinksOf and SaveAttribution while a player signs in, which is why they are static and take
 * the player as a parameter. Invalid input goes through Check, which throws before anything is
 * written.
 */
using Skyloom.Protocol.Functional.Account.V1;
using Skyloom.Protocol.Functional.Auth.V1;

namespace Lexora.LocalBackend;

/// <summary>
/// Stores a player's properties, the source of the installation, and linked accounts at other services.
/// </summary>
internal sealed class Account : PlatformUnit
{
    /// <summary>
    /// These are names of files in the player's folder. After a renaming, data stored under the old
    /// name is no longer found.
    /// </summary>
    private const string Attribution = "attribution";
    private const string Properties = "properties";
    private const string Links = "links";
    private const string Immunity = "immunity";

    public Account(LocalPlatform platform)
        : base(platform, "joybay.Account")
    {
        On<LinkRequest>("linkAsync", Link);
        On<UpdateInstallationAttributionRequest>("updateInstallationAttributionAsync", request =>
        {
            SaveAttribution(platform.Player, request.AttributionInfo);
            return new UpdateInstallationAttributionResponse();
        });
        On<UpdateMyCustomUserPropertiesRequest>("updateMyCustomUserPropertiesAsync", request =>
        {
            // A single empty name rejects the whole request, so no part of it is stored.
            Check(request.Properties.All(property => property.Name.Length > 0));
            // Removing the same names first turns this into a replacement: with a=1 and b=2
            // stored, an update of a=3 leaves b=2 and a=3.
            Change(request.Properties.Select(property => property.Name), request.Properties);
            return new UpdateMyCustomUserPropertiesResponse();
        });
        On<DeleteMyCustomUserPropertiesRequest>("deleteMyCustomUserPropertiesAsync", request =>
        {
            // Names that aren't stored are ignored, so deleting twice does no harm.
            Change(request.Names, []);
            return new DeleteMyCustomUserPropertiesResponse();
        });
        On<ListMyCustomUserPropertiesRequest>("listMyCustomUserPropertiesAsync", _ => Custom);
        // An empty list of names asks for all properties. The creation time is added here and
        // isn't in the file.
        On<ListMyUserPropertiesRequest>("listMyUserPropertiesAsync", request => new ListMyUserPropertiesResponse
        {
            Properties =
            {
                Custom
                    .Properties.Append(CreatedAt)
                    .Where(property => request.Names.Count == 0 || request.Names.Contains(property.Name)),
            },
        });
        On<UpdateMyUserRequest>("updateMyUserAsync", request =>
        {
            // A request that leaves the field out only reads the stored setting, while an explicit
            // false is written like true.
            var user = platform.Player.Files.Read<UpdateMyUserResponse>(Immunity) ?? new();
            if (request.HasRestorationImmunityEnabled)
            {
                user.RestorationImmunityEnabled = request.RestorationImmunityEnabled;
                platform.Player.Files.Write(Immunity, user);
            }

            return user;
        });
    }

    /// <summary>
    /// Reads the file on each access, so handlers see the latest write.
    /// </summary>
    private ListMyCustomUserPropertiesResponse Custom =>
        Platform.Player.Files.Read<ListMyCustomUserPropertiesResponse>(Properties) ?? new();

    /// <summary>
    /// Derived from the user record, in the round-trip date format.
    /// </summary>
    private UserProperty CreatedAt =>
        new()
        {
            Name = "created_at",
            Type = UserPropertyType.System,
            StringValue = $"{Platform.Player.User.CreatedAt.ToDateTime():o}",
        };

    /// <summary>The player's linked accounts, as returned by authentication.</summary>
    public static IEnumerable<LinkedUserAuthenticationProvider> LinksOf(Player player) =>
        player.Files.Read<AuthenticateResponse>(Links)?.LinkedProviders ?? [];

    public static void SaveAttribution(Player player, AttributionInfo? attribution)
    {
        // Also guards the call from the update handler, where the message field can be missing.
        Check(attribution != null);
        player.Files.Write(Attribution, attribution!);
    }

    /// <summary>
    /// Keeps at most one link per provider. Linking a second account of the same provider replaces
    /// the first, and links to other providers stay.
    /// </summary>
    private LinkResponse Link(LinkRequest request)
    {
        var identity = request.UserAuthenticationProvider;
        // A missing identity fails here too, because the null-conditional access yields null. The
        // code below relies on that.
        Check(!string.IsNullOrWhiteSpace(identity?.AuthenticationUserUid));
        var link = new LinkedUserAuthenticationProvider
        {
            AuthenticationProvider = identity!.Provider,
            AuthenticationUserUid = identity.AuthenticationUserUid,
        };
        var others = LinksOf(Platform.Player)
            .Where(other => other.AuthenticationProvider != link.AuthenticationProvider);
        Platform.Player.Files.Write(Links, new AuthenticateResponse { LinkedProviders = { others.Append(link) } });
        return new();
    }

    /// <summary>
    /// Rewrites the property file without the removed names and with the added properties at the
    /// end. Updating and deleting both go through here.
    /// </summary>
    private void Change(IEnumerable<string> removed, IEnumerable<UserProperty> added)
    {
        var kept = Custom.Properties.ExceptBy(removed, property => property.Name);
        Platform.Player.Files.Write(
            Properties,
            new ListMyCustomUserPropertiesResponse { Properties = { kept.Concat(added) } }
        );
    }

    /// <summary>
    /// Turns a failed condition into the validation error of the account unit, which ends the
    /// request.
    /// </summary>
    private static void Check(bool isValid)
    {
        if (!isValid)
        {
            throw PlatformFailure.Execution(UnitScope.Account, AccountErrorReason.ValidationError);
        }
    }
}
