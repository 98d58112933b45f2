namespace Vex.Downloads;

/// <summary>
/// A folder of a host, which packs it into an archive beside its hash, and the copy of it on this machine. Each copy lies in a folder
/// named by its hash, and appears there whole or not at all.
/// </summary>
/// <param name="address">Of the archive, without extension.</param>
/// <param name="place">The folder for the copies; what else lies in it is deleted.</param>
/// <param name="largest">The most bytes that it may have, packed and unpacked.</param>
public sealed class HostedFolder(string address, string place, long largest = HostedFolder.DefaultMaxSize)
{
    public const long DefaultMaxSize = 64 * 1024 * 1024;

    private const string Unfinished = "unfinished";
    private const int HashLength = 64;

    /// <summary>The newest copy on this machine, if there is one.</summary>
    public string? LatestLocalCopy =>
        Directory.Exists(place)
            ? Directory
                .EnumerateDirectories(place)
                .Where(static copy => IsHash(Path.GetFileName(copy)))
                .MaxBy(Directory.GetLastWriteTimeUtc)
            : null;

    /// <summary>
    /// The folder with the newest copy, downloaded if the host has another one. While the host can't be reached, the copy that is there
    /// serves; without one the failure goes to the caller. The caller resumes where it was, as after any wait.
    /// </summary>
    public Task<string> Get(CancellationToken token = default) =>
        Frame.OnWorker(
            async () =>
            {
                var held = LatestLocalCopy;
                try
                {
                    var hash = (await Download.Text(address + Archive.HashExtension, token)).ToLowerInvariant();
                    return !IsHash(hash) ? throw new InvalidDataException("There is no hash")
                        : held != null && Path.GetFileName(held) == hash ? held
                        : await Replace(hash);
                }
                catch (Exception exception) when (held != null && exception is not OperationCanceledException)
                {
                    Log.Warning(
                        $"[Downloads] {address} can't be had, so the former copy serves: {exception.WithStackTrace()}"
                    );
                    return held;
                }

                async Task<string> Replace(string hash)
                {
                    var archive = Path.Combine(place, Unfinished + Archive.Extension);
                    var unpacked = Path.Combine(place, Unfinished);
                    await Download.ToFile(address + Archive.Extension, archive, largest, null, token);
                    if (Archive.Hash(archive) != hash)
                    {
                        throw new InvalidDataException("It isn't what its hash says");
                    }

                    var copy = Path.Combine(place, hash);
                    DeleteOtherCopies(except: held);
                    Archive.Unpack(archive, unpacked, largest, token);
                    Files.MoveFolder(unpacked, copy);
                    File.Delete(archive);
                    DeleteOtherCopies(except: copy);
                    return copy;
                }
            },
            token
        );

    /// <summary>Reads the newest copy, on another thread. One that can't be read is damaged: it goes, and the folder is fetched once more.</summary>
    public async Task<T> Read<T>(Func<string, T> read, CancellationToken token = default)
    {
        var copy = await Get(token);
        try
        {
            return await Frame.OnWorker(() => read(copy), token);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Log.Warning($"[Downloads] The copy of {address} is damaged: {exception.WithStackTrace()}");
        }

        await Frame.OnWorker(() => DeleteOtherCopies(except: null), token);
        copy = await Get(token);
        return await Frame.OnWorker(() => read(copy), token);
    }

    /// <summary>Deletes all other folders. One that is still read somewhere goes the next time.</summary>
    private void DeleteOtherCopies(string? except)
    {
        foreach (var previous in Directory.EnumerateDirectories(place).Where(copy => copy != except).ToList())
        {
            try
            {
                Directory.Delete(previous, recursive: true);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"[Downloads] A former copy can't be deleted: {exception.Message}");
            }
        }
    }

    private static bool IsHash(string text) => text.Length == HashLength && text.All(char.IsAsciiHexDigitLower);
}
