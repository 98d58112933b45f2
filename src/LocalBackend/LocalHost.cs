using System.Net;

namespace Lexora.LocalBackend;

/// <summary>
/// Base class of the web servers inside the game. They respond without a network connection, on worker threads.
/// </summary>
public abstract class LocalHost : HttpMessageHandler
{
    private static readonly TimeSpan ReadTimeout = TimeSpan.FromMinutes(1);

    private int pendingResponses;

    /// <summary>Whether the server can be reached. Called on any thread.</summary>
    public Func<bool> IsReachable { get; set; } = static () => true;

    /// <summary>The current time in UTC. Called on any thread.</summary>
    public Func<DateTime> Calendar { get; init; } = static () => DateTime.UtcNow;

    /// <summary>Time until each response.</summary>
    public TimeSpan Delay { get; set; }

    /// <summary>Waits until all pending responses have been read. For use with a manual clock.</summary>
    /// <returns>Whether there were any pending responses.</returns>
    public bool WaitUntilIdle()
    {
        var wasBusy = Volatile.Read(ref pendingResponses) > 0;
        return SpinWait.SpinUntil(() => Volatile.Read(ref pendingResponses) == 0, ReadTimeout)
            ? wasBusy
            : throw new TimeoutException("A response wasn't read in time.");
    }

    protected abstract Task<Response> Respond(HttpRequestMessage request);

    protected override async Task<HttpResponseMessage> SendAsync(
        HttpRequestMessage request,
        CancellationToken cancellationToken
    )
    {
        if (!IsReachable())
        {
            throw new HttpRequestException(HttpRequestError.ConnectionError, $"{request.RequestUri!.Host} is off");
        }

        if (Delay > TimeSpan.Zero || Delay == Timeout.InfiniteTimeSpan)
        {
            // Wait forever if the delay is longer than timers support, which is a few weeks.
            await Task.Delay(
                Delay.TotalMilliseconds > int.MaxValue ? Timeout.InfiniteTimeSpan : Delay,
                cancellationToken
            );
        }

        Interlocked.Increment(ref pendingResponses);
        try
        {
            var reply = await Task.Run(() => Respond(request), cancellationToken);
            var response = new HttpResponseMessage(reply.Status) { Content = new TrackedContent(this, reply.Body) };
            response.Headers.RetryAfter = reply.RetryAfter is { } wait ? new(wait) : null;
            return response;
        }
        catch
        {
            Interlocked.Decrement(ref pendingResponses);
            throw;
        }
    }

    /// <param name="RetryAfter">The time that the client is asked to wait before the next request, or null.</param>
    protected readonly record struct Response(HttpStatusCode Status, byte[] Body, TimeSpan? RetryAfter = null);

    /// <summary>Response content that reports when it was read.</summary>
    private sealed class TrackedContent(LocalHost host, byte[] content) : ByteArrayContent(content)
    {
        private LocalHost? reader = host;

        protected override void Dispose(bool disposing)
        {
            if (Interlocked.Exchange(ref reader, null) is { } received)
            {
                Interlocked.Decrement(ref received.pendingResponses);
            }

            base.Dispose(disposing);
        }
    }
}
