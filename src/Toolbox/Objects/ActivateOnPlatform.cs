namespace Vex.Core.Utils;

/// <summary>Activates its object on the given platforms only.</summary>
public class ActivateOnPlatform : Component
{
    public List<Platform> activePlatforms = [];

    /// <summary>Desktops count as Android, because the game's content is made for Android.</summary>
    private const Platform Current = Platform.Android;

    public enum Platform
    {
        Android,
        IOS,
    }

    protected override void OnStarted() => Object.Active = activePlatforms.Contains(Current);
}
