/*
 * Checks how the level cache downloads, verifies, evicts and repairs levels, using real files in a
 * temporary folder and a host that exists only in memory. Publish puts an archive and its hash
 * into hostFiles, Prepare makes the cache fetch them through Host, which records each address in
 * requests, and Installed shows which levels the cache then offers. The data folder and the table
 * of local hosts are static, so the constructor redirects them and Dispose has to undo that. Tests
 * that need a faulty disk build the cache themselves with FullDisk or SlowStore.
 */
using System.IO.Compression;

namespace Lexora.PlayableLevels.Tests;

/// <summary>Tests the cache of downloaded levels with a simulated host.</summary>
public sealed class LevelCacheTests : IDisposable
{
    private const string Address = "https://levels.localhost/BonusLevels/";

    /// <summary>
    /// Read before the constructor body replaces the value, because field initializers run first.
    /// </summary>
    private readonly string originalDataFolder = Files.DataFolder;
    private readonly string folder = Directory.CreateTempSubdirectory("lexora-cache").FullName;
    /// <summary>
    /// Each Host gets this same instance, so a test changes what the server offers just by editing
    /// it, even for a cache that is already open.
    /// </summary>
    private readonly Dictionary<string, byte[]> hostFiles = [];
    private readonly List<string> requests = [];

    public LevelCacheTests()
    {
        Log.WritesToConsole = false;
        Files.DataFolder = Path.Combine(folder, "data");
        Web.LocalHosts["levels.localhost"] = () => new Host(hostFiles, requests);
    }

    private string Root => Path.Combine(Files.DataFolder, "playable_levels");

    [Fact]
    public async Task Mini_game_is_downloaded_again_only_if_the_server_has_a_new_version()
    {
        var cache = Open();
        Publish("a", "first");
        Assert.Equal("first", Read((await Prepare(cache, "a")).LocalIndexHtmlPath!));
        requests.Clear();
        // The installed copy is current, so the hash may be requested but not the archive.
        Assert.Equal(CacheResultStatus.Success, (await Prepare(cache, "a")).Status);
        Assert.Equal([Address + "a.sha256"], requests);

        Publish("a", "second");
        Assert.Equal("second", Read((await Prepare(cache, "a")).LocalIndexHtmlPath!));

        // The installed copy is used if the host is offline or its response is truncated.
        hostFiles[Address + "a.sha256"] = hostFiles[Address + "a.sha256"][..32];
        // Only 32 of the 64 hex digits are left, so the response can't count as a new version. A
        // newly opened cache has to find the installed copy on disk.
        Assert.Equal("second", Read((await Prepare(Open(), "a")).LocalIndexHtmlPath!));
        hostFiles.Clear();
        cache = Open();
        Assert.Equal("second", Read((await Prepare(cache, "a")).LocalIndexHtmlPath!));
    }

    [Fact]
    public async Task Full_mini_game_cache_deletes_the_least_recently_used_game_that_is_not_pinned()
    {
        var cache = Open(levels: 2);
        foreach (var level in (string[])["a", "b", "c"])
        {
            Publish(level, level);
        }

        await Prepare(cache, "a");
        await Prepare(cache, "b");
        // Makes "b" the least recently used level. Without this call, "a" would be the oldest and
        // would be deleted to make room for "c".
        cache.Touch("a");
        await Prepare(cache, "c");
        Assert.Equal(["a", "c"], Installed(cache));

        cache.Pin("a");
        cache.Clear();
        Assert.Equal(["a"], Installed(cache));
        await Prepare(cache, "a");
    }

    /// <param name="isUnpacking">Whether the disk gets full while unpacking instead of downloading.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Least_recently_used_mini_game_is_deleted_if_the_disk_is_full(bool isUnpacking)
    {
        var disk = new FullDisk { IsUnpacking = isUnpacking };
        // Passes the same object as downloader and extractor. The limit of 3 levels is never
        // exceeded, so a level can disappear only because of the full disk.
        var cache = new PlayableLevelCache(
            new FixedCacheSettings(3),
            new CachePaths(),
            new CacheRegistryStore(),
            disk,
            new Sha256ChecksumCalculator(),
            disk,
            new LruEvictionPolicy()
        );
        cache.Initialize();
        foreach (var level in (string[])["a", "b", "c"])
        {
            Publish(level, level);
        }

        await Prepare(cache, "a");
        // There is space as soon as "a" is gone. Preparing "b" therefore fails at first, and
        // succeeds only if the cache deletes "a" and tries again.
        disk.HasSpace = () => !Installed(cache).Contains("a");
        Assert.Equal(CacheResultStatus.Success, (await Prepare(cache, "b")).Status);
        // Now deleting levels doesn't help, so the cache has to give up instead of retrying
        // forever.
        disk.HasSpace = static () => false;
        Assert.Equal(CacheResultStatus.DiskFull, (await Prepare(cache, "c")).Status);
    }

    [Theory]
    [InlineData("hash", CacheResultStatus.ChecksumMismatch)]
    [InlineData("no hash", CacheResultStatus.NetworkError)]
    [InlineData("no archive", CacheResultStatus.NetworkError)]
    [InlineData("no page", CacheResultStatus.ExtractionFailed)]
    [InlineData("escape", CacheResultStatus.ExtractionFailed)]
    [InlineData("bomb", CacheResultStatus.ExtractionFailed)]
    [InlineData("crowd", CacheResultStatus.ExtractionFailed)]
    [InlineData("long name", CacheResultStatus.ExtractionFailed, "Failed to extract 'nnn")]
    public async Task Invalid_mini_game_download_is_rejected_and_leaves_installed_games_unchanged(
        string fault,
        CacheResultStatus status,
        string message = ""
    )
    {
        var cache = Open(levels: 1);
        Publish("a", "good");
        await Prepare(cache, "a");
        // One byte more than the limit for archives. Repeated spaces compress so well that the
        // archive itself stays small, so the excess shows only while unpacking.
        var text = fault == "bomb" ? new string(' ', (int)Downloader.MaxArchiveBytes + 1) : "other";
        Publish(
            "b",
            text,
            fault switch
            {
                "no page" => "page.html",
                "escape" => "../index.html",
                "long name" => new string('n', 300),
                _ => "index.html",
            },
            fault == "crowd" ? 2000 : 1
        );
        // These faults damage what the host offers, so they must follow Publish, which writes both
        // files. The other faults are inside the archive, whose hash is correct.
        switch (fault)
        {
            case "hash":
                hostFiles[Address + "b.sha256"] = [.. Enumerable.Repeat((byte)'0', 64)];
                break;
            case "no hash":
                hostFiles.Remove(Address + "b.sha256");
                break;
            case "no archive":
                hostFiles.Remove(Address + "b.zip");
                break;
        }

        // The cache holds one level, and "a" is pinned, so a failed attempt to install "b" must
        // not push it out.
        cache.Pin("a");
        var result = await Prepare(cache, "b");
        Assert.Equal(status, result.Status);
        Assert.StartsWith(message, result.ErrorMessage, StringComparison.Ordinal);
        Assert.Equal(["a"], Installed(cache));
        Assert.Empty(Directory.GetFileSystemEntries(Path.Combine(Root, "_staging")));
        // In the "escape" case, `../index.html` would land here if it were unpacked relative to a
        // level's folder in Root.
        Assert.False(File.Exists(Path.Combine(Root, "index.html")));
    }

    [Theory]
    [InlineData("")]
    [InlineData("..")]
    [InlineData("a/b")]
    [InlineData("a\\b")]
    [InlineData("C:a")]
    [InlineData("_staging")]
    [InlineData("registry.json")]
    [InlineData("a__prev")]
    public async Task Mini_game_name_with_path_characters_or_reserved_names_is_rejected(string name)
    {
        Assert.Equal(CacheResultStatus.InvalidRequest, (await Prepare(Open(), name)).Status);
        // The name must be refused before anything is sent to the host. The last three names in
        // the list match entries that the cache itself keeps in Root.
        Assert.Empty(requests);
    }

    [Fact]
    public async Task Mini_game_cache_is_repaired_at_startup_after_a_crash()
    {
        var cache = Open();
        Publish("a", "a");
        await Prepare(cache, "a");
        // Leaves the level only under its `__prev` name, as if the process had ended while
        // replacing it. The cache has to move it back.
        Directory.Move(Path.Combine(Root, "a"), Path.Combine(Root, "a__prev"));
        Directory.CreateDirectory(Path.Combine(Root, "found"));
        File.WriteAllText(Path.Combine(Root, "_staging", "b.zip.part"), "half");
        // With an unreadable index, the levels must be recognized by their folders. That is why
        // "found", which was never downloaded, is expected below.
        File.WriteAllText(Path.Combine(Root, "registry.json"), "{ broken");

        Assert.Equal(["a", "found"], Installed(Open()));
        Assert.Empty(Directory.GetFileSystemEntries(Path.Combine(Root, "_staging")));
    }

    [Theory]
    [InlineData(null)]
    [InlineData("damaged")]
    public async Task Damaged_mini_game_is_unavailable_until_it_is_downloaded_again(string? damagedContent)
    {
        var cache = Open();
        Publish("a", "whole");
        var page = (await Prepare(cache, "a")).LocalIndexHtmlPath!;
        File.Delete(page);
        if (damagedContent != null)
        {
            File.WriteAllText(page, damagedContent);
        }

        // A copy is needed because the next line empties the dictionary that Host reads. The files
        // are later put back into that same dictionary.
        var originalFiles = hostFiles.ToDictionary();
        hostFiles.Clear();
        // An intact level would still be available with the host offline, as the first test shows.
        // A damaged one must not be offered.
        Assert.Equal(CacheResultStatus.NetworkError, (await Prepare(cache, "a")).Status);
        Assert.Empty(Installed(cache));

        foreach (var (address, content) in originalFiles)
        {
            hostFiles[address] = content;
        }

        Assert.Equal("whole", Read((await Prepare(cache, "a")).LocalIndexHtmlPath!));
    }

    [Fact]
    public async Task Mini_game_cache_operations_do_not_wait_for_the_disk()
    {
        using var store = new SlowStore();
        var cache = new PlayableLevelCache(
            new FixedCacheSettings(3),
            new CachePaths(),
            store,
            new Downloader(),
            new Sha256ChecksumCalculator(),
            new ZipExtractor(),
            new LruEvictionPolicy()
        );
        cache.Initialize();
        Publish("a", "a");
        Publish("b", "b");
        await Prepare(cache, "a");

        // From here on, saving the index blocks. The level was prepared before, while the disk was
        // still set.
        store.Disk.Reset();
        var watch = System.Diagnostics.Stopwatch.StartNew();
        cache.Touch("a");
        cache.Clear();
        Assert.Empty(Installed(cache));
        // A single operation that waited for a save would take the full MaxDelay of 10 seconds,
        // well above this limit of 5.
        Assert.InRange(watch.Elapsed, TimeSpan.Zero, SlowStore.MaxDelay / 2);

        // Unblock the disk. The queued operations then run in their order, so level "a" is deleted.
        store.Disk.Set();
        // Preparing "b" has to wait for the queued work, so the deletion of "a" is finished when
        // the folder is checked.
        await Prepare(cache, "b");
        Assert.False(Directory.Exists(Path.Combine(Root, "a")));
    }

    [Fact]
    public async Task Cached_mini_games_stay_available_if_the_cache_index_cannot_be_written()
    {
        // A directory with the name of the index file makes every attempt to write that file fail.
        // The second Open below must therefore find "a" without an index.
        Directory.CreateDirectory(Path.Combine(Root, "registry.json"));
        Publish("a", "a");
        Assert.Equal(CacheResultStatus.Success, (await Prepare(Open(), "a")).Status);
        Assert.Equal(["a"], Installed(Open()));
    }

    [Fact]
    public async Task Canceled_download_of_a_mini_game_returns_status_Cancelled()
    {
        var cache = Open();
        Publish("a", "a");
        using var cancelled = new CancellationTokenSource();
        cancelled.Cancel();
        Assert.Equal(
            CacheResultStatus.Cancelled,
            (await cache.PrepareLevelAsync(new("a", Address), null, cancelled.Token)).Status
        );
    }

    public void Dispose()
    {
        Web.LocalHosts.TryRemove("levels.localhost", out _);
        Files.DataFolder = originalDataFolder;
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Each call creates a new cache over the same folder, so calling it again in a test acts like
    /// a restart of the game.
    /// </summary>
    private static IPlayableLevelCache Open(int levels = 3) =>
        new PlayableLevelCacheFactory().Create(new FixedCacheSettings(levels));

    private static Task<CacheResult> Prepare(IPlayableLevelCache cache, string level) =>
        cache.PrepareLevelAsync(new(level, Address));

    private static string Read(string path) => File.ReadAllText(path);

    /// <summary>
    /// Asks for four fixed names in this order, so expected lists don't depend on the order within
    /// the cache. The query is lazy and asks the cache again on each enumeration.
    /// </summary>
    private static IEnumerable<string> Installed(IPlayableLevelCache cache) =>
        ((string[])["a", "b", "c", "found"]).Where(level => cache.TryGetLocalIndexPath(level, out _));

    private void Publish(string level, string text, string page = "index.html", int files = 1)
    {
        using var packed = new MemoryStream();
        // The archive must be disposed before the bytes are read, because ZipArchive writes its
        // directory of entries at that point.
        using (var archive = new ZipArchive(packed, ZipArchiveMode.Create, leaveOpen: true))
        {
            for (var file = 0; file < files; file++)
            {
                // Closed at the end of each pass, because an archive in Create mode allows one
                // open entry at a time. With several files, all entries share one name.
                using var entry = archive.CreateEntry(page).Open();
                entry.Write(System.Text.Encoding.UTF8.GetBytes(text));
            }
        }

        hostFiles[Address + level + Archive.Extension] = packed.ToArray();
        hostFiles[Address + level + Archive.HashExtension] = System.Text.Encoding.ASCII.GetBytes(
            Convert.ToHexString(System.Security.Cryptography.SHA256.HashData(packed.ToArray()))
        );
    }

    /// <summary>Fails to download or unpack archives while the disk has no free space.</summary>
    private sealed class FullDisk : IDownloader, IZipExtractor
    {
        /// <summary>
        /// Passed as the HResult of the exception, so the cause can be recognized without reading
        /// the message.
        /// </summary>
        private const int DiskFull = 28;

        private readonly Downloader downloader = new();

        public bool IsUnpacking { get; init; }

        /// <summary>
        /// Evaluated on each attempt, so the answer can change when the cache deletes a level.
        /// </summary>
        public Func<bool> HasSpace { get; set; } = static () => true;

        private static IOException Error => new("No space left on device", DiskFull);

        /// <summary>
        /// Checks for space only if the disk is to fill up while downloading. ExtractAsync does the
        /// opposite, so each test run fails in just one of the two steps. Hash files are fetched
        /// without this check.
        /// </summary>
        public Task DownloadToFileAsync(string url, string path, IProgress<float>? progress, CancellationToken token) =>
            IsUnpacking || HasSpace()
                ? downloader.DownloadToFileAsync(url, path, progress, token)
                : throw new CacheDownloadException("", Error);

        public Task ExtractAsync(string zipPath, string destinationDirectory, CancellationToken cancellationToken) =>
            !IsUnpacking || HasSpace()
                ? new ZipExtractor().ExtractAsync(zipPath, destinationDirectory, cancellationToken)
                : throw new ExtractionException("", Error);

        public Task<string> DownloadTextAsync(string url, CancellationToken token) =>
            downloader.DownloadTextAsync(url, token);
    }

    /// <summary>A registry store that doesn't write until <see cref="Disk"/> is set.</summary>
    private sealed class SlowStore : ICacheRegistryStore, IDisposable
    {
        public static readonly TimeSpan MaxDelay = TimeSpan.FromSeconds(10);

        private readonly CacheRegistryStore store = new();

        public ManualResetEventSlim Disk { get; } = new(true);

        public CacheRegistryDocument Load(string path) => store.Load(path);

        public void Save(string path, CacheRegistryDocument document)
        {
            // Continues after MaxDelay even if the disk was never set, so a cache that waits for
            // its saves makes the test fail instead of hang.
            Disk.Wait(MaxDelay);
            store.Save(path, document);
        }

        public void Dispose() => Disk.Dispose();
    }

    private sealed class Host(Dictionary<string, byte[]> hostFiles, List<string> requests) : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token)
        {
            // Recorded before the lookup, so requests that end with 404 are listed too. The lookup
            // then uses the address just added.
            requests.Add($"{request.RequestUri}");
            return Task.FromResult<HttpResponseMessage>(
                hostFiles.TryGetValue(requests[^1], out var content)
                    ? new() { Content = new ByteArrayContent(content) }
                    : new(System.Net.HttpStatusCode.NotFound)
            );
        }
    }
}
