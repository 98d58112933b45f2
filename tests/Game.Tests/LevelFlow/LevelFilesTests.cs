/*
 * Tests how level files are read from the web, from the cache and from the shipped content folder.
 * A fake `Server` takes the place of the network by replacing the handler of the shared
 * `Web.Client`. It answers with its `Text` and uses the same text as ETag, so a test changes the
 * remote file by setting one property. `Fetch` runs one conditional download and returns the
 * resulting text.
 */
using System.Net;
using System.Net.Http.Headers;
using System.Text;

namespace Lexora.Game.Tests.LevelFlow;

public sealed class LevelFilesTests : FlowTest, IDisposable
{
    private const string Url = "https://levels.example/en.gz";

    private readonly Server server = new();
    /// <summary>
    /// Field initializers run before the constructor body, so this keeps the client that was in use
    /// before the replacement.
    /// </summary>
    private readonly HttpClient web = Web.Client;

    public LevelFilesTests()
    {
        Start();
        Web.Client = new(server);
    }

    private static string CachedPath => Path.Combine(Files.DataFolder, "levels", "en.gz");

    [Fact]
    public void Cached_level_file_is_downloaded_again_only_if_it_has_changed()
    {
        Assert.Equal("one", Fetch());
        Assert.Equal("one", Fetch());
        server.Text = "two";
        Assert.Equal("two", Fetch());

        File.Delete(CachedPath);
        Assert.Equal("two", Fetch());
        // One condition per request: none without a cached file, then "one" twice, answered first
        // with 304 and then with the new text. After the cached file is deleted, no ETag is sent,
        // because a 304 would leave nothing to read.
        Assert.Equal(["", "one", "one", ""], server.Conditions);
    }

    [Fact]
    public void Failed_download_reports_the_error_and_keeps_the_cached_file()
    {
        Fetch();
        // A null text makes the server answer 404.
        server.Text = null;

        var failure = Assert.Throws<IOException>(Fetch);

        Assert.StartsWith($"Failed to download file from {Url}: ", failure.Message);
        Assert.Equal("one", File.ReadAllText(CachedPath));
    }

    /// <summary>
    /// The first path is accepted despite its leading separator and backslashes. The second climbs
    /// out of the content folder, and the third fails with the same kind of error although it stays
    /// inside.
    /// </summary>
    [Theory]
    [InlineData(@"\texts\en.json", true)]
    [InlineData("levels/../../Lexora.dll", false)]
    [InlineData("levels/xx/levels.bin", false)]
    public void Paths_outside_the_content_folder_are_rejected(string path, bool isShipped)
    {
        var file = LevelsIO.LoadFromStreamingAssetsAsync(path);
        if (isShipped)
        {
            Finish(file);
            Assert.NotEmpty(file.Result);
            return;
        }

        Assert.StartsWith("StreamingAssets load failed: ", Assert.Throws<IOException>(() => Finish(file)).Message);
    }

    /// <summary>
    /// The class lists `IDisposable` again, so a call through the interface reaches this method and
    /// not the hidden one of the base class. It must therefore call the base itself.
    /// </summary>
    public new void Dispose()
    {
        Web.Client = web;
        base.Dispose();
    }

    private string Fetch()
    {
        var file = LevelsIO.FetchWithETagAsync(Url, CachedPath);
        Finish(file);
        return Encoding.UTF8.GetString(file.Result);
    }

    /// <summary>Serves a text and uses the same text as its ETag.</summary>
    private sealed class Server : HttpMessageHandler
    {
        public string? Text { get; set; } = "one";

        public List<string> Conditions { get; } = [];

        protected override async Task<HttpResponseMessage> SendAsync(
            HttpRequestMessage request,
            CancellationToken token
        )
        {
            // Yielding first makes the answer arrive asynchronously, as from a real network.
            await Task.Yield();
            if (Text == null)
            {
                return new(HttpStatusCode.NotFound);
            }

            // ETags are quoted in the header, so the quotes are removed before the comparison with
            // the plain text.
            var condition = request.Headers.IfNoneMatch.ToString().Trim('"');
            Conditions.Add(condition);
            return condition == Text
                ? new(HttpStatusCode.NotModified)
                : new(HttpStatusCode.OK)
                {
                    Content = new StringContent(Text),
                    Headers = { ETag = new EntityTagHeaderValue($"\"{Text}\"") },
                };
        }
    }
}
