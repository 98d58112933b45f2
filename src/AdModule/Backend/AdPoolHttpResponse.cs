using System.Net;

namespace EmberwickGames.Ads.Internal.Backend;

/// <param name="StatusCode">0 if there was no response.</param>
/// <param name="RetryAfterSeconds">
/// Seconds to wait before a retry, as requested by the server; null if the response has no valid number of seconds.
/// </param>
internal sealed record AdPoolHttpResponse(
    byte[]? Body = null,
    HttpStatusCode StatusCode = 0,
    int? RetryAfterSeconds = null
)
{
    public bool IsSuccess => StatusCode == HttpStatusCode.OK;
}
