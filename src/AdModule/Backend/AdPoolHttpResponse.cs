using System.Net;

namespace EmberwickGames.Ads.Internal.Backend;

/// <param name="StatusCode">0 when nobody has answered.</param>
/// <param name="RetryAfterSeconds">How long the server asks to wait, if it says so.</param>
internal sealed record AdPoolHttpResponse(
    byte[]? Body = null,
    HttpStatusCode StatusCode = 0,
    int? RetryAfterSeconds = null
)
{
    public bool IsSuccess => StatusCode == HttpStatusCode.OK;
}
