/*
 * Mirrors the offer's active state onto a lobby button. Build assembles the button, its layered
 * art and this component; OnEnabled then subscribes to the service and applies the current state
 * at once. Refresh shows or hides the button, and a tap opens the popup as a manual opening. When
 * the timer ends, the service evaluates the offer again, and a change of state comes back through
 * Refresh.
 */
namespace Lexora.HolidayOffer;

/// <summary>The lobby button of the holiday offer, shown while the offer is active.</summary>
public sealed class HolidayOfferFloatingButton : Component
{
    private readonly VexTimer timer = new() { Auto = true };
    /// <summary>
    /// One picture per entry of the atlas list, in the same order, because Refresh pairs them by
    /// position.
    /// </summary>
    private readonly List<Picture> layers = [.. HolidayOfferAtlasConsts.Button.Select(static _ => new Picture())];

    private static HolidayOfferService Offer => HolidayOfferService.Instance;

    private LobbyButton LobbyButton => field ??= Get<LobbyButton>()!;

    public static SceneObject Build()
    {
        var view = new HolidayOfferFloatingButton();
        var lobbyButton = LobbyButton.Build("", LexoraKeys.OFFER, view.Clicked, view.timer);
        var picture = new SceneObject("Art") { Box.Square(100, Anchor.Top, 0, -18) };
        view.layers.ForEach(layer => picture.Add(new SceneObject("Layer") { layer }));
        lobbyButton.Add(picture);
        lobbyButton.Add(view);
        return lobbyButton;
    }

    // Re-evaluate the offer when its timer ends. If it ends while the machine is asleep, this happens right after
    // waking.
    protected override void OnCreated() => timer.OnTimerEnd += Offer.Evaluate;

    protected override void OnEnabled()
    {
        Subscribe(Refresh, on => Offer.OnActiveStateChanged += on, off => Offer.OnActiveStateChanged -= off);
        // The event is raised only on a change, so the present state has to be applied by hand.
        Refresh(Offer.IsActive);
    }

    private void Refresh(bool isActive)
    {
        LobbyButton.IsShown = isActive;
        if (!isActive)
        {
            timer.Uninitialize();
            return;
        }

        foreach (var (layer, sprite) in layers.Zip(HolidayOfferAtlasConsts.Button))
        {
            DLCArtBinder.BindSprite(Offer.EventID, layer, sprite, preserveSize: true);
        }

        LobbyButton.Set(LobbyButton.INSTANT, true);
        LobbyButton.Set(LobbyButton.UNLOCKED, true);
        LobbyButton.ShowTimeLeft(static () => Offer.TimeLeft);
    }

    private void Clicked() => Offer.ShowHolidayOfferPopup(isAuto: false);
}
