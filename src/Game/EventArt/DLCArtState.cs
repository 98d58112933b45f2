namespace Lexora.DLC;

/// <summary>Loading state and art of one event.</summary>
public sealed class DLCArtState(DLCEventDefinition definition)
{
    public DLCEventDefinition Definition { get; set; } = definition;

    public DLCArtLoadState LoadState { get; set; } = DLCArtLoadState.Registered;

    /// <summary>Cancels the running download.</summary>
    public CancellationTokenSource? Handle { get; set; }

    /// <summary>The last load operation, shared by all callers.</summary>
    public Task Loading { get; set; } = Task.CompletedTask;

    public ArtPack? Pack { get; set; }

    public bool IsReady => LoadState == DLCArtLoadState.Ready && Pack != null;

    public bool IsLoading => LoadState == DLCArtLoadState.Loading;

    public bool HasFailed => LoadState == DLCArtLoadState.Failed;
}
