using System.Runtime.CompilerServices;

namespace Lexora.Game.Tests;

/// <summary>Folders and settings of the test's own in place of the player's and the shipped ones.</summary>
internal sealed class OwnFiles : IDisposable
{
    private readonly string data = Files.DataFolder;
    private readonly string content = Files.ContentFolder;
    private readonly Dictionary<string, string?> variables = [];

    public OwnFiles()
    {
        // What holds for all played games must be set first: a setting that is laid over comes back to it.
        RuntimeHelpers.RunClassConstructor(typeof(PlayedGame).TypeHandle);
        Folder = Directory.CreateTempSubdirectory("lexora").FullName;
        Files.DataFolder = Path.Combine(Folder, "data");
        OpenValues();
    }

    public string Folder { get; }

    /// <summary>Reads the stored values anew, as the next start of the game does.</summary>
    public void OpenValues()
    {
        KeyValueStore.Current.Finish();
        KeyValueStore.Current = new(Path.Combine(Files.DataFolder, "values.txt"));
    }

    /// <summary>Deletes the stored values, as on a new device.</summary>
    public void LoseValues()
    {
        // What is still on its way to the disk would come after the deletion.
        KeyValueStore.Current.Finish();
        foreach (var file in Directory.GetFiles(Files.DataFolder, "values.txt*"))
        {
            File.Delete(file);
        }

        OpenValues();
    }

    /// <summary>Makes this the only settings file of the game.</summary>
    public void WriteSettings<T>(string json)
    {
        Files.ContentFolder = Path.Combine(Folder, "content");
        Directory.CreateDirectory(Path.Combine(Files.ContentFolder, "settings"));
        File.WriteAllText(Path.Combine(Files.ContentFolder, "settings", $"{typeof(T).Name}.json"), json);
    }

    /// <summary>Lays a text over the settings of one kind, as the environment can, from the next game on.</summary>
    public void LayOver(Type settings, string json)
    {
        var variable = $"LEXORA_{settings.Name}";
        variables.TryAdd(variable, Environment.GetEnvironmentVariable(variable));
        Environment.SetEnvironmentVariable(variable, json);
    }

    /// <summary>Lays out all that is shipped but one part, which is the test's to write. Gives its path.</summary>
    public string ReplaceContent(params string[] part)
    {
        var (shipped, own) = (Files.ContentFolder, Files.ContentFolder = Path.Combine(Folder, "content"));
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

            (shipped, own) = (Path.Combine(shipped, name), Path.Combine(own, name));
        }

        return own;
    }

    /// <summary>
    /// Ends a game as a killed process does: nothing that it writes or tells the backend while it closes counts. What has changed in the
    /// last frame alone is lost as well, since the next one would have written it.
    /// </summary>
    public void Kill(PlayedGame game)
    {
        // The backend gives its files new names while it writes them.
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
                        // A download waits for the rest.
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
                // What was being unpacked may have gone to its place since.
                Directory.CreateDirectory(Path.GetDirectoryName(path)!);
                File.WriteAllBytes(path, bytes);
            }
        }

        OpenValues();

        static string[] AllFiles() => Directory.GetFiles(Files.DataFolder, "*", SearchOption.AllDirectories);
    }

    public void Dispose()
    {
        // A game that has ended may still be unpacking what it downloaded.
        Frame.WaitForWorkers();
        (Files.DataFolder, Files.ContentFolder) = (data, content);
        foreach (var (variable, value) in variables)
        {
            Environment.SetEnvironmentVariable(variable, value);
        }

        OpenValues();
        try
        {
            Directory.Delete(Folder, recursive: true);
        }
        catch (IOException)
        {
            // After a short test an identity may still be on its way to the disk.
            Thread.Sleep(500);
            Directory.Delete(Folder, recursive: true);
        }
    }
}
