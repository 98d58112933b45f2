namespace Vex.Services;

/// <summary>Knows how far the start of the game has come, and who plays.</summary>
public sealed class ServicesController : SceneSingleton<ServicesController>
{
    private const string FirstLaunchKey = "is_first_launch";

    /// <summary>Raised whenever one more service is there.</summary>
    public event Action? OnServiceLoaded;

    public LoadedServices LoadedServices { get; private set; }

    /// <summary>Absent as long as there are no bonus levels.</summary>
    public IBonusLevelService? BonusLevelService { get; init; }

    /// <summary>Whether the player is one of the makers.</summary>
    public bool IsTestUser { get; set; }

    /// <summary>Whether the game has never come as far as its first level on this device.</summary>
    public static bool IsFirstLaunch
    {
        get => KeyValueStore.Current.GetInt(FirstLaunchKey, 1) == 1;
        set
        {
            KeyValueStore.Current.Set(FirstLaunchKey, value ? 1 : 0);
            KeyValueStore.Current.Flush();
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        NetworkManager.Initialize();
    }

    public void Loaded(LoadedServices services)
    {
        LoadedServices |= services;
        OnServiceLoaded?.Invoke();
    }
}
