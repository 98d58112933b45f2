namespace Skyloom.LocalStorage;

/// <summary>Stores binary data by key, each in a separate file in the program's data folder.</summary>
public interface IApplicationScopeStorage
{
    /// <summary>Returns 0 on success and -1 on failure.</summary>
    int Save(string key, byte[] data);

    /// <summary>Returns an empty array if nothing was saved, and null if the saved data can't be read.</summary>
    byte[]? LoadAsBytes(string key);

    /// <summary>Returns 0 if the key no longer exists, and -1 on failure.</summary>
    int Delete(string key);
}

public sealed class ApplicationScopeStorage(string folder) : IApplicationScopeStorage
{
    /// <summary>
    /// Held during a save. On a slow disk, a restarted client can save a key while the previous one still does.
    /// </summary>
    private static readonly Lock SaveLock = new();

    public int Save(string key, byte[] data) =>
        Try(
            "Save",
            key,
            path =>
            {
                lock (SaveLock)
                {
                    AtomicFile.Write(path, data);
                }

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

    private T Try<T>(string operation, string key, Func<string, T> work, T failure)
    {
        try
        {
            return work(PathOf(key));
        }
        catch (Exception exception)
        {
            SkyloomEngineLogging.Exception(exception, $"[AppScopeStorage] {operation} error for key '{key}': ");
            return failure;
        }
    }

    /// <summary>
    /// Returns the path of the key's file. Throws an exception if the key would lead to another folder.
    /// </summary>
    private string PathOf(string key) =>
        key.Contains("..", StringComparison.Ordinal) || key.AsSpan().ContainsAny(@"/\:")
            ? throw new ArgumentException("A key can't lead out of the data folder.")
            : Path.Combine(folder, key + ".bin");
}
