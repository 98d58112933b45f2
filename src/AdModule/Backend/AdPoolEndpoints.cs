using System.Net.Http.Headers;

namespace EmberwickGames.Ads.Internal.Backend;

/// <summary>Where requests go, and what they carry to be let in. Both are read anew for each.</summary>
internal sealed class AdPoolEndpoints(AdPoolSessionProvider session, AdModulePlatform platform)
{
    private const string Path = "/ad/api/v1/s";
    private const string Messages = "application/protobuf";

    /// <summary>Keys travel only where nobody can read along.</summary>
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

        // Unchecked, since a refused header would stand in the error's text.
        request.Headers.TryAddWithoutValidation("x-skyloom-api-key", session.ApiKey);
        request.Headers.TryAddWithoutValidation("Authorization", $"Bearer {session.AccessToken}");
        return request;
    }
}
