namespace OrreryGames.UI;

/// <summary>
/// Anything that can be clicked or held: it tells presses from drags, gives sound and haptics, and leads the animator beside
/// it by "Pressed", "Enabled", "Disabled", "Show" and "Instant", as far as that knows them.
/// </summary>
public class OrreryButton : VexEventHandler, IPointerDown, IPointerUp, IPointerClick, IPointerCancel, IUpdated
{
    /// <summary>How far the pointer may wander during a click, in pixels of the screen.</summary>
    public const float CLICK_DISTANCE_THRESHOLD = 10;

    private bool interactable = true;
    private bool isClick;
    private Vector2 start;
    private Routine? holding;

    public Action? OnClicked { get; set; }

    public Action? OnLongClicked { get; set; }

    public Action? OnShown { get; set; }

    public Action? OnHidden { get; set; }

    /// <summary>Seconds of holding that count as a long click, which is no click any more; 0 for never.</summary>
    public float LongClickThreshold { get; set; }

    public bool Interactable
    {
        get => interactable;
        set => SetButtonEnabled(value);
    }

    /// <summary>The mark of what costs money, coins or an advert: nobody pays by going on with a key.</summary>
    public bool HasPrice { get; set; }

    /// <summary>Whether the first arrow key or Tab selects this button.</summary>
    public bool IsInitialSelection { get; set; }

    /// <summary>A press is in progress and may still become a click.</summary>
    public bool Down { get; private set; }

    /// <summary>The pointer is still on the button, also after a long click.</summary>
    public bool IsHeld { get; private set; }

    public bool IsShown { get; private set; }

    /// <param name="update">Whether it shows.</param>
    /// <param name="disableInput">Whether it counts.</param>
    public virtual void SetButtonEnabled(bool enabled, bool update = true, bool disableInput = true)
    {
        if (disableInput)
        {
            interactable = enabled;
        }

        if (update)
        {
            ShowEnabled(enabled);
            Animate("Disabled", !enabled);
            Animate("Enabled", enabled);
        }
    }

    public virtual void Show(bool instant = false)
    {
        IsShown = true;
        Object.Active = true;
        Animate("Instant", instant);
        if (!Animate("Show", true))
        {
            Shown();
        }
    }

    public virtual void Hide(bool instant = false)
    {
        IsShown = false;
        Animate("Instant", instant);
        if (!Animate("Show", false) || instant)
        {
            Hidden();
        }
    }

    /// <summary>The end of the clip that shows the button.</summary>
    public virtual void Shown()
    {
        if (IsShown)
        {
            OnShown?.Invoke();
        }
    }

    /// <summary>The end of the clip that hides the button.</summary>
    public virtual void Hidden()
    {
        if (!IsShown)
        {
            OnHidden?.Invoke();
            Object.Active = false;
        }
    }

    public virtual void OnButtonClick()
    {
        PlayButtonSound();
        PlayButtonHaptics();
        OnClicked?.Invoke();
    }

    public virtual void OnLongButtonClick()
    {
        HapticsManager.Instance.PlayLightImpact();
        AudioService.PlaySFX("button_click");
        OnLongClicked?.Invoke();
    }

    public virtual void PlayButtonSound() => AudioService.PlaySFX("button_click");

    public virtual void PlayButtonHaptics() => HapticsManager.Instance.PlayLightImpact();

    public void OnPointerDown(PointerEvent press)
    {
        if (interactable)
        {
            start = press.Position;
            Down = IsHeld = true;
            holding = LongClickThreshold > 0 ? Run(WaitForLongClick) : null;
            Pressed(true);
        }

        PassOn<IPointerDown>(press, below => below.OnPointerDown(press));
    }

    public void OnPointerUp(PointerEvent release)
    {
        isClick = Down && interactable && IsNear(release.Position);
        Release();
        PassOn<IPointerUp>(release, below => below.OnPointerUp(release));
    }

    public void OnPointerCancel() => Release();

    bool IPointerClick.TakesKeys => interactable;

    void IPointerClick.OnPointerClick(PointerEvent press)
    {
        if (isClick)
        {
            OnButtonClick();
        }

        PassOn<IPointerClick>(press, below => below.OnPointerClick(press));
    }

    protected virtual void ShowEnabled(bool enabled) => Get<Group>()?.Alpha = enabled ? 1 : 0.5f;

    /// <summary>The button goes down under the pointer, or comes up again.</summary>
    protected virtual void Pressed(bool pressed) => Animate("Pressed", pressed);

    void IUpdated.OnUpdate()
    {
        if (IsHeld && !IsNear(Object.Stage!.Pointer.Position))
        {
            Release();
        }
    }

    protected override void OnDisabled() => Release();

    /// <summary>Sets a parameter of the animator beside the button; false when there is none that knows it.</summary>
    protected bool Animate(string parameter, bool value)
    {
        if (Get<Animator>() is not { } animator || !animator.HasParameter(parameter))
        {
            return false;
        }

        animator.Set(parameter, value);
        return true;
    }

    private bool IsNear(Vector2 place) =>
        Vector2.Distance(start, place) * Object.Stage!.PixelScale <= CLICK_DISTANCE_THRESHOLD;

    private void Release()
    {
        holding?.Stop();
        IsHeld = false;
        EndPress();
    }

    private void EndPress()
    {
        if (Down)
        {
            Down = false;
            Pressed(false);
        }
    }

    private async Task WaitForLongClick(CancellationToken token)
    {
        await Frame.Delay(LongClickThreshold, Time.Real, token);
        if (Down && interactable)
        {
            EndPress();
            OnLongButtonClick();
        }
    }
}
