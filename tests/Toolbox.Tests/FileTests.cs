/*
 * Checks downloads, asset bundles, directory deletion and the generator for key classes against
 * real files in a temporary folder. The constructor points the static Web.Client at a fake server,
 * so no request leaves the process, and Dispose undoes both after each test. Tests steer the
 * server through its flags and its folder. Without a folder it answers with the running request
 * number, so the content of a file tells which request wrote it.
 */
using System.Net;

namespace Lexora.Toolbox.Tests;

public sealed class FileTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("lexora").FullName;
    private readonly Host host = new();

    public FileTests() => Web.Client = new(host);

    [Fact]
    public async Task Recently_downloaded_file_is_not_downloaded_again()
    {
        // The query is not part of the file name, and "1" is the answer to the first request.
        var first = await FileDownload.DownloadFile(folder, "https://host/a/level.bin?v=1", TimeSpan.FromDays(1));
        Assert.Equal(
            (true, Path.Combine(folder, "level.bin"), "1"),
            (first.Result, first.Path, File.ReadAllText(first.Path))
        );
        Assert.Equal(
            first,
            await FileDownload.DownloadFile(folder, "https://host/a/level.bin?v=1", TimeSpan.FromDays(1))
        );
        Assert.Equal(1, host.RequestCount);

        // The file is now 3 days old, which is past the limit of 2 days used at the end of the
        // test.
        File.SetLastWriteTimeUtc(first.Path, Clock.UtcNow.AddDays(-3));
        foreach (var simulateFailure in (Action[])[() => host.IsDown = true, () => host.IsInterrupted = true])
        {
            simulateFailure();
            // A failed download returns an empty path and leaves the existing file as it was, even
            // if the connection broke after half of the content.
            Assert.Equal(new(false, ""), await FileDownload.DownloadFile(folder, "https://host/a/level.bin"));
            Assert.Equal("1", File.ReadAllText(first.Path));
            host.IsDown = host.IsInterrupted = false;
        }

        await FileDownload.DownloadFile(folder, "https://host/a/level.bin", TimeSpan.FromDays(2));
        // The two failed calls were requests 2 and 3, so this download is the fourth. It also
        // shows that failures are not retried.
        Assert.Equal("4", File.ReadAllText(first.Path));
        // The interrupted download has left no partial file behind.
        Assert.Single(Directory.GetFiles(folder));
    }

    [Fact]
    public async Task Asset_bundle_is_downloaded_once_per_version()
    {
        // DataFolder is static, so the old value is put back in the finally block even if an
        // assertion fails.
        var data = Files.DataFolder;
        Files.DataFolder = Path.Combine(folder, "data");
        try
        {
            Directory.CreateDirectory(Path.Combine(folder, "art"));
            File.WriteAllText(Path.Combine(folder, "art", "tulip"), "red");
            Archive.Pack(Path.Combine(folder, "art"), Path.Combine(folder, "packed"));
            host.Folder = folder;

            var first = await FileDownload.DownloadAssetBundle("https://host/packed.zip", 1);
            Assert.Equal("red", File.ReadAllText(Path.Combine(first.AssetBundle!, "tulip")));

            host.IsDown = true;
            // With the server down, version 1 can only come from the local copy. Version 2 has
            // none and fails.
            Assert.Equal(first, await FileDownload.DownloadAssetBundle("https://host/packed.zip", 1));
            Assert.Equal(new(false, null), await FileDownload.DownloadAssetBundle("https://host/packed.zip", 2));

            // Damage the compressed content, but provide the right hash.
            host.IsDown = false;
            var archive = Path.Combine(folder, "packed.zip");
            var bytes = File.ReadAllBytes(archive);
            // In a zip archive the entry name comes first and its data after it. Skipping the 5
            // letters of "tulip" leaves the name intact and overwrites 3 bytes behind it.
            bytes.AsSpan(bytes.AsSpan().IndexOf("tulip"u8) + 5, 3).Fill(0xFF);
            File.WriteAllBytes(archive, bytes);
            // Since the hash matches the damaged archive, the failure has to come from unpacking.
            // Version 3 is new, so no earlier copy can answer the call.
            File.WriteAllText(Path.Combine(folder, "packed.sha256"), Archive.Hash(archive));
            Assert.Equal(new(false, null), await FileDownload.DownloadAssetBundle("https://host/packed.zip", 3));
        }
        finally
        {
            Files.DataFolder = data;
        }
    }

    /// <summary>
    /// The name is decoded first and cleaned afterwards: "../other" becomes ".._other", and both
    /// the colon and the backslash of "C:\file" turn into underscores.
    /// </summary>
    [Theory]
    [InlineData("https://host/%2e%2e%2Fother", ".._other")]
    [InlineData("https://host/C%3A%5Cfile", "C__file")]
    public async Task File_name_from_a_URL_cannot_contain_a_path(string address, string name)
    {
        var file = await FileDownload.DownloadFile(folder, address);
        Assert.Equal(Path.Combine(folder, name), file.Path);
        // Uri resolves ".." to the root, which leaves no file name. ThrowsAnyAsync also accepts
        // types derived from ArgumentException.
        await Assert.ThrowsAnyAsync<ArgumentException>(() => FileDownload.DownloadFile(folder, "https://host/.."));
    }

    [Fact]
    public void Deleting_a_directory_does_not_follow_links()
    {
        var full = Path.Combine(folder, "full");
        var elsewhere = Path.Combine(folder, "elsewhere");
        Assert.True(FileSystem.CheckAndCreateDirectory(full, "inner").IsCreated);
        Assert.True(FileSystem.CheckAndCreateDirectory(folder, "elsewhere").IsCreated);
        Assert.True(FileSystem.CheckAndCreateFile(elsewhere, "kept").IsCreated);
        Assert.False(FileSystem.CheckAndCreateFile(elsewhere, "kept").IsCreated);
        File.SetAttributes(FileSystem.CheckAndCreateFile(full, "fixed").Path, FileAttributes.ReadOnly);
        Directory.CreateSymbolicLink(Path.Combine(full, "link"), elsewhere);
        File.WriteAllText(full + ".meta", "");

        // Only the content goes, including the read-only file, while the folder itself stays. The
        // .meta file next to it is deleted all the same.
        FileSystem.DeleteDirectory(full, isDeleteFolder: false);
        Assert.Empty(Directory.GetFileSystemEntries(full));
        // The link was removed, but not the file in the folder it points to.
        Assert.True(FileSystem.IsFileExists(elsewhere, "kept"));
        Assert.False(File.Exists(full + ".meta"));
    }

    [Fact]
    public async Task Code_generator_for_text_keys_rejects_invalid_identifiers()
    {
        await KeysClassCreator.CreateKeysClass(folder, "Game.Texts", "Keys", ["play", "pause"]);
        Assert.Contains("public const string PLAY = \"play\";", File.ReadAllText(Path.Combine(folder, "Keys.cs")));
        // The quote in this key would end the string literal in the generated class, and the rest
        // would become code.
        await Assert.ThrowsAsync<ArgumentException>(() =>
            KeysClassCreator.CreateKeysClass(folder, "Game", "Keys", ["a\"; Evil(); //"])
        );
        // The key list is empty, so the exception can only come from the class name, which is also
        // used as the file name.
        await Assert.ThrowsAsync<ArgumentException>(() =>
            KeysClassCreator.CreateKeysClass(folder, "Game", "../Keys", [])
        );
    }

    public void Dispose()
    {
        Web.Client = null!;
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// A fake server. Returns the requested file from <see cref="Folder"/>, or the number of requests so far if no
    /// folder is set.
    /// </summary>
    private sealed class Host : HttpMessageHandler
    {
        public bool IsDown { get; set; }

        /// <summary>Simulates a connection that is interrupted in the middle of a response.</summary>
        public bool IsInterrupted { get; set; }

        public int RequestCount { get; private set; }

        public string? Folder { get; set; }

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token)
        {
            RequestCount++;
            // Path.Join is needed because AbsolutePath starts with a slash, and Path.Combine would
            // then discard Folder. The file is read even while IsDown is set, so it has to exist
            // in that case too.
            HttpContent content =
                IsInterrupted ? new StreamContent(new BrokenStream())
                : Folder == null ? new StringContent($"{RequestCount}")
                : new ByteArrayContent(File.ReadAllBytes(Path.Join(Folder, request.RequestUri!.AbsolutePath)));
            return Task.FromResult(
                new HttpResponseMessage(IsDown ? HttpStatusCode.NotFound : HttpStatusCode.OK) { Content = content }
            );
        }
    }

    private sealed class BrokenStream() : MemoryStream("half"u8.ToArray())
    {
        /// <summary>
        /// A plain MemoryStream returns 0 at its end, which a reader takes for a complete response.
        /// Throwing there instead delivers "half" first and then breaks off.
        /// </summary>
        public override ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken token) =>
            Position == Length ? throw new IOException("The connection was closed") : base.ReadAsync(buffer, token);
    }
}
