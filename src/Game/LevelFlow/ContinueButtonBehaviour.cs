namespace Lexora.Configs;

/// <summary>The levels after which the win screen has a button that starts the next level directly.</summary>
public enum ContinueButtonBehaviour
{
    DontShowAtAll,
    ShowInLastLevelBeforeLobby,
    ShowEveryLevel,
}
