namespace Lexora.DLC;

/// <summary>How far the art of an event is loaded.</summary>
public enum DLCArtLoadState
{
    None,
    Registered,
    Loading,
    Ready,
    Failed,
}
