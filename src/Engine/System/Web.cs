using System.Collections.Concurrent;

namespace Lexora.Engine;

/// <summary>The one way to the web. Tests put a client with a server of their own in its place.</summary>
public static class Web
{
    /// <summary>Many times the largest document. Files are downloaded piece by piece, and know their own limits.</summary>
    private const long MaxResponseSize = 16 * 1024 * 1024;

    /// <summary>Hosts that are not on the web but in the game, by name. Those ending in ".localhost" are never looked for elsewhere.</summary>
    public static ConcurrentDictionary<string, Func<HttpMessageHandler>> LocalHosts { get; } = new();

    public static HttpClient Client
    {
        get =>
            field ??= new(new LocalHostHandler())
            {
                Timeout = TimeSpan.FromSeconds(30),
                MaxResponseContentBufferSize = MaxResponseSize,
            };
        set;
    }

    /// <summary>Goes nowhere else than it is sent, and so takes a key to nobody else; for requests that carry one.</summary>
    public static HttpClient Direct
    {
        get =>
            field ??= new(new LocalHostHandler(followsRedirects: false))
            {
                MaxResponseContentBufferSize = MaxResponseSize,
            };
        set;
    }

    private sealed class LocalHostHandler(bool followsRedirects = true)
        : DelegatingHandler(
            new SocketsHttpHandler
            {
                PooledConnectionLifetime = TimeSpan.FromMinutes(5),
                AllowAutoRedirect = followsRedirects,
            }
        )
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token) =>
            LocalHosts.TryGetValue(request.RequestUri!.Host, out var host)
                ? new HttpMessageInvoker(host(), disposeHandler: false).SendAsync(request, token)
            : request.RequestUri.Host.EndsWith(".localhost", StringComparison.Ordinal)
                ? throw new HttpRequestException(HttpRequestError.ConnectionError, "There is no such host in the game")
            : base.SendAsync(request, token);
    }
}
