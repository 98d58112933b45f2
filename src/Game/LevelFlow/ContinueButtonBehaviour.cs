namespace Lexora.Configs;

/// <summary>When a won level offers to go straight on to the next.</summary>
public enum ContinueButtonBehaviour
{
    DontShowAtAll,
    ShowInLastLevelBeforeLobby,
    ShowEveryLevel,
}
