namespace Lexora.Configs;

/// <summary>When the win screen offers to continue with the next level directly.</summary>
public enum ContinueButtonBehaviour
{
    DontShowAtAll,
    ShowInLastLevelBeforeLobby,
    ShowEveryLevel,
}
