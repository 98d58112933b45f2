namespace Lexora.Transition;

/// <summary>
/// Knows what keeps the stage busy. Whatever opens, flies or speaks of its own accord waits here until its turn has come, and nowhere
/// else; what the player asks for comes at once.
/// </summary>
public sealed class PresentationQueue : SceneSingleton<PresentationQueue>
{
    /// <summary>Seconds for which the cover of a change waits for what is to fill the screen behind it.</summary>
    private const double FullScreenContentTimeout = 1;

    private readonly List<PresentationPriority> waiting = [];
    private readonly List<SceneObject> blockingObjects = [];

    /// <summary>Steps at work, and those of them that only look on.</summary>
    private int running;
    private int passiveSteps;

    /// <summary>Whether something can still be seen that the player is done with: a popup with its answer, or the screen that he leaves.</summary>
    public static bool IsPreviousContentVisible =>
        TransitionScreen.Up is { IsRising: true } || PopUpsManager.FindOpen(static popUp => popUp.IsClosing) != null;

    /// <summary>Whether a lesson or a popup is open, or will be as soon as it is its turn.</summary>
    public bool IsPopUpOpenOrPending => PopUpsManager.PopUpOpen || waiting.Contains(PresentationPriority.PopUp);

    /// <summary>Whether popups come of their own accord at present. What opens while the player is only to look around was asked for.</summary>
    public bool IsShowingAutomaticPopUps => running > passiveSteps;

    /// <summary>Whether the next popup may come as soon as the open one has gone, and nothing else is to be seen before.</summary>
    public bool IsNextPopUpPending =>
        (IsShowingAutomaticPopUps || waiting.Contains(PresentationPriority.PopUp))
        && !IsBusyBefore(PresentationPriority.PopUp);

    /// <summary>Takes steps that may each open a popup and wait for its end, one after the other.</summary>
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
    /// Waits in the middle of a sequence for what the player sees happen, or for what may take long. It doesn't stay dark for that, and what
    /// the player opens meanwhile comes first.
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

    /// <summary>Waits until all that comes before has come and gone. Who goes on then begins at once: the next one looks again.</summary>
    public async Task Free(PresentationPriority turn, CancellationToken token)
    {
        waiting.Add(turn);
        try
        {
            while (FindBlockingPopUp(turn) is not null || IsBusy())
            {
                // A popup can stay for hours.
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

        // What opens takes whatever the player carries out of the hand.
        bool IsBusy() => IsBusyBefore(turn) || (turn == PresentationPriority.PopUp && Stage.Current!.Pointer.IsDown);
    }

    /// <summary>Keeps the stage busy until this has landed and is gone.</summary>
    public void BlockWhileActive(SceneObject thing) => blockingObjects.Add(thing);

    /// <summary>Waits until what fills the screen is there, so that a sinking cover shows that and nothing else.</summary>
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

    /// <summary>A lesson comes while the one before it goes, so that the board stays dark between them.</summary>
    private static PopUp? FindBlockingPopUp(PresentationPriority turn) =>
        PopUpsManager.FindOpen(popUp =>
            !(popUp is ITutorial && popUp.VirtuallyClosed) && (turn != PresentationPriority.Tiles || popUp.FillsScreen)
        );

    private bool IsFullScreenContentPending() =>
        waiting.Contains(PresentationPriority.FullScreen)
        || PopUpsManager.FindOpen(static popUp => popUp is { FillsScreen: true, IsOpening: true }) != null;

    private bool IsBusyBefore(PresentationPriority turn)
    {
        blockingObjects.RemoveAll(static thing => !thing.IsActiveInScene);
        return AdsManager.Instance.IsShowPending
            || waiting.Exists(other => other < turn)
            || (turn > PresentationPriority.FullScreen && TransitionScreen.Up != null)
            || (turn > PresentationPriority.Tiles && WordManager.Instance.AreTilesEntering)
            || (turn > PresentationPriority.Flight && blockingObjects.Count > 0);
    }
}
