namespace Lexora.DLC;

/// <summary>Loading state of an event's art.</summary>
public enum DLCArtLoadState
{
    None,
    Registered,
    Loading,
    Ready,
    Failed,
}
