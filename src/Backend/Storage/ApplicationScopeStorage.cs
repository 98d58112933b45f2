namespace Skyloom.LocalStorage;

/// <summary>Bytes under keys, each in a file of its own in the program's data folder.</summary>
public interface IApplicationScopeStorage
{
    /// <summary>0 when it was saved, -1 when not.</summary>
    int Save(string key, byte[] data);

    /// <summary>No bytes when nothing was saved; null when something was but can't be read.</summary>
    byte[]? LoadAsBytes(string key);

    /// <summary>0 when there is nothing under the key any more, -1 when that failed.</summary>
    int Delete(string key);
}

public sealed class ApplicationScopeStorage(string folder) : IApplicationScopeStorage
{
    public int Save(string key, byte[] data) =>
        Try(
            "Save",
            key,
            path =>
            {
                AtomicFile.Write(path, data);
                return 0;
            },
            -1
        );

    public byte[]? LoadAsBytes(string key) =>
        Try("Load", key, path => File.Exists(path) ? File.ReadAllBytes(path) : [], null);

    public int Delete(string key) =>
        Try(
            "Delete",
            key,
            path =>
            {
                File.Delete(path);
                return 0;
            },
            -1
        );

    private T Try<T>(string what, string key, Func<string, T> work, T failure)
    {
        try
        {
            return work(PathOf(key));
        }
        catch (Exception exception)
        {
            SkyloomEngineLogging.Error($"[AppScopeStorage] {what} error for key '{key}': {exception}");
            return failure;
        }
    }

    /// <summary>A key is the name of a file, never a way to another folder.</summary>
    private string PathOf(string key) =>
        key.Contains("..", StringComparison.Ordinal) || key.AsSpan().ContainsAny(@"/\:")
            ? throw new ArgumentException("A key can't lead out of the data folder.")
            : Path.Combine(folder, key + ".bin");
}
