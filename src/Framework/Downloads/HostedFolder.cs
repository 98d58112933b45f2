namespace Vex.Downloads;

/// <summary>
/// A local copy of a remote folder, which the host provides as an archive with a hash file. Each copy is stored in a
/// folder named after its hash, and only appears there once it is complete.
/// </summary>
/// <param name="address">Address of the archive, without extension.</param>
/// <param name="folder">Folder for the copies. All other folders in it are deleted.</param>
/// <param name="maxSize">Max size in bytes, packed and unpacked.</param>
public sealed class HostedFolder(string address, string folder, long maxSize = HostedFolder.DefaultMaxSize)
{
    public const long DefaultMaxSize = 64 * 1024 * 1024;

    private const string Incomplete = "unfinished";
    private const int HashLength = 64;

    /// <summary>The newest local copy; null if there is none.</summary>
    public string? LatestLocalCopy =>
        Directory.Exists(folder)
            ? Directory
                .EnumerateDirectories(folder)
                .Where(static copy => IsHash(Path.GetFileName(copy)))
                .MaxBy(Directory.GetLastWriteTimeUtc)
            : null;

    /// <summary>
    /// Returns the folder with the newest version, after downloading it if necessary. If that fails, returns the
    /// existing copy, or throws if there is none.
    /// </summary>
    public Task<string> Get(CancellationToken token = default) =>
        Frame.OnWorker(
            async () =>
            {
                var existing = LatestLocalCopy;
                try
                {
                    var hash = (await Download.Text(address + Archive.HashExtension, token)).ToLowerInvariant();
                    return !IsHash(hash) ? throw new InvalidDataException("The hash file is invalid")
                        : existing != null && Path.GetFileName(existing) == hash ? existing
                        : await Replace(hash);
                }
                catch (Exception exception) when (existing != null && exception is not OperationCanceledException)
                {
                    Log.Warning(
                        $"[Downloads] Failed to update {address}, using the existing copy: {exception.WithStackTrace()}"
                    );
                    return existing;
                }

                async Task<string> Replace(string hash)
                {
                    var archive = Path.Combine(folder, Incomplete + Archive.Extension);
                    var unpacked = Path.Combine(folder, Incomplete);
                    await Download.ToFile(address + Archive.Extension, archive, maxSize, null, token);
                    if (Archive.Hash(archive) != hash)
                    {
                        throw new InvalidDataException("The archive doesn't match its hash");
                    }

                    var copy = Path.Combine(folder, hash);
                    DeleteOtherCopies(except: existing);
                    Archive.Unpack(archive, unpacked, maxSize, token);
                    Files.MoveFolder(unpacked, copy);
                    File.Delete(archive);
                    DeleteOtherCopies(except: copy);
                    return copy;
                }
            },
            token
        );

    /// <summary>
    /// Reads the newest copy on a worker thread. If reading fails, the copy is considered damaged. It is then deleted,
    /// and the folder is downloaded again.
    /// </summary>
    public async Task<T> Read<T>(Func<string, T> read, CancellationToken token = default)
    {
        var copy = await Get(token);
        try
        {
            return await Frame.OnWorker(() => read(copy), token);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Log.Warning($"[Downloads] Failed to read the copy of {address}: {exception.WithStackTrace()}");
        }

        await Frame.OnWorker(() => DeleteOtherCopies(except: null), token);
        copy = await Get(token);
        return await Frame.OnWorker(() => read(copy), token);
    }

    /// <summary>
    /// Deletes all local copies except the given one. A copy that is still in use is deleted the next time.
    /// </summary>
    private void DeleteOtherCopies(string? except)
    {
        foreach (var previous in Directory.EnumerateDirectories(folder).Where(copy => copy != except).ToList())
        {
            try
            {
                Directory.Delete(previous, recursive: true);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"[Downloads] Failed to delete an old copy: {exception.Message}");
            }
        }
    }

    private static bool IsHash(string text) => text.Length == HashLength && text.All(char.IsAsciiHexDigitLower);
}
