namespace EmberwickGames.Ads.Internal;

/// <summary>The loops of one full-screen kind, which load side by side.</summary>
internal abstract class FullscreenAdPool<TLoop>(int concurrency)
    where TLoop : FullscreenAdLoop
{
    private readonly CancellationTokenSource stopping = new();
    private bool wasReady;

    /// <summary>Whether there is an advert at all has changed.</summary>
    public event Action? ReadyChanged;

    public IReadOnlyList<TLoop> Loops { get; private set; } = [];

    public bool HasReadyAd => ReadyCount > 0;

    public int ReadyCount => Loops.Count(static loop => loop.IsReadyToShow);

    protected SemaphoreSlim LoadSlots { get; } = new(Math.Max(1, concurrency));

    protected CancellationToken StoppingToken => stopping.Token;

    /// <summary>The ready advert that pays best; of equal ones the first.</summary>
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

    protected void Take(IEnumerable<TLoop> loops)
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
