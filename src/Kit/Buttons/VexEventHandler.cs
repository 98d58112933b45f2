namespace OrreryGames.UI;

/// <summary>Answers the pointer and can pass on what it hears to what lies below.</summary>
public abstract class VexEventHandler : Component
{
    public bool Passthrough { get; init; }

    /// <summary>Tells the first below that answers such events, past those that only pass them on.</summary>
    protected void PassOn<T>(PointerEvent pointer, Action<T> notify)
        where T : class
    {
        // The event itself may have taken the object away.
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
