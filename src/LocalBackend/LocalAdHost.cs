using System.Globalization;
using System.Net;
using System.Security.Cryptography;
using System.Text;
using EmberwickGames.Protocol.AdService;
using Google.Protobuf.WellKnownTypes;
using Skyloom.Protocol.Functional.Auth.V1;

namespace Lexora.LocalBackend;

/// <summary>
/// The advertising backend on a desktop. It knows the player by the session with the platform, opens the module's reports, and answers
/// how adverts are to be loaded and which to show first.
/// </summary>
/// <param name="contentFile">Holds an <see cref="AdContent"/>.</param>
/// <param name="salt">What the module seals with, too.</param>
public sealed class LocalAdHost(LocalPlatform platform, string contentFile, string salt) : LocalHost
{
    private const int TagLength = 16;

    /// <summary>When the next interstitial may come, by the module's run.</summary>
    private readonly Dictionary<string, DateTime> nextInterstitials = [];

    private int answerCount;

    /// <summary>What goes wrong, after so many sound answers.</summary>
    public AdHostFault? Fault
    {
        get;
        set
        {
            field = value;
            ApplyFaultDelay();
        }
    }

    /// <summary>The products of which the module has told.</summary>
    public List<string> Purchases { get; } = [];

    /// <summary>Hears of what is impossible in the file, from any thread.</summary>
    public Action<string> ReportError { get; init; } = static _ => { };

    private AdContent Content => field ??= AdContent.Read(contentFile, ReportError);

    private bool IsFailing =>
        Fault is { } failure
        && answerCount >= failure.After
        && (failure.AnswerCount == 0 || answerCount < failure.After + failure.AnswerCount);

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
                return new(status, [], failure.RetryAfter);
            }

            try
            {
                var answer = Answer(A.Parser.ParseFrom(body), session, failure).ToByteArray();
                answerCount++;
                ApplyFaultDelay();
                if (failure is { CorruptsAnswers: true })
                {
                    answer[answerCount * 31 % answer.Length] ^= 1;
                }

                return new(HttpStatusCode.OK, answer);
            }
            catch (Exception exception) when (exception is InvalidProtocolBufferException or CryptographicException)
            {
                return new(HttpStatusCode.BadRequest, []);
            }
        }
    }

    /// <summary>Silence and slowness come before an answer is even thought of.</summary>
    private void ApplyFaultDelay() => Delay = IsFailing ? Fault!.Delay : TimeSpan.Zero;

    private B Answer(A request, Session session, AdHostFault? failure)
    {
        using var cipher = new AesGcm(KeyOf(session), TagLength);
        var closed = request.Ac.Span[..^TagLength];
        var report = new byte[closed.Length];
        cipher.Decrypt(request.Ad.Span, closed, request.Ac.Span[^TagLength..], report, GetAssociatedData(request.Aa));

        var settings = Decide(D.Parser.ParseFrom(report), request.Ab.Paths.Contains("ib"), request.Aa.Cb.ToDateTime());
        if (failure is { SendsInvalidNumbers: true })
        {
            CorruptNumbers(settings);
        }

        foreach (var kind in settings.Ia.Ja)
        {
            kind.Md = failure?.RecacheAfter ?? kind.Md;
        }

        foreach (var unit in settings.Ia.Ja.SelectMany(static kind => kind.Mg))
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
        var (sealedSettings, nonce) = (new byte[plain.Length + TagLength], RandomNumberGenerator.GetBytes(12));
        cipher.Encrypt(
            nonce,
            plain,
            sealedSettings.AsSpan(0, plain.Length),
            sealedSettings.AsSpan(plain.Length),
            GetAssociatedData(header)
        );
        return new()
        {
            Ba = header,
            Bb = ByteString.CopyFrom(sealedSettings),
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

    /// <param name="now">By the module's clock, which the times are compared with.</param>
    private I Decide(D report, bool withAdUnits, DateTime now)
    {
        Purchases.AddRange(report.Dd.Select(static purchase => purchase.Vb));
        var ready = report.Dc.SelectMany(static kind => kind.Gb.Select(ad => (Kind: kind.Ga, Ad: ad))).ToList();
        return new()
        {
            Ia = new()
            {
                Ja = { Loading(N._1, Content.Interstitials), Loading(N._2, Content.RewardedAds) },

                // An interstitial may answer the wish for a reward, but nobody gets a reward for nothing.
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
                    where kinds.Contains(entry.Kind)
                    orderby double.Parse(entry.Ad.He, CultureInfo.InvariantCulture) descending, entry.Kind
                        == request descending
                    select new Q { Qa = entry.Ad.Ha, Qb = entry.Kind },
                },
            };
    }

    private M Loading(N type, AdContent.Kind kind) =>
        new()
        {
            Ma = type,
            Mb = type == N._2,
            Mc = kind.LoadsAtOnce,
            Md = kind.RecacheAfter,
            Mf = Content.RequestBudget,
            Mg =
            {
                kind.Units.Select(static unit => new O
                {
                    Oa = unit.Key,
                    Ob = { unit.Value.Floors.Select(static floor => floor.ToString(CultureInfo.InvariantCulture)) },
                    Oc = { unit.Value.Delays },
                }),
            },
        };

    private static T Session(N type, AdContent.Kind kind) =>
        new() { Ta = type, Tb = { kind.Units.Keys.Select(static id => new U { Ua = id, Ub = true }) } };

    private DateTime NextInterstitial(D report, DateTime now)
    {
        var next = nextInterstitials.GetValueOrDefault(report.Da, now.AddSeconds(Content.FirstInterstitialAfter));
        if (report.Dc.Any(static kind => kind.Gc.Any(static shown => shown.Hf == N._1)))
        {
            next = now.AddSeconds(Content.NextInterstitialAfter);
        }

        return nextInterstitials[report.Da] = next;
    }

    /// <summary>What a careless change of the settings may bring.</summary>
    private static void CorruptNumbers(I settings)
    {
        foreach (var kind in settings.Ia.Ja)
        {
            (kind.Mc, kind.Md, kind.Mf) = (-3, -1, int.MinValue);
            foreach (var unit in kind.Mg)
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

/// <summary>What goes wrong with the advertising backend. Nothing that comes from outside may reach it.</summary>
public sealed record AdHostFault
{
    /// <summary>So many answers come before it begins.</summary>
    public int After { get; init; }

    /// <summary>So many answers are spoilt, and then all is well again; 0 for no end.</summary>
    public int AnswerCount { get; init; }

    /// <summary>It wants other ad units to be loaded.</summary>
    public bool RequestsOtherAdUnits { get; init; }

    /// <summary>It wants no advert that pays less for a thousand showings.</summary>
    public double? Floor { get; init; }

    /// <summary>It wants nobody to look for new adverts before so many seconds.</summary>
    public int? RecacheAfter { get; init; }

    /// <summary>It refuses with this.</summary>
    public HttpStatusCode? Status { get; init; }

    /// <summary>It asks to wait so long.</summary>
    public TimeSpan? RetryAfter { get; init; }

    /// <summary>It answers after this time; never when that is infinite.</summary>
    public TimeSpan Delay { get; init; }

    /// <summary>Each answer has a wrong bit.</summary>
    public bool CorruptsAnswers { get; init; }

    /// <summary>Its numbers make no sense.</summary>
    public bool SendsInvalidNumbers { get; init; }
}
