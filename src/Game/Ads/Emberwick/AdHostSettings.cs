using System.Net;
using Lexora.LocalBackend;

namespace Lexora.Configs;

/// <summary>
/// Where the advertising module asks how to load adverts, which some players have. As shipped the game itself answers, from
/// content/backend/adverts.json. A developer has it otherwise in AdHostSettings.local.json.
/// </summary>
public sealed class AdHostSettings : AbstractConfig
{
    public const string Here = "adverts.localhost";

    public string host = Here;

    /// <summary>The host of everything that players don't see yet.</summary>
    public string previewHost = Here;

    /// <summary>So many of the game's own answers come before something of this goes wrong.</summary>
    public int soundAnswers;

    /// <summary>So many of them are spoilt, and then all is well again; 0 for no end.</summary>
    public int spoiltAnswers;

    /// <summary>It wants other ad units to be loaded.</summary>
    public bool namesOthers;

    /// <summary>It wants no advert that pays less dollars for a thousand showings; 0 leaves the usual floors.</summary>
    public double floor;

    /// <summary>It refuses with this status of the web; 0 for none.</summary>
    public int status;

    /// <summary>Seconds until it answers.</summary>
    public float delay;

    /// <summary>It never answers.</summary>
    public bool isSilent;

    /// <summary>Each answer has a wrong bit.</summary>
    public bool flipsBits;

    /// <summary>Its numbers make no sense.</summary>
    public bool breaksNumbers;

    public AdHostSettings() => _IsRemote = false;

    public AdHostFault ToFault() =>
        new()
        {
            After = soundAnswers,
            AnswerCount = spoiltAnswers,
            RequestsOtherAdUnits = namesOthers,
            Floor = floor == 0 ? null : floor,
            Status = status == 0 ? null : (HttpStatusCode)status,
            Delay = isSilent ? Timeout.InfiniteTimeSpan : TimeSpan.FromSeconds(delay),
            CorruptsAnswers = flipsBits,
            SendsInvalidNumbers = breaksNumbers,
        };
}
