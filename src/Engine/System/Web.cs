using System.Collections.Concurrent;

namespace Lexora.Engine;

/// <summary>The HTTP clients of the game. Tests replace the default one by a client with a local server.</summary>
public static class Web
{
    /// <summary>
    /// Maximum size of a response, many times that of the largest document. Downloads of files are streamed and have
    /// their own limits.
    /// </summary>
    private const long MaxResponseSize = 16 * 1024 * 1024;

    /// <summary>
    /// Servers inside the game, by host name. Names that end in ".localhost" are never searched on the network.
    /// </summary>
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

    /// <summary>
    /// A client that doesn't follow redirects, so that an API key in a request can't reach another server.
    /// </summary>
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
                ? throw new HttpRequestException(
                    HttpRequestError.ConnectionError,
                    "No local server is registered for this host"
                )
            : base.SendAsync(request, token);
    }
}
