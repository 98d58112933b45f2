namespace Lexora.Game.Tests.Save;

/// <summary>Base class of tests that save the player's progress to real files in a temporary folder.</summary>
public abstract class SaveTest : StageTest, IDisposable
{
    private readonly TestFiles files = new();

    protected static PlayerSave Save => PlayerSave.Instance;

    /// <summary>The file of <see cref="KeyValueStore"/>, which contains the save.</summary>
    protected static string ValuesFile => Path.Combine(Files.DataFolder, "values.txt");

    /// <summary>Number of writes to the local and the cloud store since the last <see cref="Start"/>.</summary>
    protected int Writes { get; private set; }

    /// <summary>Restarts the save system, so that only the files of the previous session remain.</summary>
    protected void Start(ISaveService? cloud = null)
    {
        if (PlayerSave.Initialized)
        {
            Save.Object.DestroyNow();
        }

        files.ReloadValues();
        Save.Initialize(
            cloud ?? new NullSaveService(),
            new LocalStoreService("save"),
            new CloudSaveConfigs(),
            new LocalSaveConfigs()
        );
        Run();
        Writes = 0;
        PlayerSave.OnChange += () => Writes++;
    }

    /// <summary>Closes the save system and deletes its files, as on a new device.</summary>
    protected void LoseDevice()
    {
        Save.Object.DestroyNow();
        files.DeleteValues();
    }

    public new void Dispose()
    {
        try
        {
            base.Dispose();
        }
        finally
        {
            files.Dispose();
        }
    }
}
