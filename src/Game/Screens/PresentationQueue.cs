namespace Lexora.Transition;

/// <summary>
/// Orders the popups, tutorials and animations that appear by themselves. Each one waits until the content before it
/// has finished. Popups that the player opens don't wait.
/// </summary>
public sealed class PresentationQueue : SceneSingleton<PresentationQueue>
{
    /// <summary>
    /// Maximum time in seconds for which a screen transition waits for a full-screen popup to open behind it.
    /// </summary>
    private const double FullScreenContentTimeout = 1;

    private readonly List<PresentationPriority> waiting = [];
    private readonly List<SceneObject> blockingObjects = [];

    /// <summary>
    /// Number of steps that are currently running. Each step belongs to a sequence of automatic popups.
    /// </summary>
    private int running;

    /// <summary>
    /// Number of running steps that currently don't show a popup, because they wait in <see cref="WaitUndimmed"/>.
    /// </summary>
    private int passiveSteps;

    /// <summary>Whether a closing popup or the screen that the player is leaving is still visible.</summary>
    public static bool IsPreviousContentVisible =>
        TransitionScreen.Up is { IsRising: true } || PopUpsManager.FindOpen(static popUp => popUp.IsClosing) != null;

    /// <summary>Whether a tutorial or a popup is open or waiting to open.</summary>
    public bool IsPopUpOpenOrPending => PopUpsManager.PopUpOpen || waiting.Contains(PresentationPriority.PopUp);

    /// <summary>
    /// Whether a sequence of automatic popups is running. False while the sequence waits in <see cref="WaitUndimmed"/>,
    /// because only the player can open popups then.
    /// </summary>
    public bool IsShowingAutomaticPopUps => running > passiveSteps;

    /// <summary>
    /// Whether an automatic popup opens as soon as the current popup is closed, without an animation in between.
    /// </summary>
    public bool IsNextPopUpPending =>
        (IsShowingAutomaticPopUps || waiting.Contains(PresentationPriority.PopUp))
        && !IsBusyBefore(PresentationPriority.PopUp);

    /// <summary>Runs a sequence of automatic popups. Each step can open a popup and wait until it is closed.</summary>
    public async Task RunInOrder(IEnumerable<Func<CancellationToken, Task>> steps, CancellationToken token)
    {
        foreach (var step in steps)
        {
            await Free(PresentationPriority.PopUp, token);
            running++;
            try
            {
                await step(token);
            }
            finally
            {
                running--;
            }

            token.ThrowIfCancellationRequested();
        }
    }

    /// <summary>
    /// Waits for an animation or a slow operation between the popups of a sequence. The background isn't dimmed meanwhile, and popups
    /// that the player opens come first.
    /// </summary>
    public async Task WaitUndimmed(Task end, CancellationToken token)
    {
        passiveSteps++;
        try
        {
            await end;
            await Free(PresentationPriority.PopUp, token);
        }
        finally
        {
            passiveSteps--;
        }
    }

    /// <summary>
    /// Waits until nothing with an earlier priority is visible or waiting. The caller must then start immediately, or
    /// the next content in the queue starts at the same time.
    /// </summary>
    public async Task Free(PresentationPriority turn, CancellationToken token)
    {
        waiting.Add(turn);
        try
        {
            while (FindBlockingPopUp(turn) is not null || IsBusy())
            {
                // A popup can stay open for hours, so wait for its end instead of checking every frame.
                await (
                    FindBlockingPopUp(turn)?.Finished
                    ?? Frame.Until(() => !IsBusy() || FindBlockingPopUp(turn) != null, token)
                );
                token.ThrowIfCancellationRequested();
            }
        }
        finally
        {
            waiting.Remove(turn);
        }

        // Popups also wait until the pointer is released, because they would interrupt a drag.
        bool IsBusy() => IsBusyBefore(turn) || (turn == PresentationPriority.PopUp && Stage.Current!.Pointer.IsDown);
    }

    /// <summary>Makes popups wait while a flying object is active.</summary>
    public void BlockWhileActive(SceneObject flyingObject) => blockingObjects.Add(flyingObject);

    /// <summary>
    /// Waits until a pending full-screen popup is open, so that the screen transition doesn't reveal the screen behind
    /// it.
    /// </summary>
    public async Task WhenScreenFilled(CancellationToken token)
    {
        if (IsFullScreenContentPending())
        {
            await Frame.Within(
                Frame.Until(() => !IsFullScreenContentPending(), token),
                FullScreenContentTimeout,
                token
            );
        }
    }

    /// <summary>
    /// Returns the open popup that must close before content of this priority can be shown, or null. Ignores tutorials
    /// that are already fading out.
    /// </summary>
    private static PopUp? FindBlockingPopUp(PresentationPriority turn) =>
        PopUpsManager.FindOpen(popUp =>
            !(popUp is ITutorial && popUp.VirtuallyClosed) && (turn != PresentationPriority.Tiles || popUp.FillsScreen)
        );

    private bool IsFullScreenContentPending() =>
        waiting.Contains(PresentationPriority.FullScreen)
        || PopUpsManager.FindOpen(static popUp => popUp is { FillsScreen: true, IsOpening: true }) != null;

    private bool IsBusyBefore(PresentationPriority turn)
    {
        blockingObjects.RemoveAll(static flyingObject => !flyingObject.IsActiveInScene);
        return AdsManager.Instance.IsShowPending
            || waiting.Exists(other => other < turn)
            || (turn > PresentationPriority.FullScreen && TransitionScreen.Up != null)
            || (turn > PresentationPriority.Tiles && WordManager.Instance.AreTilesEntering)
            || (turn > PresentationPriority.Flight && blockingObjects.Count > 0);
    }
}
