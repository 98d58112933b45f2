/*
 * Connects one season event at a time with DLCArtService. EnsureReadyAsync registers the event
 * with preloading and waits for its art, and TryGetSprite and Release then use the remembered ID.
 * While no ID is remembered, TryGetSprite returns false and Release does nothing.
 */
using System.Diagnostics.CodeAnalysis;

namespace Lexora.SeasonEvent;

/// <summary>Provides the art of the current season event.</summary>
public sealed class DlcSeasonThemeArt : ISeasonThemeArt
{
    private string? _eventId;

    /// <summary>
    /// Loads the art and returns whether it is available within the timeout. Returns false early if loading fails.
    /// </summary>
    public async Task<bool> EnsureReadyAsync(SeasonEventDefinition? def, TimeSpan timeout, CancellationToken ct)
    {
        if (def == null || string.IsNullOrWhiteSpace(def.EventId) || string.IsNullOrWhiteSpace(def.CatalogKey))
        {
            return false;
        }

        // Set before the wait, so that Release can unregister the event even after a timeout or a
        // cancellation.
        _eventId = def.EventId;
        var loading = DLCArtService.Instance.Register(
            new()
            {
                eventId = def.EventId,
                eventType = DLCEventType.SeasonEvent,
                atlasCatalogKey = def.CatalogKey,
                preloadOnRegister = true,
            }
        );
        try
        {
            // The task also completes normally if loading fails, so IsReady decides. The download
            // receives neither the timeout nor the token, so it can still finish after this method
            // has returned false.
            return await Frame.Within(loading, timeout.TotalSeconds, ct) && DLCArtService.Instance.IsReady(def.EventId);
        }
        catch (OperationCanceledException)
        {
            return false;
        }
    }

    public bool TryGetSprite(string spriteName, [NotNullWhen(true)] out string? sprite)
    {
        sprite = null;
        return _eventId != null
            && spriteName.Length > 0
            && DLCArtService.Instance.TryGetSprite(_eventId, spriteName, out sprite);
    }

    public void Release()
    {
        if (_eventId != null)
        {
            DLCArtService.Instance.Unregister(_eventId);
            _eventId = null;
        }
    }
}
