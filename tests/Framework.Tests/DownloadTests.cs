/*
 * Tests publishing, downloading and unpacking of zipped folders without a network. `Publish` packs
 * a folder and puts the archive and its hash into `served`, from which `Host` answers requests for
 * the local host name. `HostedFolder` then keeps an unpacked copy below the temporary folder.
 * Changing `served` between two calls of `Get` plays the part of a changed, broken or missing
 * server file.
 */
using System.IO.Compression;
using System.Net;

namespace Lexora.Framework.Tests;

public sealed class DownloadTests : IDisposable
{
    private const string Address = "https://downloads.localhost/art/harvest";

    private readonly string folder = Directory.CreateTempSubdirectory("lexora-downloads").FullName;
    private readonly Dictionary<string, byte[]> served = [];

    public DownloadTests()
    {
        Log.WritesToConsole = false;
        // The table is static, so `Dispose` has to remove the entry. Handlers made here share one
        // dictionary, and later changes to it are seen by the next request.
        Web.LocalHosts["downloads.localhost"] = () => new Host(served);
    }

    /// <summary>
    /// Creates a new object on each access, so a copy can only be found again through the files on
    /// disk.
    /// </summary>
    private HostedFolder Hosted => new(Address, Path.Combine(folder, "copies"), maxSize: 4000);

    [Fact]
    public async Task Cached_copy_of_a_remote_folder_is_updated_when_the_server_files_change()
    {
        Publish("a.txt", "first");
        var first = await Hosted.Get();
        Assert.Equal("first", File.ReadAllText(Path.Combine(first, "a.txt")));
        Assert.Equal(first, await Hosted.Get());

        Publish("a.txt", "second");
        var second = await Hosted.Get();
        Assert.Equal("second", File.ReadAllText(Path.Combine(second, "a.txt")));
        // The updated copy has its own path, and the outdated one must be gone.
        Assert.Equal([second], Directory.GetFileSystemEntries(Path.Combine(folder, "copies")));

        // The server now answers 404, and the existing copy has to be used.
        served.Clear();
        Assert.Equal(second, await Hosted.Get());
    }

    [Fact]
    public async Task Download_with_a_wrong_hash_does_not_replace_the_existing_copy()
    {
        Publish("a.txt", "first");
        var first = await Hosted.Get();
        // Has the form of a SHA-256 hash, 64 digits, but doesn't match the archive.
        served[Address + ".sha256"] = new string('0', 64).Select(static digit => (byte)digit).ToArray();
        Assert.Equal(first, await Hosted.Get());

        served[Address + ".sha256"] = "../up"u8.ToArray();
        Assert.Equal(first, await Hosted.Get());
        // With no copy left to fall back on, the bad hash must surface as an exception.
        Directory.Delete(first, recursive: true);
        await Assert.ThrowsAsync<InvalidDataException>(() => Hosted.Get());
    }

    [Fact]
    public void Packing_the_same_files_twice_gives_identical_archives()
    {
        Assert.Equal(Pack(), Pack());

        byte[] Pack()
        {
            // A new folder name and new file times for each call must not influence the bytes of
            // the archive.
            var source = Directory.CreateDirectory(Path.Combine(folder, Guid.NewGuid().ToString())).FullName;
            File.WriteAllText(Path.Combine(source, "b"), "b");
            File.WriteAllText(Path.Combine(source, "a"), "a");
            Archive.Pack(source, source);
            return File.ReadAllBytes(source + Archive.Extension);
        }
    }

    /// <summary>
    /// The limit is 4000 bytes. The 2000 empty entries have no content at all, so adding up content
    /// sizes wouldn't be enough to reject them.
    /// </summary>
    [Theory]
    [InlineData("../up.txt", 5)]
    [InlineData("/tmp/lexora-up.txt", 5)]
    [InlineData("large.txt", 5000)]
    [InlineData("empty.txt", 0, 2000)]
    public void Unpacking_rejects_archives_with_outside_paths_or_excessive_size(string name, int size, int count = 1)
    {
        var path = Path.Combine(folder, "bad.zip");
        using (var archive = ZipFile.Open(path, ZipArchiveMode.Create))
        {
            for (var number = 0; number < count; number++)
            {
                using var entry = archive.CreateEntry(name).Open();
                entry.Write(new byte[size]);
            }
        }

        var target = Path.Combine(folder, "unpacked");
        Assert.Throws<InvalidDataException>(() => Archive.Unpack(path, target, 4000));
        // `GetFiles` throws if the folder doesn't exist, so `Unpack` has to create it even when it
        // rejects the archive.
        Assert.Empty(Directory.GetFiles(target));
        // An entry named "../up.txt" would have ended up here, next to the archive.
        Assert.Equal([path], Directory.GetFiles(folder));
    }

    /// <summary>
    /// The first two addresses fail for their scheme. The third is served, but its 5000 bytes
    /// exceed the limit of 4000.
    /// </summary>
    [Theory]
    [InlineData("http://downloads.localhost/art/harvest.zip")]
    [InlineData("file:///etc/passwd")]
    [InlineData(Address + ".zip")]
    public async Task Download_rejects_unsafe_addresses_and_too_large_responses_without_leaving_a_file(string address)
    {
        served[Address + ".zip"] = new byte[5000];
        await Assert.ThrowsAsync<InvalidDataException>(() =>
            Download.ToFile(address, Path.Combine(folder, "file"), 4000)
        );
        Assert.Empty(Directory.GetFileSystemEntries(folder));
    }

    public void Dispose()
    {
        Web.LocalHosts.TryRemove("downloads.localhost", out _);
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Reuses one source folder, so files published earlier in the same test stay in the archive
    /// unless they are overwritten.
    /// </summary>
    private void Publish(string name, string text)
    {
        var source = Directory.CreateDirectory(Path.Combine(folder, "source")).FullName;
        File.WriteAllText(Path.Combine(source, name), text);
        Archive.Pack(source, source);
        served[Address + Archive.Extension] = File.ReadAllBytes(source + Archive.Extension);
        served[Address + Archive.HashExtension] = File.ReadAllBytes(source + Archive.HashExtension);
    }

    private sealed class Host(Dictionary<string, byte[]> served) : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token) =>
            Task.FromResult<HttpResponseMessage>(
                served.TryGetValue($"{request.RequestUri}", out var content)
                    ? new() { Content = new ByteArrayContent(content) }
                    : new(HttpStatusCode.NotFound)
            );
    }
}
