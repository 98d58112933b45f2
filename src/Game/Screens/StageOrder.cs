namespace Lexora.Transition;

/// <summary>
/// Knows what keeps the stage busy. Whatever opens, flies or speaks of its own accord waits here until its turn has come, and nowhere
/// else; what the player asks for comes at once.
/// </summary>
public sealed class StageOrder : SceneSingleton<StageOrder>
{
    /// <summary>Seconds for which the cover of a change waits for what is to fill the screen behind it.</summary>
    private const double Patience = 1;

    private readonly List<StageTurn> waiting = [];
    private readonly List<SceneObject> flying = [];

    /// <summary>Steps at work, and those of them that only look on.</summary>
    private int running;
    private int looks;

    /// <summary>Whether something can still be seen that the player is done with: a popup with its answer, or the screen that he leaves.</summary>
    public static bool IsClearing =>
        TransitionScreen.Up is { IsRising: true } || PopUpsManager.FindOpen(static popUp => popUp.IsLeaving) != null;

    /// <summary>Whether a lesson or a popup is open, or will be as soon as it is its turn.</summary>
    public bool IsPopUpDue => PopUpsManager.PopUpOpen || waiting.Contains(StageTurn.PopUp);

    /// <summary>Whether popups come of their own accord at present. What opens while the player is only to look around was asked for.</summary>
    public bool IsFollowing => running > looks;

    /// <summary>Whether the next popup may come as soon as the open one has gone, and nothing else is to be seen before.</summary>
    public bool IsMoreDue => (IsFollowing || waiting.Contains(StageTurn.PopUp)) && !IsBusyBefore(StageTurn.PopUp);

    /// <summary>Takes steps that may each open a popup and wait for its end, one after the other.</summary>
    public async Task Follow(IEnumerable<Func<CancellationToken, Task>> steps, CancellationToken token)
    {
        foreach (var step in steps)
        {
            await Free(StageTurn.PopUp, token);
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
    public async Task InLight(Task end, CancellationToken token)
    {
        looks++;
        try
        {
            await end;
            await Free(StageTurn.PopUp, token);
        }
        finally
        {
            looks--;
        }
    }

    /// <summary>Waits until all that comes before has come and gone. Who goes on then begins at once: the next one looks again.</summary>
    public async Task Free(StageTurn turn, CancellationToken token)
    {
        waiting.Add(turn);
        try
        {
            while (OpenBefore(turn) is not null || IsBusy())
            {
                // A popup can stay for hours.
                await (OpenBefore(turn)?.Finished ?? Frame.Until(() => !IsBusy() || OpenBefore(turn) != null, token));
                token.ThrowIfCancellationRequested();
            }
        }
        finally
        {
            waiting.Remove(turn);
        }

        // What opens takes whatever the player carries out of the hand.
        bool IsBusy() => IsBusyBefore(turn) || (turn == StageTurn.PopUp && Stage.Current!.Pointer.IsDown);
    }

    /// <summary>Keeps the stage busy until this has landed and is gone.</summary>
    public void Fly(SceneObject thing) => flying.Add(thing);

    /// <summary>Waits until what fills the screen is there, so that a sinking cover shows that and nothing else.</summary>
    public async Task Filled(CancellationToken token)
    {
        if (IsFilling())
        {
            await Frame.Within(Frame.Until(() => !IsFilling(), token), Patience, token);
        }
    }

    /// <summary>A lesson comes while the one before it goes, so that the board stays dark between them.</summary>
    private static PopUp? OpenBefore(StageTurn turn) =>
        PopUpsManager.FindOpen(popUp =>
            !(popUp is ILesson && popUp.VirtuallyClosed) && (turn != StageTurn.Tiles || popUp.FillsScreen)
        );

    private bool IsFilling() =>
        waiting.Contains(StageTurn.Beginning)
        || PopUpsManager.FindOpen(static popUp => popUp is { FillsScreen: true, IsComing: true }) != null;

    private bool IsBusyBefore(StageTurn turn)
    {
        flying.RemoveAll(static thing => !thing.IsActiveInScene);
        return AdsManager.Instance.IsAnswerOwed
            || waiting.Exists(other => other < turn)
            || (turn > StageTurn.Beginning && TransitionScreen.Up != null)
            || (turn > StageTurn.Tiles && WordManager.Instance.AreTilesComing)
            || (turn > StageTurn.Flight && flying.Count > 0);
    }
}
