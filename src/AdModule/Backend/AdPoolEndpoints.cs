using System.Net.Http.Headers;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>Address and authentication of requests to the ad backend. Both are read again for each request.</summary>
internal sealed class AdPoolEndpoints(AdPoolSessionProvider session, AdModulePlatform platform)
{
    private const string Path = "/ad/api/v1/s";
    private const string Messages = "application/protobuf";

    /// <summary>
    /// The address for requests. Throws if it is neither HTTPS nor local, because requests contain API keys.
    /// </summary>
    public Uri RequestUrl
    {
        get
        {
            var url = new Uri((session.IsPreviewEnvironment ? platform.PreviewHost : platform.ApiHost) + Path);
            return url.Scheme == Uri.UriSchemeHttps || url.IsLoopback
                ? url
                : throw new InvalidOperationException("The advertising backend's address is not https.");
        }
    }

    public HttpRequestMessage Build(byte[] body)
    {
        var request = new HttpRequestMessage(HttpMethod.Post, RequestUrl) { Content = new ByteArrayContent(body) };
        request.Content.Headers.ContentType = new MediaTypeHeaderValue(Messages);
        request.Headers.Accept.Add(new(Messages));

        // Add the headers without validation. Otherwise, the exception for an invalid header would reveal the key.
        request.Headers.TryAddWithoutValidation("x-skyloom-api-key", session.ApiKey);
        request.Headers.TryAddWithoutValidation("Authorization", $"Bearer {session.AccessToken}");
        return request;
    }
}
