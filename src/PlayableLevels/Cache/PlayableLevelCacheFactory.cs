namespace PlayableLevel.Feature.Cache;

public sealed record FixedCacheSettings(int MaxCachedLevels) : ICacheSettings;

public sealed class PlayableLevelCacheFactory : IPlayableLevelCacheServiceFactory
{
    public IPlayableLevelCache Create(ICacheSettings settings)
    {
        var cache = new PlayableLevelCache(
            settings,
            new CachePaths(),
            new CacheRegistryStore(),
            new Downloader(),
            new Sha256ChecksumCalculator(),
            new ZipExtractor(),
            new LruEvictionPolicy()
        );
        cache.Initialize();
        return cache;
    }
}
