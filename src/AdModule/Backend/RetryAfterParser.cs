namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>Converts HTTP responses.</summary>
internal sealed class RetryAfterParser
{
    public async Task<AdPoolHttpResponse> FromResponse(HttpResponseMessage response, CancellationToken token) =>
        new(await response.Content.ReadAsByteArrayAsync(token), response.StatusCode, ParseRetryAfter(response));

    /// <summary>Supports only a number of seconds, not a date.</summary>
    private static int? ParseRetryAfter(HttpResponseMessage response) =>
        response.Headers.NonValidated.TryGetValues("Retry-After", out var values)
        && int.TryParse(values.ToString(), NumberStyles.Integer, CultureInfo.InvariantCulture, out var seconds)
            ? seconds
            : null;
}
