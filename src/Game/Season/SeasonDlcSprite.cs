namespace Lexora.SeasonEvent;

/// <summary>Shows a sprite of the event's art as soon as it is loaded.</summary>
public sealed class SeasonDlcSprite(string spriteName, bool preserveSize = true)
    : Component,
        IEventObserver<DLCArtReadyChangedEvent>
{
    private readonly string _spriteName = spriteName;
    private readonly bool _preserveSize = preserveSize;

    private Picture _image => field ??= Get<Picture>()!;

    /// <param name="placeholder">The picture that is shown until the event's art is loaded.</param>
    public static SceneObject Build(Box box, string spriteName, string placeholder = "") =>
        new(spriteName) { box, new Picture(placeholder), new SeasonDlcSprite(spriteName) };

    public void OnNotify(DLCArtReadyChangedEvent changed)
    {
        if (changed is { eventType: DLCEventType.SeasonEvent, isReady: true })
        {
            Bind();
        }
    }

    protected override void OnEnabled() => Bind();

    private void Bind()
    {
        if (SeasonEventManager.Instance is { IsThemeArtReady: true, EventId: { } eventId })
        {
            DLCArtBinder.BindSprite(eventId, _image, _spriteName, _preserveSize);
        }
    }
}
