/*
 * Checks the documents that the local content host serves, using a small content folder written by
 * the constructor. The client has the host as its message handler, so requests are answered inside
 * the process. Write changes files in the folder, and Get fetches a compressed document and
 * unpacks it. The content folder lies inside a temporary parent folder, which lets a test put a
 * file outside of the served area and still have it deleted at the end.
 */
using System.IO.Compression;
using System.Text;
using System.Text.Json;

namespace Lexora.LocalBackend.Tests;

public sealed class ContentHostTests : IDisposable
{
    private const string Address = "https://host/v1/configs/com.lexora/prod/";

    private readonly string parentFolder = Directory.CreateTempSubdirectory("lexora-content").FullName;
    private readonly string folder;
    private readonly LocalContentHost host;
    private readonly HttpClient client;

    public ContentHostTests()
    {
        folder = Path.Combine(parentFolder, "backend");
        Directory.CreateDirectory(Path.Combine(folder, "levels"));
        host = new(folder);
        client = new(host);
        // Shop belongs to one segment, whereas the levels in collections.json are linked to both,
        // under the variant name "everybody".
        Write(
            "segments.json",
            """
            {
              "flags": { "segment": ["default", "generous"] },
              "segments": { "default": {}, "generous": { "Shop": "big" } },
              "settings": { "Shop": { "big": { "v": 3, "content": { "coins": 9 } } } }
            }
            """
        );
        Write("collections.json", """{ "Levels": { "v": 7, "content": { "total": 5 } } }""");
        // Disposed when the constructor ends, which writes the end of the compressed data; a test
        // would otherwise find an incomplete file.
        using var levels = new GZipStream(
            File.Create(Path.Combine(folder, "levels", "en.gz")),
            CompressionLevel.Fastest
        );
        levels.Write("""[{"n":1},{"n":2},{"n":3},{"n":4},{"n":5}]"""u8);
    }

    [Fact]
    public async Task Content_server_returns_the_settings_that_belong_to_a_player_segment()
    {
        // Passing Assert.Fail as the error callback makes any complaint about the content fail the
        // test.
        var linked = BackendContent
            .Read(Path.Combine(folder, "segments.json"), DateTime.UtcNow, Assert.Fail)
            .SettingsOf("generous")
            .Select(link => (link.Config, link.Name, link.Variant.V))
            .ToList();
        Assert.Equal([("Shop", "big", 3), ("Levels", "everybody", 7)], linked);

        var served = JsonDocument.Parse(await Get("batched/generous.gz")).RootElement.EnumerateArray().ToList();
        Assert.Equal(
            linked,
            served.Select(variant =>
                (
                    $"{variant.GetProperty("config")}",
                    $"{variant.GetProperty("variantName")}",
                    variant.GetProperty("v").GetInt64()
                )
            )
        );
        // The content is a string that holds JSON, not a nested object, and must match the
        // separate document below to the letter.
        Assert.Equal("""{"coins":9}""", served[0].GetProperty("variantContent").GetString());
        Assert.Equal("""{"coins":9}""", await Get("Shop/big.gz"));
        // Cuts the list off before the second segment, hence the missing closing bracket. The
        // default segment has no Shop and links to the levels alone.
        Assert.Equal(
            """[{"segmentName":"default","linkedConfigs":[{"configName":"Levels","variantName":"everybody","v":7}]}""",
            (await Get("segments.gz")).Split(",{\"segmentName\":\"gen")[0]
        );
    }

    /// <summary>
    /// The queries are URL-encoded ranges: [0:2] gives the levels at index 0 and 1, so the end is
    /// exclusive. [3:100] stops at the last level, [9:12] is empty and not an error, and [4:] runs
    /// to the end.
    /// </summary>
    [Theory]
    [InlineData("", "1,2,3,4,5")]
    [InlineData("?q=%5B0%3A2%5D", "1,2")]
    [InlineData("?q=%5B3%3A100%5D", "4,5")]
    [InlineData("?q=%5B9%3A12%5D", "")]
    [InlineData("?q=%5B4%3A%5D", "5")]
    public async Task Any_range_of_levels_can_be_requested_from_the_content_server(string query, string numbers)
    {
        var levels = JsonDocument.Parse(await Get($"levels/en.gz{query}")).RootElement.EnumerateArray();
        Assert.Equal(numbers, string.Join(',', levels.Select(level => level.GetProperty("n"))));
    }

    [Theory]
    [InlineData("batched/unheard.gz")]
    [InlineData("levels/xx.gz")]
    [InlineData("levels/..%2F..%2Fsecret.gz")]
    [InlineData("levels/en.txt")]
    public async Task Content_server_does_not_return_files_outside_of_its_folder(string document)
    {
        // Puts a real file where the path with the encoded slashes leads, so that "not found"
        // can't simply mean that there is none. The slashes are encoded because the client would
        // resolve a plain "../" before sending it.
        Write("../secret.gz", "secret");
        Assert.Equal(System.Net.HttpStatusCode.NotFound, (await client.GetAsync(Address + document)).StatusCode);
    }

    [Fact]
    public async Task Content_server_offers_archives_and_their_hashes_for_download()
    {
        Directory.CreateDirectory(Path.Combine(folder, "dlc", "Games"));
        Write("dlc/Games/pairs-1.zip", "packed");
        Write("dlc/Games/pairs-1.sha256", "0a1b");
        Write("dlc/secret.txt", "secret");
        const string Downloads = "https://host/v1/dlc-prod/com.lexora/";
        Assert.Equal("packed", await client.GetStringAsync(Downloads + "Games/pairs-1.zip"));
        Assert.Equal("0a1b", await client.GetStringAsync(Downloads + "Games/pairs-1.sha256"));
        // Apart from pairs-2.zip, these paths lead to files that exist on disk but aren't offered
        // for download.
        foreach (
            var missing in new[] { "Games/pairs-2.zip", "Games/..%2Fsecret.txt", "secret.txt", "..%2Fsegments.json" }
        )
        {
            Assert.Equal(System.Net.HttpStatusCode.NotFound, (await client.GetAsync(Downloads + missing)).StatusCode);
        }
    }

    [Fact]
    public async Task Content_server_can_simulate_an_outage_and_truncated_responses()
    {
        host.TruncatesResponses = true;
        // Asks for the .json form, whose text can be searched without unpacking it; a shortened
        // response must end before level 4.
        Assert.DoesNotContain("4", await client.GetStringAsync(Address + "levels/en.json"));
        host.IsReachable = () => false;
        await Assert.ThrowsAsync<HttpRequestException>(() => Get("levels/en.gz"));
    }

    public void Dispose()
    {
        client.Dispose();
        Directory.Delete(parentFolder, recursive: true);
    }

    private void Write(string name, string text) => File.WriteAllText(Path.Combine(folder, name), text);

    /// <summary>
    /// Checks the status before unpacking, so a missing document causes an HttpRequestException and
    /// not an error about invalid compressed data.
    /// </summary>
    private async Task<string> Get(string document)
    {
        using var response = await client.GetAsync(Address + document);
        using var text = new StreamReader(
            new GZipStream(
                await response.EnsureSuccessStatusCode().Content.ReadAsStreamAsync(),
                CompressionMode.Decompress
            ),
            Encoding.UTF8
        );
        return await text.ReadToEndAsync();
    }
}
