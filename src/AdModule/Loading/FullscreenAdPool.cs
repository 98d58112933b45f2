namespace EmberwickGames.Ads.Internal;

/// <summary>The ad units of one full-screen type, which load in parallel.</summary>
internal abstract class FullscreenAdPool<TLoop>(int concurrency)
    where TLoop : FullscreenAdLoop
{
    private readonly CancellationTokenSource stopping = new();
    private bool wasReady;

    /// <summary>Raised when the first ad became available or the last one unavailable.</summary>
    public event Action? ReadyChanged;

    public IReadOnlyList<TLoop> Loops { get; private set; } = [];

    public bool HasReadyAd => ReadyCount > 0;

    public int ReadyCount => Loops.Count(static loop => loop.IsReadyToShow);

    protected SemaphoreSlim LoadSlots { get; } = new(Math.Max(1, concurrency));

    protected CancellationToken StoppingToken => stopping.Token;

    /// <summary>Returns the ad unit whose ready ad has the highest revenue; null if no ad is ready.</summary>
    public TLoop? GetMostValuable() =>
        Loops.Where(static loop => loop.IsReadyToShow).MaxBy(static loop => loop.Revenue);

    public void Dispose()
    {
        stopping.Cancel();
        foreach (var loop in Loops)
        {
            loop.StateChanged -= UpdateReady;
            loop.Stop();
        }

        Loops = [];
    }

    protected void SetLoops(IEnumerable<TLoop> loops)
    {
        Loops = [.. loops];
        foreach (var loop in Loops)
        {
            loop.StateChanged += UpdateReady;
        }
    }

    private void UpdateReady()
    {
        if (HasReadyAd != wasReady)
        {
            wasReady = !wasReady;
            LogService.Try(() => ReadyChanged?.Invoke());
        }
    }
}
