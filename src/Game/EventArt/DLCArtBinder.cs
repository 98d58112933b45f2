namespace Lexora.DLC;

/// <summary>Shows sprites from the art of events.</summary>
public static class DLCArtBinder
{
    private const string Tag = "[DLC]";

    /// <summary>Shows a sprite of an event. Returns false if it isn't available.</summary>
    /// <param name="preserveSize">
    /// Whether to keep the picture's size. Otherwise the picture takes the size of the sprite.
    /// </param>
    public static bool BindSprite(string? eventId, Picture? target, string spriteName, bool preserveSize)
    {
        var name = target?.Object.Name ?? "null";
        Log.Info(
            $"{Tag} BindSprite called | eventId: {eventId} | target: {name} | spriteName: {spriteName} | preserveSize: {preserveSize}"
        );
        if (target == null || string.IsNullOrWhiteSpace(spriteName) || string.IsNullOrWhiteSpace(eventId))
        {
            Log.Warning(
                $"{Tag} BindSprite aborted | invalid target/eventId/spriteName | eventId: {eventId} | target: {name} | spriteName: {spriteName}"
            );
            return false;
        }

        if (!DLCArtService.Instance.TryGetSprite(eventId, spriteName, out var sprite))
        {
            Log.Warning($"{Tag} BindSprite aborted | sprite not found | eventId: {eventId} | spriteName: {spriteName}");
            return false;
        }

        target.Name = sprite;
        Log.Info($"{Tag} BindSprite success | target: {name} | sprite: {sprite}");
        if (!preserveSize && Pictures.SizeOf(sprite) is { } size)
        {
            target.Box.Size = size;
            Log.Info($"{Tag} BindSprite SetNativeSize called | target: {name}");
        }

        return true;
    }

    /// <summary>
    /// Shows a sprite of an event of the given type. If there are several such events, uses the one with the highest
    /// priority.
    /// </summary>
    [Unused]
    public static bool BindSpriteByType(DLCEventType eventType, Picture? target, string spriteName, bool preserveSize)
    {
        if (DLCArtService.Instance.ResolveEventId(eventType) is { Length: > 0 } eventId)
        {
            return BindSprite(eventId, target, spriteName, preserveSize);
        }

        Log.Warning($"{Tag} BindSpriteByType aborted | no eventId resolved | eventType: {eventType}");
        return false;
    }

    [Unused]
    public static void BindSprites(
        string? eventId,
        IReadOnlyList<Picture?>? targets,
        string spriteName,
        bool preserveSize
    )
    {
        Log.Info(
            $"{Tag} BindSprites called | eventId: {eventId} | targetsCount: {targets?.Count ?? 0} | spriteName: {spriteName} | preserveSize: {preserveSize}"
        );
        if (targets is not { Count: > 0 })
        {
            Log.Warning(
                $"{Tag} BindSprites aborted | targets is null or empty | eventId: {eventId} | spriteName: {spriteName}"
            );
            return;
        }

        foreach (var target in targets)
        {
            BindSprite(eventId, target, spriteName, preserveSize);
        }
    }
}
