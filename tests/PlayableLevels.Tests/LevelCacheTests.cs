using System.IO.Compression;

namespace Lexora.PlayableLevels.Tests;

/// <summary>The cache of downloaded levels, with a host that has what the test says.</summary>
public sealed class LevelCacheTests : IDisposable
{
    private const string Address = "https://levels.localhost/BonusLevels/";

    private readonly string data = Files.DataFolder;
    private readonly string folder = Directory.CreateTempSubdirectory("lexora-cache").FullName;
    private readonly Dictionary<string, byte[]> served = [];
    private readonly List<string> asked = [];

    public LevelCacheTests()
    {
        Log.WritesToConsole = false;
        Files.DataFolder = Path.Combine(folder, "data");
        Web.LocalHosts["levels.localhost"] = () => new Host(served, asked);
    }

    private string Root => Path.Combine(Files.DataFolder, "playable_levels");

    [Fact]
    public async Task A_level_is_downloaded_once_and_again_when_the_host_has_another()
    {
        var cache = Open();
        Publish("a", "first");
        Assert.Equal("first", Read((await Prepare(cache, "a")).LocalIndexHtmlPath!));
        asked.Clear();
        Assert.Equal(CacheResultStatus.Success, (await Prepare(cache, "a")).Status);
        Assert.Equal([Address + "a.sha256"], asked);

        Publish("a", "second");
        Assert.Equal("second", Read((await Prepare(cache, "a")).LocalIndexHtmlPath!));

        // Without the host, or with half an answer of it, the next start still has it.
        served[Address + "a.sha256"] = served[Address + "a.sha256"][..32];
        Assert.Equal("second", Read((await Prepare(Open(), "a")).LocalIndexHtmlPath!));
        served.Clear();
        cache = Open();
        Assert.Equal("second", Read((await Prepare(cache, "a")).LocalIndexHtmlPath!));
    }

    [Fact]
    public async Task The_level_that_was_not_used_for_the_longest_time_makes_room_but_never_a_pinned_one()
    {
        var cache = Open(levels: 2);
        foreach (var level in (string[])["a", "b", "c"])
        {
            Publish(level, level);
        }

        await Prepare(cache, "a");
        await Prepare(cache, "b");
        cache.Touch("a");
        await Prepare(cache, "c");
        Assert.Equal(["a", "c"], Installed(cache));

        cache.Pin("a");
        cache.Clear();
        Assert.Equal(["a"], Installed(cache));
        await Prepare(cache, "a");
    }

    [Theory]
    [InlineData("hash", CacheResultStatus.ChecksumMismatch)]
    [InlineData("no hash", CacheResultStatus.NetworkError)]
    [InlineData("no archive", CacheResultStatus.NetworkError)]
    [InlineData("no page", CacheResultStatus.ExtractionFailed)]
    [InlineData("escape", CacheResultStatus.ExtractionFailed)]
    [InlineData("bomb", CacheResultStatus.ExtractionFailed)]
    [InlineData("crowd", CacheResultStatus.ExtractionFailed)]
    public async Task What_is_wrong_on_the_host_leaves_the_installed_copy_alone(string fault, CacheResultStatus status)
    {
        var cache = Open(levels: 1);
        Publish("a", "good");
        await Prepare(cache, "a");
        var text = fault == "bomb" ? new string(' ', (int)Downloader.MaxArchiveBytes + 1) : "other";
        Publish(
            "b",
            text,
            fault switch
            {
                "no page" => "page.html",
                "escape" => "../index.html",
                _ => "index.html",
            },
            fault == "crowd" ? 2000 : 1
        );
        switch (fault)
        {
            case "hash":
                served[Address + "b.sha256"] = [.. Enumerable.Repeat((byte)'0', 64)];
                break;
            case "no hash":
                served.Remove(Address + "b.sha256");
                break;
            case "no archive":
                served.Remove(Address + "b.zip");
                break;
        }

        cache.Pin("a");
        Assert.Equal(status, (await Prepare(cache, "b")).Status);
        Assert.Equal(["a"], Installed(cache));
        Assert.Empty(Directory.GetFileSystemEntries(Path.Combine(Root, "_staging")));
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
    public async Task No_name_reaches_beyond_a_folder_of_its_own(string name)
    {
        Assert.Equal(CacheResultStatus.InvalidRequest, (await Prepare(Open(), name)).Status);
        Assert.Empty(asked);
    }

    [Fact]
    public async Task A_start_mends_what_a_killed_game_left()
    {
        var cache = Open();
        Publish("a", "a");
        await Prepare(cache, "a");
        Directory.Move(Path.Combine(Root, "a"), Path.Combine(Root, "a__prev"));
        Directory.CreateDirectory(Path.Combine(Root, "found"));
        File.WriteAllText(Path.Combine(Root, "_staging", "b.zip.part"), "half");
        File.WriteAllText(Path.Combine(Root, "registry.json"), "{ broken");

        Assert.Equal(["a", "found"], Installed(Open()));
        Assert.Empty(Directory.GetFileSystemEntries(Path.Combine(Root, "_staging")));
    }

    [Theory]
    [InlineData(null)]
    [InlineData("damaged")]
    public async Task A_level_that_has_lost_something_is_fetched_again_and_not_offered_until_then(string? remainder)
    {
        var cache = Open();
        Publish("a", "whole");
        var page = (await Prepare(cache, "a")).LocalIndexHtmlPath!;
        File.Delete(page);
        if (remainder != null)
        {
            File.WriteAllText(page, remainder);
        }

        var host = served.ToDictionary();
        served.Clear();
        Assert.Equal(CacheResultStatus.NetworkError, (await Prepare(cache, "a")).Status);
        Assert.Empty(Installed(cache));

        foreach (var (address, answer) in host)
        {
            served[address] = answer;
        }

        Assert.Equal("whole", Read((await Prepare(cache, "a")).LocalIndexHtmlPath!));
    }

    [Fact]
    public async Task Who_asks_the_cache_for_something_never_waits_for_the_disk()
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

        store.Disk.Reset();
        var watch = System.Diagnostics.Stopwatch.StartNew();
        cache.Touch("a");
        cache.Clear();
        Assert.Empty(Installed(cache));
        Assert.InRange(watch.Elapsed, TimeSpan.Zero, SlowStore.Longest / 2);

        // It happens all the same, in its order.
        store.Disk.Set();
        await Prepare(cache, "b");
        Assert.False(Directory.Exists(Path.Combine(Root, "a")));
    }

    [Fact]
    public async Task Levels_are_there_also_when_their_list_cannot_be_written()
    {
        Directory.CreateDirectory(Path.Combine(Root, "registry.json"));
        Publish("a", "a");
        Assert.Equal(CacheResultStatus.Success, (await Prepare(Open(), "a")).Status);
        Assert.Equal(["a"], Installed(Open()));
    }

    [Fact]
    public async Task Who_cancels_is_told_so()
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
        Files.DataFolder = data;
        Directory.Delete(folder, recursive: true);
    }

    private static IPlayableLevelCache Open(int levels = 3) =>
        new PlayableLevelCacheFactory().Create(new FixedCacheSettings(levels));

    private static Task<CacheResult> Prepare(IPlayableLevelCache cache, string level) =>
        cache.PrepareLevelAsync(new(level, Address));

    private static string Read(string path) => File.ReadAllText(path);

    private static IEnumerable<string> Installed(IPlayableLevelCache cache) =>
        ((string[])["a", "b", "c", "found"]).Where(level => cache.TryGetLocalIndexPath(level, out _));

    private void Publish(string level, string text, string page = "index.html", int files = 1)
    {
        using var packed = new MemoryStream();
        using (var archive = new ZipArchive(packed, ZipArchiveMode.Create, leaveOpen: true))
        {
            for (var file = 0; file < files; file++)
            {
                using var entry = archive.CreateEntry(page).Open();
                entry.Write(System.Text.Encoding.UTF8.GetBytes(text));
            }
        }

        served[Address + level + Archive.Extension] = packed.ToArray();
        served[Address + level + Archive.HashExtension] = System.Text.Encoding.ASCII.GetBytes(
            Convert.ToHexString(System.Security.Cryptography.SHA256.HashData(packed.ToArray()))
        );
    }

    /// <summary>Writes as soon as the disk lets it.</summary>
    private sealed class SlowStore : ICacheRegistryStore, IDisposable
    {
        public static readonly TimeSpan Longest = TimeSpan.FromSeconds(10);

        private readonly CacheRegistryStore store = new();

        public ManualResetEventSlim Disk { get; } = new(true);

        public CacheRegistryDocument Load(string path) => store.Load(path);

        public void Save(string path, CacheRegistryDocument document)
        {
            Disk.Wait(Longest);
            store.Save(path, document);
        }

        public void Dispose() => Disk.Dispose();
    }

    private sealed class Host(Dictionary<string, byte[]> served, List<string> asked) : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token)
        {
            asked.Add($"{request.RequestUri}");
            return Task.FromResult<HttpResponseMessage>(
                served.TryGetValue(asked[^1], out var answer)
                    ? new() { Content = new ByteArrayContent(answer) }
                    : new(System.Net.HttpStatusCode.NotFound)
            );
        }
    }
}
