namespace OrreryGames.UI;

/// <summary>Base class of pointer handlers that can forward events to the objects below them.</summary>
public abstract class VexEventHandler : Component
{
    public bool Passthrough { get; init; }

    /// <summary>
    /// Forwards an event to the next object under the pointer that handles it. Skips handlers that also forward events.
    /// </summary>
    protected void PassOn<T>(PointerEvent pointer, Action<T> notify)
        where T : class
    {
        // Stop if this object was removed from the stage while it handled the event.
        if (!Passthrough || Object.Stage is not { } stage)
        {
            return;
        }

        var below = stage.Pointer.ObjectsAt(pointer.Position).Skip(1).Select(Pointer.HandlerOf<T>);
        var answering = below.FirstOrDefault(handler =>
            handler != null && handler != Object && handler.Get<VexEventHandler>() is not { Passthrough: true }
        );
        Pointer.Notify(answering, notify);
    }
}
