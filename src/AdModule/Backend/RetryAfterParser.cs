namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>Reads the body, status code and requested retry delay of an HTTP response.</summary>
internal sealed class RetryAfterParser
{
    public async Task<AdPoolHttpResponse> FromResponse(HttpResponseMessage response, CancellationToken token) =>
        new(await response.Content.ReadAsByteArrayAsync(token), response.StatusCode, ParseRetryAfter(response));

    /// <summary>
    /// Returns the seconds from the Retry-After header; null if the header is missing or contains a date.
    /// </summary>
    private static int? ParseRetryAfter(HttpResponseMessage response) =>
        response.Headers.NonValidated.TryGetValues("Retry-After", out var values)
        && int.TryParse(values.ToString(), NumberStyles.Integer, CultureInfo.InvariantCulture, out var seconds)
            ? seconds
            : null;
}
