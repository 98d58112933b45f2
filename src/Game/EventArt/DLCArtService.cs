/*
 * Keeps one state per registered event and takes its art from download to removal. Register stores
 * a definition and may start Preload, which runs LoadAtlas. That downloads a pack, adds its
 * sprites to Pictures under names that start with the event ID, and notifies observers.
 * TryGetSprite hands out these names, not image data. Unregister and OnDestroyed cancel a running
 * download and take the sprites out of Pictures again. The Handle of a state tells a load whether
 * it still counts, so code that ends a load must clear it.
 */
using System.Diagnostics.CodeAnalysis;

namespace Lexora.DLC;

/// <summary>
/// Downloads the art of events, because it isn't shipped with the game. Provides its sprites, and unloads them when the
/// event ends.
/// </summary>
public sealed class DLCArtService : SceneSingleton<DLCArtService>
{
    private const string Tag = "[DLC]";

    /// <summary>The registered events, in the order of their registration.</summary>
    private readonly OrderedDictionary<string, DLCArtState> statesByEventId = [];

    private static string ArtFolder => Path.Combine(Files.DataFolder, "art");

    /// <summary>
    /// Registers an event, and preloads its art if the definition enables this. If the event is already registered,
    /// replaces its definition.
    /// </summary>
    public Task Register(DLCEventDefinition? definition)
    {
        Log.Info($"{Tag} RegisterDefinition called | eventId: {definition?.eventId}");
        // The pattern also rejects null. A valid definition has a nonblank ID and key, and a type
        // other than Unknown.
        if (definition is not { IsValid: true })
        {
            Log.Warning($"{Tag} RegisterDefinition aborted | definition is null or invalid");
            return Task.CompletedTask;
        }

        if (statesByEventId.TryGetValue(definition.eventId, out var known))
        {
            // The state object stays, with its pack and load state, so Preload still skips an
            // event that is loading or ready. The event also keeps its place in the order of
            // registration.
            known.Definition = definition;
        }
        else
        {
            statesByEventId.Add(definition.eventId, new(definition));
        }

        Log.Info(
            $"{Tag} RegisterDefinition {(known == null ? "success" : "updated")} | eventId: {definition.eventId} | eventType: {definition.eventType} "
                + $"| priority: {definition.priority} | key: {definition.atlasCatalogKey}"
        );
        // Without preloading, the returned task is complete at once, so its completion doesn't
        // mean that the art is ready.
        return definition.preloadOnRegister ? Preload(definition.eventId) : Task.CompletedTask;
    }

    /// <summary>Removes an event and unloads its art.</summary>
    public void Unregister(string? eventId)
    {
        Log.Info($"{Tag} UnregisterDefinition called | eventId: {eventId}");
        if (string.IsNullOrEmpty(eventId))
        {
            Log.Warning($"{Tag} UnregisterDefinition aborted | eventId is null or empty");
            return;
        }

        // Unload finds the state through the dictionary, so it must run before the removal. For an
        // unknown ID it does nothing, and the log then reports False.
        Unload(eventId);
        Log.Info($"{Tag} UnregisterDefinition removed: {statesByEventId.Remove(eventId)} | eventId: {eventId}");
    }

    [Unused]
    public bool IsRegistered(string eventId) => statesByEventId.ContainsKey(eventId);

    [Unused]
    public bool TryGetDefinition(string eventId, [NotNullWhen(true)] out DLCEventDefinition? definition) =>
        (definition = statesByEventId.GetValueOrDefault(eventId)?.Definition) != null;

    /// <summary>
    /// An unknown event gives null here, which isn't equal to true, so the result is false instead
    /// of an exception.
    /// </summary>
    public bool IsReady(string eventId) => statesByEventId.GetValueOrDefault(eventId)?.IsReady == true;

    /// <summary>Whether the last attempt to load the event's art failed.</summary>
    public bool HasFailed(string eventId) => statesByEventId.GetValueOrDefault(eventId)?.HasFailed == true;

    /// <summary>Returns the colors of the event's scenery, or null if its art isn't loaded or has none.</summary>
    public Mode? GetMode(string eventId) => statesByEventId.GetValueOrDefault(eventId)?.Pack?.Mode;

    [Unused]
    public string? ResolveEventId(DLCEventType eventType)
    {
        // The sort is stable and the values come in the order of registration, so the earliest
        // event wins a tie. With priorities 5, 9 and 9, the second event is returned.
        var definition = statesByEventId
            .Values.Select(static state => state.Definition)
            .Where(definition => definition.IsValid && definition.eventType == eventType)
            .OrderByDescending(static definition => definition.priority)
            .FirstOrDefault();
        Log.Info($"{Tag} ResolveDefinition | eventType: {eventType} | result: {definition?.eventId}");
        return definition?.eventId;
    }

    [Unused]
    public Task PreloadByType(DLCEventType eventType)
    {
        if (ResolveEventId(eventType) is { } eventId)
        {
            return Preload(eventId);
        }

        Log.Warning($"{Tag} LoadAtlas aborted | no definition found | eventType: {eventType}");
        return Task.CompletedTask;
    }

    /// <summary>
    /// Loads an event's art, once for all callers. A <see cref="DLCArtReadyChangedEvent"/> is sent at the end.
    /// </summary>
    public Task Preload(string eventId)
    {
        if (statesByEventId.GetValueOrDefault(eventId) is not { } state)
        {
            Log.Warning($"{Tag} LoadAtlas aborted | no state/definition found | eventId: {eventId}");
            return Task.CompletedTask;
        }

        // Only these two states skip the load. After a failure the state is Failed, so another
        // call tries the download again.
        if (state.IsLoading || state.IsReady)
        {
            Log.Info(
                $"{Tag} LoadAtlas skipped | already {(state.IsLoading ? "loading" : "ready")} | eventId: {eventId}"
            );
            return state.Loading;
        }

        // LoadAtlas sets the state to Loading before it first awaits. A later call therefore finds
        // the load running and gets this same task.
        return state.Loading = LoadAtlas(eventId, state);
    }

    /// <param name="sprite">The name under which the sprite is registered as a picture.</param>
    public bool TryGetSprite(string? eventId, string? spriteName, [NotNullWhen(true)] out string? sprite)
    {
        sprite = null;
        if (string.IsNullOrEmpty(eventId) || string.IsNullOrEmpty(spriteName))
        {
            Log.Warning(
                $"{Tag} TryGetSprite aborted | {(string.IsNullOrEmpty(eventId) ? "eventId is null or empty" : $"spriteName is null or empty | eventId: {eventId}")}"
            );
            return false;
        }

        if (statesByEventId.GetValueOrDefault(eventId) is not { } state)
        {
            Log.Warning($"{Tag} TryGetSprite aborted | no state found | eventId: {eventId}");
            return false;
        }

        if (!state.IsReady)
        {
            Log.Warning(
                $"{Tag} TryGetSprite aborted | atlas not ready | eventId: {eventId} | spriteName: {spriteName} | loadState: {state.LoadState}"
            );
            return false;
        }

        // IsReady has already checked that Pack isn't null.
        sprite = state.Pack!.Sprites.Has(spriteName) ? GetPictureName(eventId, spriteName) : null;
        Log.Info(
            $"{Tag} TryGetSprite {(sprite != null ? "success" : "failed | sprite not found in atlas")} | eventId: {eventId} | spriteName: {spriteName}"
        );
        return sprite != null;
    }

    /// <summary>
    /// Releases the states directly instead of through Unload, so no events are sent while the
    /// scene is being destroyed.
    /// </summary>
    protected override void OnDestroyed()
    {
        Log.Info($"{Tag} Closing | events: {statesByEventId.Count}");
        foreach (var state in statesByEventId.Values)
        {
            Release(state);
        }

        statesByEventId.Clear();
    }

    /// <summary>
    /// LoadAtlas, TryGetSprite and Release must build the same name, or sprites would not be found
    /// or removed. The prefix keeps equal sprite names of different events apart: "star" of event
    /// "spring" becomes "spring/star".
    /// </summary>
    private static string GetPictureName(string eventId, string spriteName) => $"{eventId}/{spriteName}";

    /// <summary>Downloads and reads the art pack with this key.</summary>
    private static async Task<ArtPack> Load(string key, CancellationToken token)
    {
        // Complete in a later frame even if the host responds at once, so that callers always receive the result
        // asynchronously.
        await Frame.Next(token);
        // The exception for an unusable key is caught in LoadAtlas, which logs it and reports the
        // load as failed.
        var place = Files.ResolveInside(ArtFolder, key)
            ?? throw new InvalidDataException($"'{key}' is no place for art");
        return await new HostedFolder(URLBuilder.BuildDlcUrl("prod") + key, place).Read(ArtPack.Read, token);
    }

    /// <summary>
    /// Exceptions from the download don't reach the caller: the task also completes normally after
    /// a failure or a cancellation. Callers have to ask IsReady or HasFailed for the outcome.
    /// </summary>
    private async Task LoadAtlas(string eventId, DLCArtState state)
    {
        // Read before the first await, because Register can replace the definition during the
        // download.
        var key = state.Definition.atlasCatalogKey;
        Log.Info($"{Tag} LoadAtlas started | eventId: {eventId} | key: {key}");
        state.LoadState = DLCArtLoadState.Loading;
        // The download stops when Release cancels this source or when the service is destroyed.
        // The local variable is kept to recognize this load after the await.
        var request = state.Handle = CancellationTokenSource.CreateLinkedTokenSource(Destruction);
        ArtPack? pack = null;
        try
        {
            pack = await Load(key, request.Token);
        }
        catch (Exception exception)
            when (exception is not OperationCanceledException || !request.IsCancellationRequested)
        {
            // A cancellation that this request didn't ask for, such as a timeout within the
            // download, also counts as a failure and is logged here. A requested one goes to the
            // silent catch below.
            Log.Warning($"{Tag} LoadAtlas threw | eventId: {eventId} | key: {key} | {exception.Message}");
        }
        catch (OperationCanceledException) { }

        // Release sets Handle to null, so the comparison fails for a load that was released while
        // it was waiting. No state owns its pack then, so it has to be unloaded here.
        if (state.Handle != request)
        {
            // The event has been unregistered in the meantime. Don't report the result.
            pack?.Sprites.Unload();
            return;
        }

        state.Handle = null;
        if (pack != null)
        {
            // The pack and the pictures must be in place before Change sends the event, because
            // observers may ask for sprites right in their handler.
            state.Pack = pack;
            foreach (var name in pack.Sprites.Names)
            {
                Pictures.Add(GetPictureName(eventId, name), pack.Sprites, name);
            }

            // Not awaited, so the art is reported as ready without waiting for this task.
            pack.Sprites.UnloadWhenUnused().Forget();
        }

        Change(eventId, state, pack != null ? DLCArtLoadState.Ready : DLCArtLoadState.Failed);
        Log.Info(
            $"{Tag} LoadAtlas completed | eventId: {eventId} | sprites: {pack?.Sprites.Names.Count() ?? 0} | loadState: {state.LoadState}"
        );
    }

    private void Unload(string eventId)
    {
        if (statesByEventId.GetValueOrDefault(eventId) is { } state)
        {
            Release(state);
            Log.Info($"{Tag} UnloadAtlas released handle | eventId: {eventId}");
            Change(eventId, state, DLCArtLoadState.Registered);
        }
    }

    /// <summary>
    /// Clears the fields before it cancels, because Cancel can run the rest of LoadAtlas at once,
    /// and that compares Handle. Does nothing more for a state with neither a pack nor a running
    /// load.
    /// </summary>
    private static void Release(DLCArtState state)
    {
        var pack = state.Pack;
        var load = state.Handle;
        state.Pack = null;
        state.Handle = null;
        load?.Cancel();
        // The names are removed before the pack is unloaded, so that Pictures has no entries for
        // unloaded sprites.
        foreach (var name in pack?.Sprites.Names ?? [])
        {
            Pictures.Remove(GetPictureName(state.Definition.eventId, name));
        }

        pack?.Sprites.Unload();
    }

    private static void Change(string eventId, DLCArtState state, DLCArtLoadState loadState)
    {
        // Must be set first, since IsReady in the event below is computed from it.
        state.LoadState = loadState;
        EventManager.Instance.Notify(
            new DLCArtReadyChangedEvent(
                eventId,
                state.Definition.eventType,
                loadState,
                state.IsReady,
                state.Definition.atlasCatalogKey
            )
        );
    }
}
