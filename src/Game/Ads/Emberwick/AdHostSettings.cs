using System.Net;
using Lexora.LocalBackend;

namespace Lexora.Configs;

/// <summary>
/// Address of the ad backend, and simulated failures of the local ad backend. By default, the local ad backend is used,
/// which responds with data from content/backend/adverts.json. Developers can override the values in
/// AdHostSettings.local.json.
/// </summary>
public sealed class AdHostSettings : AbstractConfig
{
    public const string Here = "adverts.localhost";

    public string host = Here;

    /// <summary>Host of the preview environment, which provides unreleased settings of the ad backend.</summary>
    public string previewHost = Here;

    /// <summary>Number of correct responses before the simulated failure starts.</summary>
    public int soundAnswers;

    /// <summary>Number of failed responses before the backend recovers; 0 for no recovery.</summary>
    public int spoiltAnswers;

    /// <summary>Whether the local ad backend responds with ad unit IDs that don't exist in the settings.</summary>
    public bool namesOthers;

    /// <summary>Min price in dollars per thousand impressions; 0 for the default values.</summary>
    public double floor;

    /// <summary>HTTP status code of the error response; 0 for none.</summary>
    public int status;

    /// <summary>Response delay in seconds.</summary>
    public float delay;

    /// <summary>Whether the local ad backend never responds.</summary>
    public bool isSilent;

    /// <summary>Whether the local ad backend corrupts one bit of each response.</summary>
    public bool flipsBits;

    /// <summary>Whether the local ad backend sends invalid numbers.</summary>
    public bool breaksNumbers;

    public AdHostSettings() => _IsRemote = false;

    public AdHostFault ToFault() =>
        new()
        {
            After = soundAnswers,
            ResponseCount = spoiltAnswers,
            RequestsOtherAdUnits = namesOthers,
            Floor = floor == 0 ? null : floor,
            Status = status == 0 ? null : (HttpStatusCode)status,
            Delay = isSilent ? Timeout.InfiniteTimeSpan : TimeSpan.FromSeconds(delay),
            CorruptsResponses = flipsBits,
            SendsInvalidNumbers = breaksNumbers,
        };
}
