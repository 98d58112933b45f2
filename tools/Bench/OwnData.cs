namespace Lexora.Bench;

/// <summary>A data folder for as long as this lives, so that no player's progress is touched.</summary>
internal sealed class OwnData : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("lexora").FullName;

    public OwnData()
    {
        Files.DataFolder = folder;
        KeyValueStore.Current = new(Path.Combine(folder, "values.txt"));
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);
}
