namespace OrreryGames.UI;

/// <summary>
/// A clickable area, and the base class of all buttons. Distinguishes clicks from drags, plays sounds and haptics, and
/// sets the parameters "Pressed", "Enabled", "Disabled", "Show" and "Instant" of the animator on the same object, if it
/// has them.
/// </summary>
public class OrreryButton
    : VexEventHandler,
        IPointerDown,
        IPointerUp,
        IPointerClick,
        IPointerCancel,
        IPointerHover,
        IUpdated
{
    /// <summary>How far the pointer may move during a click, in screen pixels.</summary>
    public const float CLICK_DISTANCE_THRESHOLD = 10;

    private bool interactable = true;
    private bool looksEnabled = true;
    private bool isHovered;
    private bool isClick;
    private Vector2 start;
    private Routine? holding;
    private HoverEffect? hoverEffect;

    public Action? OnClicked { get; set; }

    public Action? OnLongClicked { get; set; }

    public Action? OnShown { get; set; }

    public Action? OnHidden { get; set; }

    /// <summary>
    /// Seconds after which holding the button counts as a long click instead of a click. 0 disables long clicks.
    /// </summary>
    public float LongClickThreshold { get; set; }

    public bool Interactable
    {
        get => interactable;
        set => SetButtonEnabled(value);
    }

    /// <summary>
    /// Whether a click costs money, coins or watching an ad. The keyboard only clicks such a button after the player
    /// has selected it.
    /// </summary>
    public bool HasPrice
    {
        get;
        set => SetLock(ref field, value);
    }

    /// <summary>
    /// Whether the button is inactive if it has a price. Popups set this for a short time after they have opened, so that
    /// a click meant for something else costs nothing.
    /// </summary>
    public bool IsPriceLocked
    {
        get;
        set => SetLock(ref field, value);
    }

    /// <summary>Whether the arrow keys or Tab select this button first, if nothing is selected yet.</summary>
    public bool IsInitialSelection { get; set; }

    /// <summary>Whether the button is pressed and the press can still become a click.</summary>
    public bool Down { get; private set; }

    /// <summary>Whether the pointer still holds the button, including after a long click.</summary>
    public bool IsHeld { get; private set; }

    public bool IsShown { get; private set; }

    /// <summary>Whether the button looks enabled. A locked button can look disabled and still accept clicks.</summary>
    protected bool LooksEnabled => looksEnabled && !IsLocked;

    private bool IsLocked => IsPriceLocked && HasPrice;

    /// <param name="update">Whether to change how the button looks.</param>
    /// <param name="disableInput">Whether to also enable or disable clicks.</param>
    public virtual void SetButtonEnabled(bool enabled, bool update = true, bool disableInput = true)
    {
        if (disableInput)
        {
            interactable = enabled;
        }

        if (update)
        {
            looksEnabled = enabled;
            ShowEnabled(LooksEnabled);
            Animate("Disabled", !enabled);
            Animate("Enabled", enabled);
        }

        ShowHover();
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

    /// <summary>Called when the button is shown, after its animation if there is one.</summary>
    public virtual void Shown()
    {
        if (IsShown)
        {
            OnShown?.Invoke();
        }
    }

    /// <summary>Called when the button is hidden, after its animation if there is one.</summary>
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
        if (interactable && !IsLocked && !press.IsStray)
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

    bool IPointerHover.ShowsHand => interactable && LooksEnabled;

    void IPointerHover.OnPointerEnter()
    {
        isHovered = Object.Stage!.Pointer.ShowsHoverOn(Object);
        ShowHover();
    }

    void IPointerHover.OnPointerExit()
    {
        isHovered = false;
        ShowHover();
    }

    bool IPointerClick.AcceptsKeys => interactable;

    void IPointerClick.OnPointerClick(PointerEvent press)
    {
        if (isClick)
        {
            OnButtonClick();
        }

        PassOn<IPointerClick>(press, below => below.OnPointerClick(press));
    }

    protected virtual void ShowEnabled(bool enabled) => Get<Group>()?.Alpha = enabled ? 1 : 0.5f;

    /// <summary>Called when the button is pressed or released.</summary>
    protected virtual void Pressed(bool pressed) => Animate("Pressed", pressed);

    void IUpdated.OnUpdate()
    {
        if (IsHeld && !IsNear(Object.Stage!.Pointer.Position))
        {
            Release();
        }
    }

    protected override void OnDisabled()
    {
        Release();
        isHovered = false;
        hoverEffect?.Reset();
    }

    /// <summary>
    /// Sets a parameter of the animator on the same object. Returns false if there is no such parameter.
    /// </summary>
    protected bool Animate(string parameter, bool value)
    {
        if (Get<Animator>() is not { } animator || !animator.HasParameter(parameter))
        {
            return false;
        }

        animator.Set(parameter, value);
        return true;
    }

    /// <summary>Changes one of the conditions of <see cref="IsLocked"/>, and how the button looks if needed.</summary>
    private void SetLock(ref bool condition, bool value)
    {
        var wasLocked = IsLocked;
        condition = value;
        if (IsLocked != wasLocked)
        {
            ShowEnabled(LooksEnabled);
            ShowHover();
        }
    }

    private void ShowHover()
    {
        var hasEffect = isHovered && interactable && LooksEnabled;
        if (hasEffect || hoverEffect != null)
        {
            (hoverEffect ??= new(this)).Show(hasEffect);
        }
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
