namespace Lexora.DLC;

/// <summary>The art of one event, as far as it is here.</summary>
public sealed class DLCArtState(DLCEventDefinition definition)
{
    public DLCEventDefinition Definition { get; set; } = definition;

    public DLCArtLoadState LoadState { get; set; } = DLCArtLoadState.Registered;

    /// <summary>Ends the load that is under way, when nobody wants it any more.</summary>
    public CancellationTokenSource? Handle { get; set; }

    /// <summary>The load that was begun last, for everybody who waits for it.</summary>
    public Task Loading { get; set; } = Task.CompletedTask;

    public ArtPack? Pack { get; set; }

    public bool IsReady => LoadState == DLCArtLoadState.Ready && Pack != null;

    public bool IsLoading => LoadState == DLCArtLoadState.Loading;

    public bool HasFailed => LoadState == DLCArtLoadState.Failed;
}
