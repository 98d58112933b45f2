using System.Security.Cryptography;
using Google.Protobuf.WellKnownTypes;
using Skyloom.Protocol.Functional.Account.V1;
using Skyloom.Protocol.Functional.Auth.V1;

namespace Lexora.LocalBackend;

/// <summary>Identifies users by their installation, and renews the session while the game runs.</summary>
internal sealed class Auth : PlatformUnit
{
    private readonly Notifications notifications;
    private readonly Personalization personalization;
    private PlatformProxy? collapseObserver;
    private PlatformProxy? refreshObserver;
    private Session? session;

    public Auth(LocalPlatform platform, Notifications notifications, Personalization personalization)
        : base(platform, "joybay.Auth")
    {
        this.notifications = notifications;
        this.personalization = personalization;
        AddObserver("setCollapseObserver", Proxy.SessionCollapsedObserver, observer => collapseObserver = observer);
        AddObserver("setRefreshObserver", Proxy.SessionRefreshedObserver, observer => refreshObserver = observer);
        On<AuthenticateRequest>("authRawAsync", Authenticate);
        On<Session>("overrideSessionAsync", Override);
    }

    /// <summary>
    /// Returns the session if the access token belongs to it, otherwise null. Other local servers use this to check
    /// requests.
    /// </summary>
    public Session? Find(string? accessToken) =>
        session is { } current && current.AccessToken == accessToken ? current : null;

    public void Collapse()
    {
        session = null;
        collapseObserver?.Call("collapsed");
    }

    private AuthenticateResponse Authenticate(AuthenticateRequest request)
    {
        if (string.IsNullOrWhiteSpace(request.InstallationUid))
        {
            throw PlatformFailure.Execution(UnitScope.Auth, AuthErrorReason.ValidationError);
        }

        var user = FindUser(request.InstallationUid);
        SignIn(user);
        if (request.AttributionInfo is { } attribution)
        {
            Platform.Thread.Run(() => Account.SaveAttribution(Platform.Player, attribution));
        }

        Open(
            new()
            {
                SessionUid = Guid.NewGuid().ToString(),
                InstallationUid = request.InstallationUid,
                User = user,
            }
        );
        Platform.Thread.Run(notifications.Push);
        return new()
        {
            Session = session,
            LinkedProviders = { ReadOrNull(() => Account.LinksOf(Platform.Player)) ?? [] },
        };
    }

    /// <summary>
    /// Reads an account file, or returns null if that fails. Authentication must succeed even then, because the
    /// player's saves depend on it.
    /// </summary>
    private static T? ReadOrNull<T>(Func<T?> read)
        where T : class
    {
        try
        {
            return read();
        }
        catch (PlatformFailure)
        {
            return null;
        }
    }

    /// <summary>
    /// Returns the user of an installation, or creates one. If the disk can't be read or written, the user only exists
    /// for this session, so that the game can still start.
    /// </summary>
    private User FindUser(string installation)
    {
        User? user = null;
        try
        {
            var installations = Platform.Files.OpenFolder("installations");
            var file = Store.NameFor(installation);
            user = installations.Read<User>(file);
            if (user == null)
            {
                user = NewUser();

                // All of the player's data depends on this file. Write it twice, because the second write keeps the
                // first copy as a backup.
                installations.Write(file, user);
                installations.Write(file, user);
                user.IsNewlyCreated = true;
            }
        }
        catch (PlatformFailure failure)
        {
            Platform.LogError($"[authRawAsync] The player is a guest: {failure.Message}");
            user ??= NewUser();
        }

        user.IsDeveloper = Platform.Options.IsDeveloper;
        return user;
    }

    private User NewUser() =>
        new()
        {
            UserUid = Guid.NewGuid().ToString(),
            Seed = Random.Shared.Next(),
            CreatedAt = Platform.Now.ToTimestamp(),
        };

    private void SignIn(User user)
    {
        var files = Platform.Files.OpenFolder("users").OpenFolder(user.UserUid);
        Platform.Player = new(user, files, ReadOrNull(() => files.Read<Struct>(Personalization.Variations)) ?? new());
    }

    /// <summary>
    /// Replaces the session with one that the client provides, if that session belongs to the current user.
    /// </summary>
    private Session Override(Session other)
    {
        if (other.User?.UserUid != Platform.Player.User.UserUid)
        {
            throw PlatformFailure.Execution(UnitScope.Auth, AuthErrorReason.SessionNotFound);
        }

        session = other;
        ScheduleRenewal(other);
        return other;
    }

    private void Open(Session next)
    {
        next.AccessToken = Token();
        next.RefreshToken = Token();
        next.ExpiredAt = (Platform.Now + Platform.Options.SessionLength).ToTimestamp();
        session = next;
        refreshObserver?.Call("refreshed", null, next.ToByteArray());
        ScheduleRenewal(next);

        static string Token() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));
    }

    private void ScheduleRenewal(Session current) =>
        Platform.Thread.Run(
            () =>
            {
                if (session == current)
                {
                    var next = current.Clone();
                    next.User.IsNewlyCreated = false;
                    Open(next);
                    personalization.NotifyOfChanges();
                }
            },
            Platform.Options.SessionLength / 2
        );
}
