namespace OrreryGames.PopUps;

/// <summary>
/// A window over the game that comes, is answered and goes. Its clips say when it counts as open and as closed; closed, it
/// waits to be shown again.
/// </summary>
public abstract partial class PopUp : Component, IPointerClick
{
    /// <summary>Seconds in which a press arrives that was begun before the popup stood there.</summary>
    private const float ReactionTime = 0.5f;

    private readonly List<(PopUpPhase Phase, TaskCompletionSource Reached)> waits = [];

    /// <summary>Seconds for which it stands before it can be pressed; none when the player has asked for it.</summary>
    private float? inputDelay;

    /// <summary>The type by which it was or could have been asked for.</summary>
    public PopUpType Type { get; internal set; } = PopUpType.None;

    /// <summary>Whether another one of its kind may open while it is open.</summary>
    public bool CanHaveMultiple { get; init; }

    /// <summary>Its place among the popups that it was given last: -1 for above all of them.</summary>
    public int Order { get; internal set; }

    /// <summary>Whether nothing else can be seen while it is open. Tiles come after it.</summary>
    public virtual bool FillsScreen => false;

    /// <summary>Whether the clip that shows it is still to end.</summary>
    public bool IsOpening => Phase == PopUpPhase.Opening;

    /// <summary>Whether it has had its answer, and the game still waits for its end.</summary>
    public bool IsClosing => Phase == PopUpPhase.Closing;

    /// <summary>It can still be seen, but the game goes on already.</summary>
    public bool VirtuallyClosed => Phase >= PopUpPhase.Dismissed;

    /// <summary>Whether it takes presses and the Escape key at present.</summary>
    public bool InputEnabled { get; private set; } = true;

    /// <summary>Whether the Escape key closes it at present.</summary>
    public bool SystemBackButton { get; private set; }

    /// <summary>Off for what the Escape key must not close. What lies below doesn't hear the key either.</summary>
    public virtual bool UseSystemBackButton => true;

    public Action? OnOpen { get; set; }

    /// <summary>Called each time it closes. Whoever adds a call takes it back: the popup is used again.</summary>
    public Action<PopUp>? OnClosed { get; set; }

    public Action<PopUp>? OnVirtuallyClosed { get; set; }

    /// <summary>The end of the present showing. The wait for it is cancelled when the popup is destroyed.</summary>
    public Task Finished => WhenPhaseReached(PopUpPhase.Closed);

    /// <summary>The moment from which the present showing no longer holds the game up, at the latest its end.</summary>
    public Task Left => WhenPhaseReached(PopUpPhase.Dismissed);

    /// <summary>
    /// Whether it opens without having been asked for. A press that was meant for what lay here a moment ago must not answer what nobody
    /// has seen yet, so it takes none before it stands.
    /// </summary>
    protected virtual bool OpensAutomatically =>
        PresentationQueue.Exists && PresentationQueue.Instance.IsShowingAutomaticPopUps;

    /// <summary>Seconds after which a short notice closes itself; 0 for what waits for an answer.</summary>
    protected virtual float AutoCloseDelay => 0;

    protected Animator? PopUpAnimator { get; private set; }

    protected Animator? BackgroundAnimator => Dimmer?.Animator;

    /// <summary>Whether it is dark behind the popup.</summary>
    internal virtual bool UsesDimmer => Dimmer != null;

    internal DimmerController DimmerController => Object.Parent!.Get<DimmerController>()!;

    /// <summary>How far it has come. Whether it holds the game up, takes light from it and can still be closed follows from this.</summary>
    internal PopUpPhase Phase
    {
        get;
        private set
        {
            field = value;
            foreach (var wait in waits.Where(wait => wait.Phase <= value).ToList())
            {
                waits.Remove(wait);
                wait.Reached.TrySetResult();
            }
        }
    } = PopUpPhase.Closed;

    /// <summary>For what has to be set up after the popup is shown.</summary>
    public virtual void Initialize() { }

    public virtual void SetSystemBackInput(bool state) => SystemBackButton = state;

    /// <summary>The beginning of the clip that shows it.</summary>
    public virtual void AppearSound() { }

    /// <summary>The beginning of the clip that hides it.</summary>
    public virtual void HideSound() { }

    public virtual void OnSystemBackHandler()
    {
        if (InputEnabled && SystemBackButton)
        {
            Close();
        }
    }

    public virtual void Close() => Disappear();

    /// <summary>The press that closes it.</summary>
    public virtual void CloseClicked()
    {
        if (InputEnabled)
        {
            Close();
        }
    }

    /// <summary>The end of the clip that shows it.</summary>
    public virtual void Opened()
    {
        if (IsOpening)
        {
            Phase = PopUpPhase.Open;
            if (inputDelay is { } seconds)
            {
                Tween.Delay(seconds, () => InputLocked(Phase != PopUpPhase.Open), this);
            }
        }

        InvokeSafely(() => OnOpen?.Invoke());
        if (AutoCloseDelay > 0)
        {
            Tween.Delay(AutoCloseDelay, Close, this);
        }
    }

    /// <summary>The end of the clip that hides it.</summary>
    public virtual void Closed()
    {
        InvokeSafely(() => OnClosed?.Invoke(this));
        Object.Active = false;
    }

    /// <summary>The moment from which it no longer holds the game up.</summary>
    public virtual void VirtualClosed()
    {
        Phase = PopUpPhase.Dismissed;
        InvokeSafely(() => OnVirtuallyClosed?.Invoke(this));
    }

    public virtual void InputLocked(bool locked)
    {
        InputEnabled = !locked;
        Get<Group>()?.Interactable = !locked;
    }

    /// <summary>A press that nothing in the popup answers ends here, whether anything can be seen there or not.</summary>
    public virtual void OnPointerClick(PointerEvent press) { }

    protected override void OnCreated()
    {
        PopUpAnimator = Get<Animator>();
        if (UseSystemBackButton)
        {
            Get<SystemBackHandler>()!.OnSystemBack = OnSystemBackHandler;
        }
    }

    protected override void OnEnabled()
    {
        Phase = PopUpPhase.Opening;
        SystemBackButton = true;

        // What the last showing has left undone must not be done in this one.
        foreach (var any in Object.FindAll<Animator>(includeInactive: true))
        {
            any.ResetTriggers();
        }

        PopUpAnimator?.Set(SHOW, true);
        PopUpAnimator?.Trigger(APPEAR);

        // What opens over another popup follows upon a press there.
        inputDelay =
            !OpensAutomatically ? null
            : PopUpsManager.FindOpen(other => other != this && !other.VirtuallyClosed) == null ? ReactionTime
            : 0;
        InputLocked(inputDelay != null);
    }

    protected override void OnDisabled()
    {
        Tween.Kill(this);
        if (!Object.Active)
        {
            Phase = PopUpPhase.Closed;
            DimmerController.Refresh();
        }
    }

    protected override void OnDestroyed()
    {
        waits.ForEach(static wait => wait.Reached.TrySetCanceled());
        PopUpsManager.Remove(this);
    }

    /// <summary>Plays the clip that hides it, and closes it after that should the clip forget to.</summary>
    protected virtual void Disappear() => StartClosing(DISAPPEAR);

    /// <summary>For what opens behind the cover: when that sinks, it stands there.</summary>
    protected void OpenInstantly()
    {
        AppearSound();
        PopUpAnimator!.Reset(APPEAR);
        PopUpAnimator.Play(APPEAR, 1);
        BackgroundAnimator?.Play(Dimmer.FADE_IN, 1);
    }

    /// <summary>Leaves by the clip that a trigger starts.</summary>
    protected void StartClosing(string trigger)
    {
        if (Phase >= PopUpPhase.Closing)
        {
            return;
        }

        Phase = PopUpPhase.Closing;
        InputLocked(true);
        if (TransitionScreen.Up is { IsRising: true } cover)
        {
            // The way leads to another screen, and the one below must not be seen once more.
            VirtualClosed();
            CloseWhen(() => !cover.IsActiveAndEnabled || !cover.IsRising);
            return;
        }

        PopUpAnimator?.Trigger(HIDE);
        PopUpAnimator?.Trigger(trigger);
        PopUpAnimator?.Set(SHOW, false);
        DimmerController.Refresh();
        CloseWhen(() => PopUpAnimator is not { IsIdle: false });
    }

    /// <summary>A popup goes on whatever its listeners do: one that stayed would hold the game up for good.</summary>
    private static void InvokeSafely(Action notify)
    {
        try
        {
            notify();
        }
        catch (Exception exception)
        {
            Log.Exception(exception, "[PopUp] Whoever was told of a popup failed");
        }
    }

    /// <summary>Whoever waits, be it with a token or for one of several, goes on in the next frame, and not when another thread is free.</summary>
    private async Task WhenPhaseReached(PopUpPhase phase)
    {
        if (Phase < phase)
        {
            var reached = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
            waits.Add((phase, reached));
            await reached.Task;
        }
    }

    private void CloseWhen(Func<bool> isOver) =>
        Run(async token =>
        {
            await Frame.Until(isOver, token);
            Closed();
        });
}
