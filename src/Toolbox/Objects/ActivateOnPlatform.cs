namespace Vex.Core.Utils;

/// <summary>Shows its object on some platforms alone.</summary>
public class ActivateOnPlatform : Component
{
    public List<Platform> activePlatforms = [];

    /// <summary>The platform that the game is made for, whatever it runs on.</summary>
    private const Platform Current = Platform.Android;

    public enum Platform
    {
        Android,
        IOS,
    }

    protected override void OnStarted() => Object.Active = activePlatforms.Contains(Current);
}
