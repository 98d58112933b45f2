namespace OrreryGames.PopUps;

/// <summary>
/// Base class of all popups. Animation events mark it as opened and closed. A closed popup is kept for reuse.
/// </summary>
public abstract partial class PopUp : Component, IPointerClick
{
    private readonly List<(PopUpPhase Phase, TaskCompletionSource Reached)> waits = [];

    /// <summary>The <see cref="ReactionTime"/> when the popup started to open, or 0 if the player has opened it.</summary>
    private float reactionTime;

    /// <summary>Runs during the reaction time.</summary>
    private Tween? reaction;

    /// <summary>
    /// Whether the popup ignores clicks because it has opened automatically and the player may not have seen it yet.
    /// </summary>
    private bool isUnseen;

    /// <summary>The type by which the popup can be opened.</summary>
    public PopUpType Type { get; internal set; } = PopUpType.None;

    /// <summary>Whether several popups of this class can be open at the same time.</summary>
    public bool CanHaveMultiple { get; init; }

    /// <summary>The requested position among the other popups. -1 for the top.</summary>
    public int Order { get; internal set; }

    /// <summary>Whether the popup covers the whole screen. Tile animations wait until it is closed.</summary>
    public virtual bool FillsScreen => false;

    /// <summary>Whether the opening animation is still playing.</summary>
    public bool IsOpening => Phase == PopUpPhase.Opening;

    /// <summary>Whether the closing animation is playing and the game still waits for it.</summary>
    public bool IsClosing => Phase == PopUpPhase.Closing;

    /// <summary>Whether the game no longer waits for the popup. Its closing animation may still be playing.</summary>
    public bool VirtuallyClosed => Phase >= PopUpPhase.Dismissed;

    /// <summary>Whether the popup currently accepts clicks and the Escape key.</summary>
    public bool InputEnabled { get; private set; } = true;

    /// <summary>Whether the Escape key currently closes the popup.</summary>
    public bool SystemBackButton { get; private set; }

    /// <summary>
    /// Whether the popup handles the Escape key. If not, the key has no effect while the popup is open.
    /// </summary>
    public virtual bool UseSystemBackButton => true;

    public Action? OnOpen { get; set; }

    /// <summary>
    /// Called each time the popup closes. Remove the handler afterwards, because the popup is reused.
    /// </summary>
    public Action<PopUp>? OnClosed { get; set; }

    public Action<PopUp>? OnVirtuallyClosed { get; set; }

    /// <summary>Completes when the popup closes. Canceled if the popup is destroyed.</summary>
    public Task Finished => WhenPhaseReached(PopUpPhase.Closed);

    /// <summary>Completes when the game can continue, at the latest when the popup closes.</summary>
    public Task Left => WhenPhaseReached(PopUpPhase.Dismissed);

    /// <summary>
    /// Whether the popup opens without a request from the player. Such a popup ignores clicks during its opening
    /// animation, so that a click meant for the screen behind it doesn't answer it.
    /// </summary>
    protected virtual bool OpensAutomatically =>
        PresentationQueue.Exists && PresentationQueue.Instance.IsShowingAutomaticPopUps;

    /// <summary>
    /// Seconds after the opening animation for which buttons with a price stay inactive in an automatic popup, because
    /// the player may have clicked before they saw it. A popup without buttons, which closes after a click anywhere,
    /// ignores all clicks meanwhile. 0 if another popup is open, because a click in that popup has usually opened this
    /// one.
    /// </summary>
    protected virtual float ReactionTime =>
        PopUpsManager.FindOpen(other => other != this && !other.VirtuallyClosed) == null ? 0.5f : 0;

    /// <summary>Seconds after which the popup closes itself; 0 if it stays open until the player closes it.</summary>
    protected virtual float AutoCloseDelay => 0;

    /// <summary>The text "Click to continue", which is hidden as long as the popup ignores clicks. Null if it has none.</summary>
    private TapToContinueLabel? ContinueLabel => Object.Find<TapToContinueLabel>(includeInactive: true);

    protected Animator? PopUpAnimator { get; private set; }

    protected Animator? BackgroundAnimator => Dimmer?.Animator;

    /// <summary>Whether the game behind the popup is dimmed.</summary>
    internal virtual bool UsesDimmer => Dimmer != null;

    internal DimmerController DimmerController => Object.Parent!.Get<DimmerController>()!;

    /// <summary>
    /// Current phase. It determines whether the game has to wait, whether the popup uses the dimmer, and whether it can
    /// still be closed.
    /// </summary>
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

    /// <summary>Called by some features after they have opened the popup, to set its content.</summary>
    public virtual void Initialize() { }

    public virtual void SetSystemBackInput(bool state) => SystemBackButton = state;

    /// <summary>Called when the opening animation starts. Override it to play a sound.</summary>
    public virtual void AppearSound() { }

    /// <summary>Called when the closing animation starts. Override it to play a sound.</summary>
    public virtual void HideSound() { }

    public virtual void OnSystemBackHandler()
    {
        if (InputEnabled && SystemBackButton)
        {
            Close();
        }
    }

    public virtual void Close() => Disappear();

    /// <summary>Called when the player clicks a button that closes the popup.</summary>
    public virtual void CloseClicked()
    {
        if (InputEnabled)
        {
            Close();
        }
    }

    /// <summary>Called at the end of the opening animation.</summary>
    public virtual void Opened()
    {
        if (IsOpening)
        {
            Phase = PopUpPhase.Open;
            AcceptButtonClicks();
            reaction = Tween.Delay(reactionTime, EndReactionTime, this);
        }

        InvokeSafely(() => OnOpen?.Invoke());
        if (AutoCloseDelay > 0)
        {
            Tween.Delay(AutoCloseDelay, Close, this);
        }
    }

    /// <summary>Called at the end of the closing animation.</summary>
    public virtual void Closed()
    {
        InvokeSafely(() => OnClosed?.Invoke(this));
        Object.Active = false;
    }

    /// <summary>Called when the game can continue, before the closing animation ends.</summary>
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

    void IPointerClick.OnPointerClick(PointerEvent press)
    {
        if (!press.IsStray)
        {
            OnPointerClick(press);
        }
    }

    /// <summary>
    /// Called when the player clicks next to the popup's buttons. The popup always catches the click, so that it
    /// doesn't reach the game behind the popup.
    /// </summary>
    public virtual void OnPointerClick(PointerEvent press) { }

    protected override void OnCreated()
    {
        PopUpAnimator = Get<Animator>();
        if (UseSystemBackButton)
        {
            Get<SystemBackHandler>()!.OnSystemBack = () =>
            {
                OnKeyPressed();
                OnSystemBackHandler();
            };
        }
    }

    protected override void OnEnabled()
    {
        Phase = PopUpPhase.Opening;
        SystemBackButton = true;

        // Reset triggers that are left from the last time the popup was open.
        foreach (var any in Object.FindAll<Animator>(includeInactive: true))
        {
            any.ResetTriggers();
        }

        PopUpAnimator?.Set(SHOW, true);
        PopUpAnimator?.Trigger(APPEAR);

        isUnseen = OpensAutomatically;
        reactionTime = isUnseen ? ReactionTime : 0;
        InputLocked(isUnseen);
        if (isUnseen)
        {
            ContinueLabel?.Hide();
        }
        else
        {
            ContinueLabel?.Show();
        }

        LockPrices(reactionTime > 0);
        Subscribe(
            OnKeyPressed,
            on => Object.Stage!.Pointer.KeyPressed += on,
            off => Object.Stage!.Pointer.KeyPressed -= off
        );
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

    /// <summary>Plays the closing animation, and closes the popup when it ends.</summary>
    protected virtual void Disappear() => StartClosing(DISAPPEAR);

    /// <summary>Skips the opening animation, for popups that open while the screen is covered.</summary>
    protected void OpenInstantly()
    {
        AppearSound();
        PopUpAnimator!.Reset(APPEAR);
        PopUpAnimator.Play(APPEAR, 1);
        BackgroundAnimator?.Play(Dimmer.FADE_IN, 1);
    }

    /// <summary>Closes the popup with the animation that starts with this trigger.</summary>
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
            // The player is leaving for another screen. Keep the popup visible until the transition covers it.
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

    /// <summary>
    /// Lets an automatic popup with buttons accept clicks. Called as soon as the buttons are visible, before they have
    /// stopped moving, because experienced players click them then.
    /// </summary>
    protected void AcceptButtonClicks()
    {
        if (Object.Find<OrreryButton>() != null)
        {
            AcceptClicks();
        }
    }

    /// <summary>Ends the time for which an automatic popup ignores clicks.</summary>
    private void AcceptClicks()
    {
        if (isUnseen && Phase <= PopUpPhase.Open)
        {
            isUnseen = false;
            InputLocked(false);
            ContinueLabel?.Show();
        }
    }

    /// <summary>
    /// Ends the reaction time of an open popup when the player presses a key. Unlike a click, a key can't be meant for
    /// the tiles behind the popup.
    /// </summary>
    private void OnKeyPressed()
    {
        if (reaction is { IsRunning: true })
        {
            reaction.Kill();
            EndReactionTime();
        }
    }

    private void EndReactionTime()
    {
        AcceptClicks();
        LockPrices(false);
    }

    private void LockPrices(bool areLocked)
    {
        foreach (var button in Object.FindAll<OrreryButton>(includeInactive: true))
        {
            button.IsPriceLocked = areLocked;
        }
    }

    /// <summary>Logs exceptions of event handlers. A popup that failed to close would block the game.</summary>
    private static void InvokeSafely(Action notify)
    {
        try
        {
            notify();
        }
        catch (Exception exception)
        {
            Log.Exception(exception, "[PopUp] An event handler of a popup failed");
        }
    }

    /// <summary>
    /// Completes when the popup has reached the phase. Callers continue on the main thread in the next frame.
    /// </summary>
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
