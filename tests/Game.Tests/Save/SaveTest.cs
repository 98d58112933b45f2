namespace Lexora.Game.Tests.Save;

/// <summary>A game whose saves are real files in a folder of the test's own.</summary>
public abstract class SaveTest : StageTest, IDisposable
{
    private readonly OwnFiles files = new();

    protected static PlayerSave Save => PlayerSave.Instance;

    /// <summary>The file of the player's values.</summary>
    protected static string ValuesFile => Path.Combine(Files.DataFolder, "values.txt");

    protected int Writes { get; private set; }

    /// <summary>Starts the saves as a new run of the game does, with nothing but the files of the one before.</summary>
    protected void Start(ISaveService? cloud = null)
    {
        if (PlayerSave.Initialized)
        {
            Save.Object.DestroyNow();
        }

        files.OpenValues();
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

    /// <summary>Ends the game, and forgets all that the device knows.</summary>
    protected void LoseDevice()
    {
        Save.Object.DestroyNow();
        files.LoseValues();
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
