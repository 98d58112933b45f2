using System.Diagnostics.CodeAnalysis;

namespace OrreryGames.PopUps;

/// <content>Finds open popups and those kept for reuse. A popup counts as open as long as it is visible.</content>
public static partial class PopUpsManager
{
    /// <summary>The popups that accept input, from bottom to top.</summary>
    private static IEnumerable<PopUp> InteractablePopUps =>
        canvases
            .SelectMany(static canvas => canvas.Object.Children)
            .Select(static child => child.Get<PopUp>())
            .OfType<PopUp>()
            .Where(static popUp => popUp is { IsActiveAndEnabled: true, InputEnabled: true });

    /// <summary>
    /// Returns the object that Enter and Space click until the player has used an arrow key. In the topmost popup, this
    /// is the only yellow button without a price, or the popup itself if a click anywhere continues. Without a popup,
    /// it is the lobby's play button. A full-screen ad covers all of them, so its own button comes first.
    /// </summary>
    internal static SceneObject? FindDefaultButton() =>
        Stage.Current!.FindAll<FullscreenAdView>().FirstOrDefault(static view => view.IsOpen) is { } ad
            ? ad.DefaultButton
        : InteractablePopUps.LastOrDefault()?.Object is not { } open
            ? Stage.Current!.FindAll<PlayButton>().FirstOrDefault()?.Object
        : open.FindAll<TapToContinueLabel>().FirstOrDefault() is { } line
            ? Pointer.HandlerOf<IPointerClick>(line.Object)
        : open.FindAll<Button>()
            .Where(static button =>
                button is { Interactable: true, HasPrice: false } && button.Style == SurfaceStyle.Sun
            )
            .ToList()
            is [var answer]
            ? answer.Object
        : null;

    /// <summary>Whether the game has to wait for a popup.</summary>
    public static bool PopUpOpen => pool.Exists(IsBlocking);

    /// <summary>Completes when the game no longer has to wait for any popup.</summary>
    public static Task WhenAllClosed(CancellationToken token) => WhenAllClosed(IsBlocking, token);

    /// <summary>Completes when no matching popup is visible.</summary>
    internal static async Task WhenAllClosed(Predicate<PopUp> isMatch, CancellationToken token)
    {
        while (FindOpen(isMatch) is { } open)
        {
            await open.Finished;
            token.ThrowIfCancellationRequested();
        }
    }

    /// <summary>
    /// Whether any popup is visible. Unlike <see cref="PopUpOpen"/>, this includes messages for which the game doesn't
    /// wait.
    /// </summary>
    internal static bool IsAnyVisible => PopUpOpen || CurrentPopUp is { IsActiveAndEnabled: true };

    /// <summary>
    /// Finds the popup that was opened last, even if it has closed since. Use <see cref="IsAnyVisible"/> to check
    /// whether a popup is visible.
    /// </summary>
    [Unused]
    public static bool IsAnyOpen([NotNullWhen(true)] out PopUp? popUp) => (popUp = CurrentPopUp) != null;

    /// <summary>Returns the lowest visible popup that matches.</summary>
    internal static PopUp? FindOpen(Predicate<PopUp> isMatch) =>
        pool.Find(popUp => popUp.IsActiveAndEnabled && isMatch(popUp));

    public static bool IsOpen(PopUpType popUpType, [NotNullWhen(true)] out PopUp? popUp) =>
        IsOpen(Is(popUpType), out popUp);

    /// <summary>Whether a popup of the same class is open.</summary>
    [Unused]
    public static bool IsOpen(PopUp popUp, [NotNullWhen(true)] out PopUp? popUpOut) =>
        IsOpen(Is(popUp.GetType()), out popUpOut);

    [Unused]
    public static bool IsOpen(string name, [NotNullWhen(true)] out PopUp? popUp) => IsOpen(Is(name), out popUp);

    public static bool IsOpen<T>()
        where T : PopUp => IsOpen<T>(out _);

    public static bool IsOpen<T>([NotNullWhen(true)] out T? popUp)
        where T : PopUp
    {
        var isOpen = IsOpen(Is(typeof(T)), out var open);
        popUp = (T?)open;
        return isOpen;
    }

    public static bool CanOpen(PopUpType popUpType) => CanOpen(Is(popUpType));

    [Unused]
    public static bool CanOpen(string name) => CanOpen(Is(name));

    /// <summary>Whether a popup of this class can be opened.</summary>
    [Unused]
    public static bool CanOpen(PopUp popUp) => CanOpen(Is(popUp.GetType()));

    /// <param name="popUp">The open popup of this class, or null.</param>
    public static bool CanOpen<T>(out T? popUp)
        where T : PopUp => !IsOpen(out popUp) || popUp.CanHaveMultiple;

    /// <summary>Returns a closed popup that can be reused, or null.</summary>
    public static PopUp? GetPopUp(PopUpType popUpType) => GetPopUps(popUpType).FirstOrDefault();

    /// <inheritdoc cref="GetPopUp(PopUpType)"/>
    [Unused]
    public static PopUp? GetPopUp(string name) => GetPopUps(name).FirstOrDefault();

    /// <inheritdoc cref="GetPopUp(PopUpType)"/>
    [Unused]
    public static T? GetPopUp<T>()
        where T : PopUp => GetPopUps<T>().FirstOrDefault();

    public static IEnumerable<PopUp> GetPopUps(PopUpType popUpType) => Idle(Is(popUpType));

    [Unused]
    public static IEnumerable<PopUp> GetPopUps(string name) => Idle(Is(name));

    [Unused]
    public static IEnumerable<T> GetPopUps<T>()
        where T : PopUp => Idle(Is(typeof(T))).Cast<T>();

    private static bool IsBlocking(PopUp popUp) => popUp is { IsActiveAndEnabled: true, VirtuallyClosed: false };

    private static Predicate<PopUp> Is(PopUpType type) => popUp => popUp.Type == type;

    private static Predicate<PopUp> Is(string name) => popUp => popUp.Object.Name == name;

    private static Predicate<PopUp> Is(Type exactly) => popUp => popUp.GetType() == exactly;

    private static bool IsOpen(Predicate<PopUp> isMatch, [NotNullWhen(true)] out PopUp? open) =>
        (open = FindOpen(isMatch)) != null;

    private static bool CanOpen(Predicate<PopUp> isMatch) => !IsOpen(isMatch, out var open) || open.CanHaveMultiple;

    private static IEnumerable<PopUp> Idle(Predicate<PopUp> isMatch) =>
        pool.Where(popUp => !popUp.Object.Active && isMatch(popUp));
}
