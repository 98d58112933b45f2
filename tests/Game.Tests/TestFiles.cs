using System.Runtime.CompilerServices;

namespace Lexora.Game.Tests;

/// <summary>
/// Gives a test its own temporary data folder, content folder and settings. Restores the previous ones afterwards.
/// </summary>
internal sealed class TestFiles : IDisposable
{
    private readonly string data = Files.DataFolder;
    private readonly string content = Files.ContentFolder;
    private readonly Dictionary<string, string?> variables = [];

    public TestFiles()
    {
        // First run the static constructor that sets the default settings for all tests. Settings that a test overrides
        // are restored to these defaults afterwards.
        RuntimeHelpers.RunClassConstructor(typeof(TestGame).TypeHandle);
        Folder = Directory.CreateTempSubdirectory("lexora").FullName;
        Files.DataFolder = Path.Combine(Folder, "data");
        ReloadValues();
    }

    public string Folder { get; }

    /// <summary>Reloads the stored values, as at the next start of the game.</summary>
    public void ReloadValues()
    {
        KeyValueStore.Current.Finish();
        KeyValueStore.Current = new(Path.Combine(Files.DataFolder, "values.txt"));
    }

    /// <summary>Deletes the stored values, as on a new device.</summary>
    public void DeleteValues()
    {
        // Finish pending writes first, or they would recreate the files.
        KeyValueStore.Current.Finish();
        foreach (var file in Directory.GetFiles(Files.DataFolder, "values.txt*"))
        {
            File.Delete(file);
        }

        ReloadValues();
    }

    /// <summary>Creates a content folder with a single settings file, which contains the given JSON.</summary>
    public void WriteSettings<T>(string json)
    {
        Files.ContentFolder = Path.Combine(Folder, "content");
        Directory.CreateDirectory(Path.Combine(Files.ContentFolder, "settings"));
        File.WriteAllText(Path.Combine(Files.ContentFolder, "settings", $"{typeof(T).Name}.json"), json);
    }

    /// <summary>
    /// Overrides settings of a type with an environment variable. Applies to games that are started afterwards.
    /// </summary>
    public void OverrideSettings(Type settings, string json)
    {
        var variable = $"LEXORA_{settings.Name}";
        variables.TryAdd(variable, Environment.GetEnvironmentVariable(variable));
        Environment.SetEnvironmentVariable(variable, json);
    }

    /// <summary>
    /// Creates a content folder with links to all shipped files except one. Returns the path at which the test can
    /// create its own version of that file.
    /// </summary>
    public string ReplaceContent(params string[] part)
    {
        var shipped = Files.ContentFolder;
        var own = Files.ContentFolder = Path.Combine(Folder, "content");
        foreach (var name in part)
        {
            Directory.CreateDirectory(own);
            foreach (var other in Directory.GetFileSystemEntries(shipped).Where(path => Path.GetFileName(path) != name))
            {
                var link = Path.Combine(own, Path.GetFileName(other));
                _ = Directory.Exists(other)
                    ? Directory.CreateSymbolicLink(link, other)
                    : File.CreateSymbolicLink(link, other);
            }

            shipped = Path.Combine(shipped, name);
            own = Path.Combine(own, name);
        }

        return own;
    }

    /// <summary>
    /// Simulates a killed process: discards everything that the game writes or sends to the backend while it closes.
    /// Changes made in the last frame are lost too, because they are saved in the next one.
    /// </summary>
    public void Kill(TestGame game)
    {
        // Wait for the backend, which may still be writing files on another thread.
        game.Screen.BeforeFrame!();
        KeyValueStore.Current.Finish();
        var written = AllFiles()
            .ToDictionary(
                static path => path,
                static path =>
                {
                    try
                    {
                        return File.ReadAllBytes(path);
                    }
                    catch (IOException)
                    {
                        // Skip an unfinished download, which can't be read.
                        return null;
                    }
                }
            );

        game.Dispose();
        Frame.WaitForWorkers();
        KeyValueStore.Current.Finish();
        foreach (var path in AllFiles().Where(path => !written.ContainsKey(path)))
        {
            File.Delete(path);
        }

        foreach (var (path, bytes) in written)
        {
            if (bytes != null)
            {
                // Recreate the folder: the game may have moved it after unpacking a download.
                Directory.CreateDirectory(Path.GetDirectoryName(path)!);
                File.WriteAllBytes(path, bytes);
            }
        }

        ReloadValues();

        static string[] AllFiles() => Directory.GetFiles(Files.DataFolder, "*", SearchOption.AllDirectories);
    }

    public void Dispose()
    {
        // Wait for work that still uses the data folder: downloads that are being unpacked, and the player's ID, which the
        // backend client saves in the background. Otherwise, the next test would get the errors of this work.
        Frame.WaitForWorkers();
        (SkyloomService.Instance?.SDK as Skyloom.SkyloomSdk)?.Requests.PendingSave.Wait();
        Files.DataFolder = data;
        Files.ContentFolder = content;
        foreach (var (variable, value) in variables)
        {
            Environment.SetEnvironmentVariable(variable, value);
        }

        ReloadValues();
        Directory.Delete(Folder, recursive: true);
    }
}
