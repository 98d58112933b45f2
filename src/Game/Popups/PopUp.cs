namespace OrreryGames.PopUps;

/// <summary>
/// A window over the game that comes, is answered and goes. Its clips say when it counts as open and as closed; closed, it
/// waits to be shown again.
/// </summary>
public abstract partial class PopUp : Component, IPointerClick
{
    /// <summary>Seconds in which a press arrives that was begun before the popup stood there.</summary>
    private const float Reaction = 0.5f;

    private TaskCompletionSource? end;
    private TaskCompletionSource? left;
    private bool isLeaving;
    private bool isDimming;

    private bool comesByItself;

    /// <summary>Seconds for which it stands before it can be pressed.</summary>
    private float caution;

    /// <summary>The type by which it was or could have been asked for.</summary>
    public PopUpType Type { get; internal set; } = PopUpType.None;

    /// <summary>Whether another one of its kind may open while it is open.</summary>
    public bool CanHaveMultiple { get; init; }

    /// <summary>Its place among the popups that it was given last: -1 for above all of them.</summary>
    public int Order { get; internal set; }

    /// <summary>Whether nothing else can be seen while it is open. Tiles come after it.</summary>
    public virtual bool FillsScreen => false;

    /// <summary>Whether the clip that shows it is still to end.</summary>
    public bool IsComing { get; private set; }

    /// <summary>It can still be seen, but the game goes on already.</summary>
    public bool VirtuallyClosed { get; private set; }

    /// <summary>Off from the press that closes it until it is shown again.</summary>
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
    public Task Finished { get; private set; } = Task.CompletedTask;

    /// <summary>The moment from which the present showing no longer holds the game up, at the latest its end.</summary>
    public Task Left { get; private set; } = Task.CompletedTask;

    /// <summary>
    /// Whether it opens without having been asked for. A press that was meant for what lay here a moment ago must not answer what nobody
    /// has seen yet, so it takes none before it stands.
    /// </summary>
    protected virtual bool ComesByItself => StageOrder.Exists && StageOrder.Instance.IsFollowing;

    /// <summary>Seconds after which a short notice closes itself; 0 for what waits for an answer.</summary>
    protected virtual float StayTime => 0;

    protected Animator? PopUpAnimator { get; private set; }

    protected Animator? BackgroundAnimator { get; private set; }

    private Dusk Dusk => Object.Parent!.Get<PopUpsCanvas>()!.Dusk;

    /// <summary>For what has to be set up after the popup is shown.</summary>
    public virtual void Initialize()
    {
    }

    public virtual void SetSystemBackInput(bool state) => SystemBackButton = state;

    /// <summary>The beginning of the clip that shows it.</summary>
    public virtual void AppearSound()
    {
    }

    /// <summary>The beginning of the clip that hides it.</summary>
    public virtual void HideSound()
    {
    }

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
        IsComing = false;
        if (comesByItself && !isLeaving)
        {
            Tween.Delay(caution, Unlock, this);
        }

        Tell(() => OnOpen?.Invoke());
        if (StayTime > 0)
        {
            Tween.Delay(StayTime, Close, this);
        }
    }

    /// <summary>The end of the clip that hides it.</summary>
    public virtual void Closed()
    {
        Tell(() => OnClosed?.Invoke(this));
        Object.Active = false;
    }

    /// <summary>The moment from which it no longer holds the game up.</summary>
    public virtual void VirtualClosed()
    {
        VirtuallyClosed = true;
        left?.TrySetResult();
        Tell(() => OnVirtuallyClosed?.Invoke(this));
    }

    public virtual void InputLocked(bool locked)
    {
        InputEnabled = !locked;
        Get<Group>()?.Interactable = !locked;
    }

    /// <summary>A press that nothing in the popup answers ends here, whether anything can be seen there or not.</summary>
    public virtual void OnPointerClick(PointerEvent press)
    {
    }

    /// <summary>Whether it has had its answer and can still be seen.</summary>
    internal bool IsLeaving => isLeaving && !VirtuallyClosed;

    internal virtual bool CanDim => BackgroundAnimator != null;

    /// <summary>Lets the game grow dark behind the popup, or light again.</summary>
    internal void Darken(bool isWanted)
    {
        if (isDimming != isWanted)
        {
            isDimming = isWanted;
            BackgroundAnimator?.Play(isWanted ? FADE_IN : FADE_OUT);
            if (isWanted)
            {
                Dusk.GiveWay(DarkenTime);
            }
        }
    }

    protected override void OnCreated()
    {
        PopUpAnimator = Get<Animator>();
        BackgroundAnimator = Object.Find(OVERLAY)?.Get<Animator>();
    }

    protected override void OnEnabled()
    {
        VirtuallyClosed = isLeaving = false;
        IsComing = true;
        end = new(TaskCreationOptions.RunContinuationsAsynchronously);
        left = new(TaskCreationOptions.RunContinuationsAsynchronously);
        (Finished, Left) = (NextFrame(end), NextFrame(left));
        if (UseSystemBackButton)
        {
            Get<SystemBackHandler>()!.OnSystemBack += OnSystemBackHandler;
        }

        SystemBackButton = true;
        if (PopUpAnimator is { } animator)
        {
            // Whatever the last hiding left unused must not hide it again.
            animator.Reset(HIDE);
            animator.Reset(DISAPPEAR);
            animator.Set(SHOW, true);
            animator.Trigger(APPEAR);
        }

        isDimming = false;
        Darken(CanDim);

        comesByItself = ComesByItself;

        // What opens over another popup follows upon a press there.
        caution = PopUpsManager.FindOpen(other => other != this && !other.VirtuallyClosed) == null ? Reaction : 0;
        InputLocked(comesByItself);
    }

    protected override void OnDisabled()
    {
        Get<SystemBackHandler>()?.OnSystemBack -= OnSystemBackHandler;
        Tween.Kill(this);
        if (!Object.Active)
        {
            left!.TrySetResult();
            end!.TrySetResult();
        }
    }

    protected override void OnDestroyed()
    {
        left?.TrySetCanceled();
        end?.TrySetCanceled();
        PopUpsManager.Remove(this);
    }

    /// <summary>Plays the clip that hides it, and closes it after that should the clip forget to.</summary>
    protected virtual void Disappear() => Leave(DISAPPEAR);

    /// <summary>For what opens behind the cover: when that sinks, it stands there.</summary>
    protected void ComeAtOnce()
    {
        AppearSound();
        PopUpAnimator!.Reset(APPEAR);
        PopUpAnimator.Play(APPEAR, 1);
        BackgroundAnimator?.Play(FADE_IN, 1);
    }

    /// <summary>Leaves by the clip that a trigger starts.</summary>
    protected void Leave(string trigger)
    {
        if (isLeaving)
        {
            return;
        }

        isLeaving = true;
        InputLocked(true);
        if (TransitionScreen.Up is { IsRising: true } cover)
        {
            // The way leads to another screen, and the one below must not be seen once more.
            VirtualClosed();
            CloseBehind(cover).Forget();
            return;
        }

        if (PopUpAnimator is { } animator)
        {
            animator.Trigger(HIDE);
            animator.Trigger(trigger);
            animator.Set(SHOW, false);
        }

        Darken(false);
        if (CanDim && StageOrder.Exists && StageOrder.Instance.IsMoreDue && PopUpsManager.FindOpen(IsBrightBelow) == null)
        {
            // What follows at once finds the game as dark as it is.
            BackgroundAnimator!.Play(CLEAR);
            Dusk.Stay(Dimmer);
        }

        PopUpsManager.DimOnce();
        CloseAfterClips().Forget();
    }

    /// <summary>A popup goes on whatever its listeners do: one that stayed would hold the game up for good.</summary>
    private static void Tell(Action tell)
    {
        try
        {
            tell();
        }
        catch (Exception exception)
        {
            Log.Exception(exception, "[PopUp] Whoever was told of a popup failed");
        }
    }

    /// <summary>Whoever waits, be it with a token or for one of several, goes on in the next frame, and not when another thread is free.</summary>
    private static async Task NextFrame(TaskCompletionSource moment) => await moment.Task;

    private bool IsBrightBelow(PopUp other) => other != this && other is { CanDim: false, VirtuallyClosed: false };

    private void Unlock()
    {
        if (!isLeaving)
        {
            InputLocked(false);
        }
    }

    private async Task CloseBehind(TransitionScreen cover)
    {
        var showing = end;
        await Until(() => !IsAwake || !cover.IsAwake || !cover.IsRising);
        if (IsAwake && end == showing)
        {
            Closed();
        }
    }

    private async Task CloseAfterClips()
    {
        var showing = end;
        await Until(() => !IsAwake || PopUpAnimator is not { IsAtRest: false } && BackgroundAnimator is not { IsAtRest: false });
        if (IsAwake && end == showing)
        {
            Closed();
        }
    }
}
