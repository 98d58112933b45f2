namespace PlayableLevel.Pages;

/// <summary>How much the pictures of a page take together. Those that its scripts have dropped make room when there is none left.</summary>
internal sealed class PixelBudget : IDisposable
{
    private const long Most = 40_000_000;

    /// <summary>What a canvas takes besides its pixels, as many pixels.</summary>
    private const long Bare = 2_000;

    private readonly List<(WeakReference Owner, CanvasSheet Sheet)> sheets = [];
    private long taken;

    /// <summary>Keeps a picture for as long as scripts can reach its owner.</summary>
    public void Keep(object owner, CanvasSheet sheet) => sheets.Add((new(owner), sheet));

    /// <exception cref="PageLimitException">There isn't as much left.</exception>
    public void Take(long pixels)
    {
        pixels += Bare;
        if (taken + pixels > Most)
        {
            Collect();
        }

        taken += taken + pixels <= Most ? pixels : throw new PageLimitException("its pictures are too large");
    }

    public void Return(long pixels) => taken -= pixels + Bare;

    public void Dispose()
    {
        foreach (var (_, sheet) in sheets)
        {
            sheet.Dispose();
        }

        sheets.Clear();
    }

    private void Collect()
    {
        GC.Collect();
        sheets.RemoveAll(static kept =>
        {
            if (kept.Owner.IsAlive)
            {
                return false;
            }

            kept.Sheet.Dispose();
            return true;
        });
    }
}

/// <summary>The page took more than it may have, and is ended.</summary>
internal sealed class PageLimitException(string message) : Exception(message);
