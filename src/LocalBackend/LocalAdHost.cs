using System.Globalization;
using System.Net;
using System.Security.Cryptography;
using System.Text;
using EmberwickGames.Protocol.AdService;
using Google.Protobuf.WellKnownTypes;
using Skyloom.Protocol.Functional.Auth.V1;

namespace Lexora.LocalBackend;

/// <summary>
/// The local ad backend. Identifies the player by the session with the platform, decrypts the reports of the ad module,
/// and decides how ads are loaded and which one is shown first.
/// </summary>
/// <param name="contentFile">File with an <see cref="AdContent"/>.</param>
/// <param name="salt">Secret shared with the ad module, from which both derive the encryption key.</param>
public sealed class LocalAdHost(LocalPlatform platform, string contentFile, string salt) : LocalHost
{
    private const int TagLength = 16;

    /// <summary>
    /// Time from which the next interstitial is allowed. The key is an ID that the ad module creates at each start.
    /// </summary>
    private readonly Dictionary<string, DateTime> nextInterstitials = [];

    private int responseCount;

    /// <summary>The simulated fault, which can start after a number of normal responses.</summary>
    public AdHostFault? Fault
    {
        get;
        set
        {
            field = value;
            ApplyFaultDelay();
        }
    }

    /// <summary>IDs of the purchased products that the ad module has reported.</summary>
    public List<string> Purchases { get; } = [];

    /// <summary>Called for invalid values in the content file, on any thread.</summary>
    public Action<string> ReportError { get; init; } = static _ => { };

    private AdContent Content => field ??= AdContent.Read(contentFile, ReportError);

    private bool IsFailing =>
        Fault is { } failure
        && responseCount >= failure.After
        && (failure.ResponseCount == 0 || responseCount < failure.After + failure.ResponseCount);

    protected override async Task<Response> Respond(HttpRequestMessage request)
    {
        var body = await request.Content!.ReadAsByteArrayAsync();
        if (platform.FindSession(request.Headers.Authorization?.Parameter) is not { } session)
        {
            return new(HttpStatusCode.Unauthorized, []);
        }

        lock (nextInterstitials)
        {
            var failure = IsFailing ? Fault : null;
            if (failure?.Status is { } status)
            {
                responseCount++;
                ApplyFaultDelay();
                return new(status, [], failure.RetryAfter);
            }

            try
            {
                var response = CreateResponse(A.Parser.ParseFrom(body), session, failure).ToByteArray();
                responseCount++;
                ApplyFaultDelay();
                if (failure is { CorruptsResponses: true })
                {
                    response[responseCount * 31 % response.Length] ^= 1;
                }

                return new(HttpStatusCode.OK, response);
            }
            catch (Exception exception) when (exception is InvalidProtocolBufferException or CryptographicException)
            {
                return new(HttpStatusCode.BadRequest, []);
            }
        }
    }

    /// <summary>
    /// Sets the delay of the response. While a failure is simulated, the response is late, or never arrives if the
    /// delay is infinite.
    /// </summary>
    private void ApplyFaultDelay() => Delay = IsFailing ? Fault!.Delay : TimeSpan.Zero;

    private B CreateResponse(A request, Session session, AdHostFault? failure)
    {
        using var cipher = new AesGcm(KeyOf(session), TagLength);
        var encrypted = request.Ac.Span[..^TagLength];
        var report = new byte[encrypted.Length];
        cipher.Decrypt(
            request.Ad.Span,
            encrypted,
            request.Ac.Span[^TagLength..],
            report,
            GetAssociatedData(request.Aa)
        );

        var settings = Decide(D.Parser.ParseFrom(report), request.Ab.Paths.Contains("ib"), request.Aa.Cb.ToDateTime());
        if (failure is { SendsInvalidNumbers: true })
        {
            CorruptNumbers(settings);
        }

        foreach (var format in settings.Ia.Ja)
        {
            format.Md = failure?.RecacheAfter ?? format.Md;
        }

        foreach (var unit in settings.Ia.Ja.SelectMany(static format => format.Mg))
        {
            if (failure is { RequestsOtherAdUnits: true })
            {
                unit.Oa = $"other_{unit.Oa}";
            }

            if (failure?.Floor is { } floor)
            {
                unit.Ob.Clear();
                unit.Ob.Add(floor.ToString(CultureInfo.InvariantCulture));
            }
        }

        var plain = settings.ToByteArray();
        var header = new C { Ca = request.Aa.Ca, Cb = Calendar().ToTimestamp() };
        var encryptedSettings = new byte[plain.Length + TagLength];
        var nonce = RandomNumberGenerator.GetBytes(12);
        cipher.Encrypt(
            nonce,
            plain,
            encryptedSettings.AsSpan(0, plain.Length),
            encryptedSettings.AsSpan(plain.Length),
            GetAssociatedData(header)
        );
        return new()
        {
            Ba = header,
            Bb = ByteString.CopyFrom(encryptedSettings),
            Bc = ByteString.CopyFrom(nonce),
        };
    }

    private byte[] KeyOf(Session session) =>
        Rfc2898DeriveBytes.Pbkdf2(
            $"{session.User.UserUid}:{session.InstallationUid}",
            Encoding.ASCII.GetBytes(salt),
            iterations: 10_000,
            HashAlgorithmName.SHA256,
            outputLength: 32
        );

    private static byte[] GetAssociatedData(C header) =>
        Encoding.UTF8.GetBytes(header.Ca + header.Cb.Seconds.ToString(CultureInfo.InvariantCulture));

    /// <param name="now">
    /// The current time of the ad module's clock. The module compares the times in the response with this clock.
    /// </param>
    private I Decide(D report, bool withAdUnits, DateTime now)
    {
        Purchases.AddRange(report.Dd.Select(static purchase => purchase.Vb));
        var ready = report.Dc.SelectMany(static format => format.Gb.Select(ad => (Format: format.Ga, Ad: ad))).ToList();
        return new()
        {
            Ia = new()
            {
                Ja = { Loading(N._1, Content.Interstitials), Loading(N._2, Content.RewardedAds) },

                // Allow interstitials in place of rewarded ads, but not vice versa.
                Jb = { Showing(N._1, N._1), Showing(N._2, N._1, N._2) },
            },
            Ib = !withAdUnits
                ? null
                : new()
                {
                    Ka = new() { La = { Content.Banners.Select(static id => new R { Ra = id }) } },
                    Kb = new() { Sa = { Session(N._1, Content.Interstitials), Session(N._2, Content.RewardedAds) } },
                },
            Ic = new() { Wa = NextInterstitial(report, now).ToTimestamp(), Wb = now.ToTimestamp() },
        };

        P Showing(N request, params N[] kinds) =>
            new()
            {
                Pa = request,
                Pb =
                {
                    from entry in ready
                    where kinds.Contains(entry.Format)
                    orderby double.Parse(entry.Ad.He, CultureInfo.InvariantCulture) descending, entry.Format
                        == request descending
                    select new Q { Qa = entry.Ad.Ha, Qb = entry.Format },
                },
            };
    }

    private M Loading(N type, AdContent.Format format) =>
        new()
        {
            Ma = type,
            Mb = type == N._2,
            Mc = format.LoadsAtOnce,
            Md = format.RecacheAfter,
            Mf = Content.RequestBudget,
            Mg =
            {
                format.Units.Select(static unit => new O
                {
                    Oa = unit.Key,
                    Ob = { unit.Value.Floors.Select(static floor => floor.ToString(CultureInfo.InvariantCulture)) },
                    Oc = { unit.Value.Delays },
                }),
            },
        };

    private static T Session(N type, AdContent.Format format) =>
        new() { Ta = type, Tb = { format.Units.Keys.Select(static id => new U { Ua = id, Ub = true }) } };

    private DateTime NextInterstitial(D report, DateTime now)
    {
        var next = nextInterstitials.GetValueOrDefault(report.Da, now.AddSeconds(Content.FirstInterstitialAfter));
        if (report.Dc.Any(static format => format.Gc.Any(static shown => shown.Hf == N._1)))
        {
            next = now.AddSeconds(Content.NextInterstitialAfter);
        }

        return nextInterstitials[report.Da] = next;
    }

    /// <summary>Replaces settings with invalid numbers, to simulate a mistake in the ad backend's settings.</summary>
    private static void CorruptNumbers(I settings)
    {
        foreach (var format in settings.Ia.Ja)
        {
            format.Mc = -3;
            format.Md = -1;
            format.Mf = int.MinValue;
            foreach (var unit in format.Mg)
            {
                unit.Ob[0] = "NaN";
                unit.Ob.Add("a dollar");
                unit.Oc[0] = int.MinValue;
                unit.Oc.Add(0);
            }
        }

        settings.Ic.Wa = new() { Seconds = long.MaxValue };
    }
}

/// <summary>A simulated fault of the ad backend, for tests and developers.</summary>
public sealed record AdHostFault
{
    /// <summary>Number of normal responses before the fault starts.</summary>
    public int After { get; init; }

    /// <summary>Number of faulty responses before the fault ends; 0 if it never ends.</summary>
    public int ResponseCount { get; init; }

    /// <summary>Whether to tell the module to load ad units that aren't in the content file.</summary>
    public bool RequestsOtherAdUnits { get; init; }

    /// <summary>Minimum revenue for showing an ad 1000 times, in US dollars.</summary>
    public double? Floor { get; init; }

    /// <summary>Seconds between two checks whether a loaded ad can still be shown.</summary>
    public int? RecacheAfter { get; init; }

    /// <summary>HTTP error status to return for every request; null to respond normally.</summary>
    public HttpStatusCode? Status { get; init; }

    /// <summary>The time that the client is asked to wait before the next request.</summary>
    public TimeSpan? RetryAfter { get; init; }

    /// <summary>Time until the response; infinite for no response.</summary>
    public TimeSpan Delay { get; init; }

    /// <summary>Whether to change one bit of each response.</summary>
    public bool CorruptsResponses { get; init; }

    /// <summary>Whether to send invalid numbers in the settings.</summary>
    public bool SendsInvalidNumbers { get; init; }
}
