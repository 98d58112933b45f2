/*
 * Checks sign-in through the client: what the authentication request carries, how the reply
 * becomes a user, how the installation ID is kept, and how session events reach handlers. Each
 * test prepares the fake device or platform, calls Authenticate, and reads the recorded request
 * back with Platform.Sent. The installation ID lives in a file in DataFolder that is written by a
 * background save, so tests that look at the file or the log await Sdk.Requests.PendingSave first,
 * mostly through SentId.
 */
using Skyloom.Protocol.Functional.Account.V1;
using Skyloom.Protocol.Functional.Auth.V1;
using RestoreInquiry = Skyloom.Joybay.Auth.RestoreInquiry;
using SessionMessage = Skyloom.Protocol.Functional.Auth.V1.Session;

namespace Lexora.Backend.Tests;

public sealed class AuthTests : BackendTest
{
    /// <summary>
    /// Hides System.IO.File inside this class, which is why the file calls below are written with
    /// their full namespace.
    /// </summary>
    private const string File = "InstallID.bin";

    /// <summary>
    /// The 150 nanoseconds in CreatedAt are deliberately not a whole number of ticks: a tick is 100
    /// ns, so the converted time must be the Unix epoch plus 1 tick.
    /// </summary>
    private static readonly SessionMessage Session = new()
    {
        SessionUid = "session",
        AccessToken = "token",
        RefreshToken = "refresh",
        ExpiredAt = new() { Seconds = 3600 },
        InstallationUid = "installation",
        User = new()
        {
            UserUid = "user",
            IsNewlyCreated = true,
            CreatedAt = new() { Nanos = 150 },
        },
    };

    [Fact]
    public async Task Authentication_requests_the_given_fields_and_returns_the_signed_in_user()
    {
        Platform.SetResponse("authRawAsync", new AuthenticateResponse { Session = Session });

        var outcome = await Sdk.Joybay.Auth.Authenticate(isSandbox: true);
        var whole = await Sdk.Joybay.Auth.Authenticate(
            ["a", "b", "a"],
            isSandbox: false,
            new RestoreInquiry("old", "user")
        );

        Assert.Equal(new("installation", "user", false, true, DateTime.UnixEpoch.AddTicks(1)), outcome.Value);
        Assert.Equal("session", whole.Value!.Session.SessionUid);
        // The text of a successful outcome names only the message type, so the tokens of the
        // session do not appear in it.
        Assert.Equal("Success(skyloom.protocol.functional.auth.v1.AuthenticateResponse)", $"{whole}");
        // Sent reads the last recorded call, so this is the request of the second Authenticate.
        // The repeated "a" must survive, in the given order.
        var request = Platform.Sent<AuthenticateRequest>();
        Assert.Equal(["a", "b", "a"], request.IncludeFields.Select(field => field.FieldName));
        Assert.Equal(
            ("old", "user", false),
            (request.RestoreInquiry.InstallationUid, request.RestoreInquiry.UserUid, request.IsSandbox)
        );
    }

    [Fact]
    public async Task Authentication_request_describes_the_device_and_the_installed_app()
    {
        // These properties are set before the first use of Sdk, because that use creates the
        // client that reads them.
        LaunchUrl = "lexora://open";
        Installer = "com.android.vending";
        AdvertisingId = "secret-ad";
        await Sdk.Joybay.Auth.Authenticate([], isSandbox: true);
        // The save runs on a worker thread that also logs. Without this wait, Lines could still
        // grow while the check at the end enumerates it.
        await Sdk.Requests.PendingSave;

        var request = Platform.Sent<AuthenticateRequest>();

        Assert.Equal(("Desk", "Linux"), (request.DeviceInfo.DeviceModel, request.DeviceInfo.OperatingSystem));
        var mobile = request.DeviceInfo.Mobile;
        Assert.Equal(
            (1080, 1920, 4096, "Wi-Fi"),
            (mobile.ScreenWidth, mobile.ScreenHeight, mobile.RamSize, mobile.NetworkType)
        );
        // The field tracks presence, so the request must state explicitly that biometrics are
        // unsupported, not merely leave the value out.
        Assert.True(mobile.HasSupportsFaceIdOrBiometric && !mobile.SupportsFaceIdOrBiometric);
        var app = request.AppPlatformInfo;
        Assert.Equal(("1.2.3", "secret-ad", "device-4711"), (app.AppVersion, app.Android.Gaid, app.Android.AndroidId));
        Assert.Equal(
            (DistributionPlatform.GooglePlayStore, DistributionMethod.Store, AccessMode.Native),
            (request.DistributionPlatform, request.DistributionMethod, request.AccessMode)
        );
        Assert.Equal("lexora://open", request.AttributionInfo.ReferrerSource);
        Assert.DoesNotContain(Lines, line =>
            line.Contains("secret-ad") || line.Contains("device-4711") || line.Contains(request.InstallationUid)
        );
    }

    /// <summary>
    /// A valid legacy ID wins over the file and is sent in lower case; "no id" is not a GUID, so
    /// the file is used. Guid stores its first three groups in little-endian order, so the bytes
    /// 33221100 5544 7766 read as 00112233-4455-6677. The last row has 9 bytes instead of 16 and
    /// leads to a new ID.
    /// </summary>
    [Theory]
    [InlineData(null, null, null)]
    [InlineData(
        "AABBCCDD-0000-0000-0000-000000000001",
        "33221100554477668899AABBCCDDEEFF",
        "aabbccdd-0000-0000-0000-000000000001"
    )]
    [InlineData("no id", "33221100554477668899AABBCCDDEEFF", "00112233-4455-6677-8899-aabbccddeeff")]
    [InlineData(null, "00000000000000000000000000000000", "00000000-0000-0000-0000-000000000000")]
    [InlineData(null, "332211005544776688", null)]
    public async Task Saved_or_legacy_installation_ID_is_reused(string? legacy, string? saved, string? expected)
    {
        LegacyInstallationId = legacy;
        if (saved is not null)
        {
            System.IO.File.WriteAllBytes(Path.Combine(DataFolder, File), Convert.FromHexString(saved));
        }

        var id = await SentId();

        // A null expectation accepts whatever ID was generated; the checks below still require
        // that it parses, is saved and is sent again.
        Assert.Equal(expected ?? id, id);
        Assert.Equal(new Guid(id).ToByteArray(), System.IO.File.ReadAllBytes(Path.Combine(DataFolder, File)));
        Assert.Equal(id, await SentId());
        // A legacy value that does not parse is cleared, while a valid one stays as it was.
        Assert.Equal(legacy == "no id" ? null : legacy, LegacyInstallationId);
    }

    [Fact]
    public async Task Installation_ID_file_that_cannot_be_read_is_not_overwritten()
    {
        var saved = await SentId();
        string first,
            second;
        // FileShare.None makes the client's own attempt to open the file fail while this stream
        // exists.
        using (new FileStream(Path.Combine(DataFolder, File), FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            first = await SentId();
            second = await SentId();
        }

        Assert.NotEqual(saved, first);
        Assert.Equal(first, second);
        // The replacement ID stays in use after the file is readable again, and the file keeps the
        // earlier ID.
        Assert.Equal(first, await SentId());
        Assert.Equal(new Guid(saved).ToByteArray(), System.IO.File.ReadAllBytes(Path.Combine(DataFolder, File)));
    }

    [Fact]
    public void Exceptions_in_handlers_of_backend_session_events_are_only_logged()
    {
        var received = new List<string>();
        Sdk.Joybay.Auth.SessionUpdated += session => received.Add($"{session.AccessToken} {session}");
        Sdk.Joybay.Auth.SessionCollapsed += () => throw new InvalidOperationException("broken listener");

        // Observers has an entry only once the client has passed its observer to the library, so
        // Sdk must be used before these lookups.
        Platform.Observers["SessionRefreshedObserver"].Call("refreshed", null, Session.ToByteArray());
        // An empty session must not raise SessionUpdated, so received holds one entry although the
        // observer is called twice.
        Platform.Observers["SessionRefreshedObserver"].Call("refreshed", null, new SessionMessage().ToByteArray());
        Platform.Observers["SessionCollapsedObserver"].Call("collapsed");

        Assert.Equal(["token Skyloom.Joybay.Auth.Session"], received);
        Assert.StartsWith("Error [collapsed] broken listener\n", Lines[^1]);
    }

    /// <summary>
    /// Signs in and returns the installation ID from that request. It waits for the pending save,
    /// so callers can read or lock the file straight away.
    /// </summary>
    private async Task<string> SentId()
    {
        await Sdk.Joybay.Auth.Authenticate([], isSandbox: false);
        await Sdk.Requests.PendingSave;
        return Platform.Sent<AuthenticateRequest>().InstallationUid;
    }
}
