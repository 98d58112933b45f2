namespace Lexora.Engine;

/// <summary>A piece of behaviour on a <see cref="SceneObject"/>, told when it is created, enabled, started, updated, disabled and destroyed.</summary>
public abstract class Component
{
    private SceneObject? owner;
    private CancellationTokenSource? destruction;

    /// <summary>Ends what was started since the component was disabled last.</summary>
    private CancellationTokenSource? work;
    private bool enabled = true;
    private bool created;
    private bool isActiveAndEnabled;
    private bool started;

    /// <summary>The object that carries this component.</summary>
    public SceneObject Object => owner ?? throw new InvalidOperationException($"{GetType().Name} is on no object yet.");

    /// <summary>Whether the component is on an object yet; its values may be set before.</summary>
    protected bool IsAttached => owner != null;

    public Box Box => Object.Box;

    public bool IsDestroyed { get; private set; }

    /// <summary>The component's own switch; it runs while its object is active too.</summary>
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

    /// <summary>Whether the component lives, is switched on and its object is active.</summary>
    public bool IsActiveAndEnabled => isActiveAndEnabled;

    /// <summary>Fires when the component is destroyed; waits tied to it end then.</summary>
    public CancellationToken Destruction
    {
        get
        {
            // Answers of other threads ask for it too.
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

    /// <summary>The next frame, unless this component is destroyed before.</summary>
    public Task Next() => Frame.Next(Destruction);

    /// <summary>After this time, unless this component is destroyed before.</summary>
    public Task Delay(double seconds, Time clock = Time.Scaled) => Frame.Delay(seconds, clock, Destruction);

    /// <summary>The first frame in which the condition holds, unless this component is destroyed before.</summary>
    public Task Until(Func<bool> condition) => Frame.Until(condition, Destruction);

    /// <summary>Starts work that ends when this component is disabled, unless <see cref="Routine.Stop"/> ends it before.</summary>
    public Routine Run(Func<CancellationToken, Task> work) =>
        Routine.Start(work, IsDestroyed ? Destruction : (this.work ??= new()).Token);

    /// <summary>Removes this component alone, at once.</summary>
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

    /// <summary>Once, when the object first becomes active; the whole scene is built by then.</summary>
    protected virtual void OnCreated() { }

    protected virtual void OnEnabled() { }

    /// <summary>Once, before the first update.</summary>
    protected virtual void OnStarted() { }

    protected virtual void OnDisabled() { }

    protected virtual void OnDestroyed() { }

    internal void Attach(SceneObject sceneObject)
    {
        if (owner != null)
        {
            throw new InvalidOperationException($"{GetType().Name} is on '{owner.Name}' already.");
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

    /// <summary>One failing component must not stop the frame for the others.</summary>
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
