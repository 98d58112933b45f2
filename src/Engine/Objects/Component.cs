namespace Lexora.Engine;

/// <summary>
/// Base class of the behavior of a <see cref="SceneObject"/>. Has callbacks for when it is created, enabled, started,
/// disabled and destroyed.
/// </summary>
public abstract class Component
{
    private SceneObject? owner;
    private CancellationTokenSource? destruction;

    /// <summary>Cancels the work started by <see cref="Run"/> when the component is disabled.</summary>
    private CancellationTokenSource? work;

    /// <summary>Unsubscribes from events when the component is disabled.</summary>
    private List<Action>? untilDisabled;

    /// <summary>Unsubscribes from events when the component is destroyed.</summary>
    private List<Action>? untilDestroyed;
    private bool enabled = true;
    private bool created;
    private bool isActiveAndEnabled;
    private bool started;

    /// <summary>The object that this component belongs to.</summary>
    public SceneObject Object =>
        owner ?? throw new InvalidOperationException($"{GetType().Name} isn't attached to an object yet.");

    /// <summary>Whether the component belongs to an object yet. Properties can be set before that.</summary>
    protected bool IsAttached => owner != null;

    public Box Box => Object.Box;

    public bool IsDestroyed { get; private set; }

    /// <summary>Whether the component is enabled. It only runs while its object is active as well.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            enabled = value;
            if (owner is { IsActiveInScene: true })
            {
                UpdateEnabledState();
            }
        }
    }

    /// <summary>Whether the component is enabled and its object is active.</summary>
    public bool IsActiveAndEnabled => isActiveAndEnabled;

    /// <summary>Canceled when the component is destroyed.</summary>
    public CancellationToken Destruction
    {
        get
        {
            // Create the source in a thread-safe way, because worker threads access this property too.
            var source = LazyInitializer.EnsureInitialized(ref destruction);
            if (IsDestroyed)
            {
                source.Cancel();
            }

            return source.Token;
        }
    }

    public T? Get<T>()
        where T : class => Object.Get<T>();

    /// <summary>Completes in the next frame. Canceled if this component is destroyed.</summary>
    public Task Next() => Frame.Next(Destruction);

    /// <summary>Completes after this many seconds. Canceled if this component is destroyed.</summary>
    public Task Delay(double seconds, Time clock = Time.Scaled) => Frame.Delay(seconds, clock, Destruction);

    /// <summary>
    /// Completes in the first frame in which the condition is true. Canceled if this component is destroyed.
    /// </summary>
    public Task Until(Func<bool> condition) => Frame.Until(condition, Destruction);

    /// <summary>Starts work that is canceled when this component is disabled.</summary>
    public Routine Run(Func<CancellationToken, Task> work) =>
        Routine.Start(work, IsDestroyed ? Destruction : (this.work ??= new()).Token);

    /// <summary>Removes only this component, immediately.</summary>
    public void Destroy()
    {
        if (IsDestroyed)
        {
            return;
        }

        Deactivate();
        End();
        owner?.Remove(this);
    }

    /// <summary>
    /// Subscribes to an event until this component is disabled, or until it is destroyed if it isn't enabled yet. So
    /// call it in <see cref="OnEnabled"/> or <see cref="OnCreated"/>, but not in <see cref="OnStarted"/>, which isn't
    /// called again when the component is enabled again. Does nothing after the component was destroyed.
    /// </summary>
    /// <param name="add">Adds the handler to the event.</param>
    /// <param name="remove">Removes the handler from the same event.</param>
    /// <example><code>Subscribe(Arrange, on => stage.Resized += on, off => stage.Resized -= off);</code></example>
    protected void Subscribe<T>(T handler, Action<T> add, Action<T> remove)
        where T : Delegate
    {
        if (IsDestroyed)
        {
            return;
        }

        add(handler);
        (isActiveAndEnabled ? untilDisabled ??= [] : untilDestroyed ??= []).Add(() => remove(handler));
    }

    /// <summary>Called once, when the object first becomes active. The whole scene exists by then.</summary>
    protected virtual void OnCreated() { }

    protected virtual void OnEnabled() { }

    /// <summary>Called once, before the first update.</summary>
    protected virtual void OnStarted() { }

    protected virtual void OnDisabled() { }

    protected virtual void OnDestroyed() { }

    internal void Attach(SceneObject sceneObject)
    {
        if (owner != null)
        {
            throw new InvalidOperationException($"{GetType().Name} is already attached to '{owner.Name}'.");
        }

        owner = sceneObject;
    }

    internal void Create()
    {
        if (created || IsDestroyed)
        {
            return;
        }

        created = true;
        Guard(static self => self.OnCreated(), nameof(OnCreated));
    }

    internal void UpdateEnabledState()
    {
        if (!created || IsDestroyed || isActiveAndEnabled == enabled)
        {
            return;
        }

        if (!enabled)
        {
            Deactivate();
            return;
        }

        isActiveAndEnabled = true;
        Object.Stage!.Updates.Add(this);
        Guard(static self => (self as IAutoRegistered)?.Join(), nameof(IAutoRegistered.Join));
        Guard(static self => self.OnEnabled(), nameof(OnEnabled));
    }

    internal void Deactivate()
    {
        if (!isActiveAndEnabled)
        {
            return;
        }

        isActiveAndEnabled = false;
        CancelWork();
        Object.Stage?.Updates.Remove(this);
        Guard(static self => (self as IAutoRegistered)?.Leave(), nameof(IAutoRegistered.Leave));
        Unsubscribe(ref untilDisabled);
        Guard(static self => self.OnDisabled(), nameof(OnDisabled));
    }

    internal void End()
    {
        if (IsDestroyed)
        {
            return;
        }

        IsDestroyed = true;
        CancelWork();
        Guard(static self => self.destruction?.Cancel(), nameof(Destruction));
        Unsubscribe(ref untilDestroyed);
        if (created)
        {
            Guard(static self => self.OnDestroyed(), nameof(OnDestroyed));
        }
    }

    internal void Start()
    {
        if (!started && isActiveAndEnabled)
        {
            started = true;
            Guard(static self => self.OnStarted(), nameof(OnStarted));
        }
    }

    internal void Update()
    {
        if (isActiveAndEnabled)
        {
            Guard(static self => (self as IUpdated)?.OnUpdate(), nameof(IUpdated.OnUpdate));
        }
    }

    internal void LateUpdate()
    {
        if (isActiveAndEnabled)
        {
            Guard(static self => (self as ILateUpdated)?.OnLateUpdate(), nameof(ILateUpdated.OnLateUpdate));
        }
    }

    private void CancelWork()
    {
        var ended = work;
        work = null;
        ended?.Cancel();
    }

    private void Unsubscribe(ref List<Action>? subscriptions)
    {
        var ended = subscriptions;
        subscriptions = null;
        foreach (var unsubscribe in ended ?? [])
        {
            Guard(_ => unsubscribe(), nameof(Unsubscribe));
        }
    }

    /// <summary>
    /// Calls a method of this component. Logs an exception instead of throwing it, so that the other components still
    /// run.
    /// </summary>
    private protected void Guard(Action<Component> step, string name)
    {
        try
        {
            step(this);
        }
        catch (Exception exception)
        {
            Log.Exception(exception, $"[{GetType().Name}] {name} failed on '{owner?.Name}'");
        }
    }
}
