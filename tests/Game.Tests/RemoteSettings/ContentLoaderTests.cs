/*
 * Checks how gzipped JSON content is loaded from a URL and how the download URLs are built. The
 * constructor registers the nested Host for content.localhost, so the loader's requests end there.
 * A test puts a status and body per file extension into the documents dictionary, calls the
 * loader, and then compares the text or the exception as well as the requests that Host has
 * recorded. The URL test only compares strings and needs no response.
 */
using System.Net;

namespace Lexora.Game.Tests.RemoteSettings;

public sealed class ContentLoaderTests : StageTest, IDisposable
{
    private const string Url = "https://content.localhost/levels/en.gz?q=%5B0%3A100%5D";

    /// <summary>The responses by file extension.</summary>
    private readonly Dictionary<string, (HttpStatusCode Status, byte[] Body)> documents = [];
    private readonly List<string> requests = [];

    public ContentLoaderTests() => Web.LocalHosts["content.localhost"] = () => new Host(this);

    /// <summary>
    /// Each row holds the body served for .gz, the body served for .json and the expected text. A
    /// null second value means that the first response is enough. Plain "[1]" is accepted even
    /// though it isn't compressed, while " [1]" with a leading space counts as unreadable and leads
    /// to the second request. In the last row both bodies are unusable, so loading fails.
    /// </summary>
    public static TheoryData<byte[], byte[]?, string?> Documents =>
        new()
        {
            { "[1]"u8.ToArray(), null, "[1]" },
            { LevelsIO.CompressGzip("[\"ä\"]"), null, "[\"ä\"]" },
            { [], "[2]"u8.ToArray(), "[2]" },
            { " [1]"u8.ToArray(), "[2]"u8.ToArray(), "[2]" },
            { "<html>"u8.ToArray(), [], null },
        };

    [Theory]
    [MemberData(nameof(Documents))]
    public async Task Unreadable_compressed_content_is_requested_uncompressed(
        byte[] packed,
        byte[]? plain,
        string? text
    )
    {
        documents[".gz"] = (HttpStatusCode.OK, packed);
        documents[".json"] = (HttpStatusCode.OK, plain ?? []);

        var loading = ConfigContentLoader.LoadZippedJsonContent(Url);
        if (text != null)
        {
            Assert.Equal(text, await loading);
        }
        else
        {
            var failure = await Assert.ThrowsAsync<ConfigsLoadException>(() => loading);
            // The exception names the .gz URL that the caller passed, although the loader type is
            // that of the second, uncompressed attempt.
            Assert.Equal(
                ("Json", Url, -1, ""),
                (failure.LoaderType, failure.URL, failure.ResponseCode, failure.FailedResult)
            );
        }

        Assert.Equal(plain == null ? [Url] : [Url, Url.Replace(".gz", ".json")], requests);
    }

    [Fact]
    public async Task Remote_content_that_returns_status_404_is_requested_only_once()
    {
        documents[".gz"] = (HttpStatusCode.NotFound, []);

        var failure = await Assert.ThrowsAsync<ConfigsLoadException>(() =>
            ConfigContentLoader.LoadZippedJsonContent(Url)
        );

        Assert.Equal(("Gzip", Url, 404), (failure.LoaderType, failure.URL, failure.ResponseCode));
        // A 404 doesn't lead to a .json request, unlike an unreadable body with status 200.
        Assert.Single(requests);
    }

    /// <summary>
    /// Only the exact name "prod" gets the plain "configs" folder; "Prod" already gets a suffix.
    /// The slash in "../x" is escaped as %2F, so an environment name can't add path segments.
    /// </summary>
    [Theory]
    [InlineData("prod", "https://content.localhost/v1/configs/com.orrerygames.lexora/prod")]
    [InlineData("dev", "https://content.localhost/v1/configs-dev/com.orrerygames.lexora/dev")]
    [InlineData("Prod", "https://content.localhost/v1/configs-Prod/com.orrerygames.lexora/Prod")]
    [InlineData("../x", "https://content.localhost/v1/configs-..%2Fx/com.orrerygames.lexora/..%2Fx")]
    public void Download_URL_of_remote_content_depends_on_the_environment(string environment, string url)
    {
        Assert.Equal(url, URLBuilder.BuildBaseUrl(environment));
        // The first level number counts from 1 and the range from 0, so 51 becomes 50. A first
        // level of 0 stays 0 instead of becoming -1. The end of the range is passed on unchanged.
        Assert.Equal(
            $"{url}/levels/en.gz?q=%5B50%3A100%5D",
            URLBuilder.BuildLevelCollectionUrl(environment, "levels/en", 51, 100)
        );
        Assert.Equal(
            $"{url}/levels/en.gz?q=%5B0%3A1%5D",
            URLBuilder.BuildLevelCollectionUrl(environment, "levels/en", 0, 1)
        );
    }

    /// <summary>
    /// Hides the base method. Because the class names IDisposable again, disposal through the
    /// interface arrives here, so the base method must be called explicitly.
    /// </summary>
    public new void Dispose()
    {
        Web.LocalHosts.TryRemove("content.localhost", out _);
        base.Dispose();
    }

    private sealed class Host(ContentLoaderTests test) : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(
            HttpRequestMessage request,
            CancellationToken cancellationToken
        )
        {
            test.requests.Add(request.RequestUri!.AbsoluteUri);
            // The extension is taken from the path without the query: "/levels/en.gz?q=..." gives
            // ".gz". An extension that the test hasn't registered throws.
            var (status, body) = test.documents[Path.GetExtension(request.RequestUri.AbsolutePath)];
            return Task.FromResult(new HttpResponseMessage(status) { Content = new ByteArrayContent(body) });
        }
    }
}
