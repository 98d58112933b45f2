namespace Lexora.Services;

/// <summary>
/// Manages the debug panel, which is available to test users only, and shows the options for the current screen.
/// </summary>
public sealed class DebugService : SceneSingleton<DebugService>, IService, IEventObserver<ScreenTransitionEvent>
{
    private readonly List<IDebugOptions> activeOptions = [];
    private readonly MainMenuDebugOptions mainMenuOptions = new();
    private readonly InGameDebugOptions inGameOptions = new();
    private DebugPanel? panel;

    public event Action? OnInitialized;

    /// <summary>Never raised, because the initialization can't fail.</summary>
    public event Action? OnFailedToInitialize
    {
        add { }
        remove { }
    }

    public bool IsInitialized => panel != null;

    /// <summary>All current options. Those of the current screen come first.</summary>
    public IEnumerable<DebugOption> Options => activeOptions.SelectMany(static options => options.Options);

    /// <summary>Shows and logs the result of an option.</summary>
    public static void ShowMessage(string message)
    {
        Log.Info($"[DebugService] {message}");
        Instance.panel?.ShowMessage(message);
    }

    /// <summary>Shows that an option isn't available, and logs a warning.</summary>
    public static void ShowWarning(string message)
    {
        Log.Warning($"[DebugService] {message}");
        Instance.panel?.ShowMessage(message);
    }

    /// <summary>Shows and logs the error of an option that has failed.</summary>
    public static void ShowError(string message)
    {
        Log.Error($"[DebugService] {message}");
        Instance.panel?.ShowMessage(message);
    }

    public static void HidePanel() => Instance.panel?.Hide();

    public void Initialize()
    {
        if (IsInitialized)
        {
            return;
        }

        var view = DebugPanel.Build(() => Options);
        Object.Add(view);
        panel = view.Get<DebugPanel>();
        Add(new GlobalDebugOptions());
        Add(new ReminderDebugOptions());
        Add(new AdDebugOptions());
        Add(new DailyChallengesDebugOptions());
        Add(new DailyGoalsDebugOptions());
        Add(new WelcomeBackDebugOptions());
        Add(new SaveDebugOptions());
        OnInitialized?.Invoke();
    }

    public void OnNotify(ScreenTransitionEvent transition)
    {
        if (!IsInitialized)
        {
            return;
        }

        Remove(mainMenuOptions);
        Remove(inGameOptions);
        panel!.Title = "";
        switch (transition.screen)
        {
            case ScreenType.MainMenu:
                Add(mainMenuOptions);
                panel.Title = "Lobby";
                Log.Info("[DebugService] Main menu debug options enabled");
                break;
            case ScreenType.Gameplay:
                Add(inGameOptions);
                panel.Title = "Board";
                Log.Info("[DebugService] Gameplay debug options enabled");
                break;
            default:
                Log.Info("[DebugService] Context-specific debug options disabled");
                break;
        }

        Log.Info($"[DebugService] Screen transition to {transition.screen}");
    }

    private void Add(IDebugOptions options)
    {
        activeOptions.Insert(options is MainMenuDebugOptions or InGameDebugOptions ? 0 : activeOptions.Count, options);
        Log.Info($"[DebugService] Added option container: {options.GetType().Name}");
    }

    private void Remove(IDebugOptions options)
    {
        if (activeOptions.Remove(options))
        {
            Log.Info($"[DebugService] Removed option container: {options.GetType().Name}");
        }
    }
}
