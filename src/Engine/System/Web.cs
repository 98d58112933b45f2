namespace Lexora.Engine;

/// <summary>The one way to the web. Tests put a client with a server of their own in its place.</summary>
public static class Web
{
    private const long LargestAnswer = 64 * 1024 * 1024;

    public static HttpClient Client { get; set; } = new(new SocketsHttpHandler { PooledConnectionLifetime = TimeSpan.FromMinutes(5) })
    {
        Timeout = TimeSpan.FromSeconds(30),
        MaxResponseContentBufferSize = LargestAnswer,
    };
}
