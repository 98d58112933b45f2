using System.Net;

namespace EmberwickGames.Ads.Internal.Backend;

/// <param name="StatusCode">0 if there was no response.</param>
/// <param name="RetryAfterSeconds">Delay before a retry, as requested by the server; null if it requested none.</param>
internal sealed record AdPoolHttpResponse(
    byte[]? Body = null,
    HttpStatusCode StatusCode = 0,
    int? RetryAfterSeconds = null
)
{
    public bool IsSuccess => StatusCode == HttpStatusCode.OK;
}
