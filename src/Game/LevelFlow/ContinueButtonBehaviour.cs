namespace Lexora.Configs;

/// <summary>The levels after which the win screen has a "Continue" button instead of closing by itself.</summary>
public enum ContinueButtonBehaviour
{
    DontShowAtAll,
    ShowInLastLevelBeforeLobby,
    ShowEveryLevel,
}
