namespace Vex.VFX.Particles;

/// <summary>Plays the particles of its object and reports when they reach their target.</summary>
public sealed class ParticlesController : Component
{
    /// <summary>
    /// If the interval between particles is at most this many seconds, all of them start at the same time.
    /// </summary>
    private const float MergeInterval = 0.01f;

    private bool firstParticleCollided;
    private Box? target;

    public enum ParticleCollisionType
    {
        None,
        Collider,
        Trigger,
    }

    public Lexora.Engine.Particles ParticleSystem => field ??= Get<Lexora.Engine.Particles>()!;

    /// <summary>All particle systems of this object and its children.</summary>
    public IReadOnlyList<Lexora.Engine.Particles> ChildSystems =>
        field ??= [.. Object.FindAll<Lexora.Engine.Particles>(includeInactive: true)];

    public bool playOnAwake { get; init; }

    /// <summary>
    /// The events that particles raise when they reach the target: a collision, or entering and leaving it.
    /// </summary>
    public ParticleCollisionType collisionType { get; init; }

    public Box? triggerCollider { get; init; }

    public bool sendMessages { get; init; } = true;

    public bool killOnCollision { get; init; }

    public bool killOnEnter { get; init; }

    public bool killOnExit { get; init; }

    /// <summary>Raised when the first particle of a run arrives.</summary>
    public Action? onFirstCollision { get; set; }

    /// <summary>Raised each time one or more particles arrive.</summary>
    public Action? onAllCollisions { get; set; }

    /// <summary>Raised when the last particle of a run arrives.</summary>
    public Action? onLastCollision { get; set; }

    public Action<int>? OnParticlesCollided { get; set; }

    public Action<int>? OnParticlesTriggerEnter { get; set; }

    public Action<int>? OnParticlesTriggerExit { get; set; }

    public Action? OnParticleSystemEnd { get; set; }

    /// <summary>An ID that the owner can use freely.</summary>
    public string ParticlesID { get; private set; } = "";

    private ParticlesCollisionController? Receiver => target?.Get<ParticlesCollisionController>();

    public void SetID(string id) => ParticlesID = id;

    public void Play() => PlayParticles();

    public void PlayParticles()
    {
        firstParticleCollided = false;
        foreach (var system in ChildSystems)
        {
            system.Play();
        }
    }

    /// <summary>Plays the particles once, at the end of the frame when all positions are final.</summary>
    public void PlayOneShot() => DelayedCallsManager.WaitForEndOfFrame(PlayOneShotParticles);

    public void PlayOneShot(int number) => DelayedCallsManager.WaitForEndOfFrame(() => PlayOneShotParticles(number));

    public void PlayOneShot(int number, float interval) =>
        DelayedCallsManager.WaitForEndOfFrame(() => PlayParticlesOneShot(number, interval));

    public void PlayOneShotParticles()
    {
        StopEmitting();
        PlayParticles();
    }

    public void PlayOneShotParticles(int number)
    {
        SetBurst(number);
        PlayOneShotParticles();
    }

    public void PlayParticlesOneShot(int number, float interval)
    {
        SetBurst(number, interval);
        PlayOneShotParticles();
    }

    public void Emit(int count)
    {
        firstParticleCollided = false;
        ParticleSystem.Emit(count);
    }

    /// <summary>Stops emitting particles. Existing ones continue to their end.</summary>
    public void Stop() => StopEmitting();

    public void StopParticles() => DelayedCallsManager.WaitForEndOfFrame(Stop);

    public void StopEmitting()
    {
        foreach (var system in ChildSystems)
        {
            system.Stop();
        }
    }

    /// <summary>Sets the number of particles without changing the interval between them.</summary>
    public void SetBurst(int number)
    {
        var burst = ParticleSystem.Bursts is [var first, ..] ? first : new(1);
        SetBurst(number, burst.Interval);
    }

    /// <summary>
    /// Sets the number of particles and the interval between them in seconds. Without an interval all start at once.
    /// </summary>
    public void SetBurst(int number, float interval)
    {
        var bursts = ParticleSystem.Bursts;
        var start = bursts is [var first, ..] ? first.Time : 0;
        var burst = interval > MergeInterval ? Burst.Chain(number, interval) : new(number);
        bursts.RemoveRange(0, Math.Min(1, bursts.Count));
        bursts.Insert(0, burst with { Time = start });
    }

    public void SetParticlesTriggers(Box collider) => ParticleSystem.Target = target = collider;

    public void SetTriggerEnabled() => ParticleSystem.Target = target;

    public void SetTriggerDisabled() => ParticleSystem.Target = null;

    public void SetUISprite(string picture) => ParticleSystem.Picture = picture;

    /// <summary>Sets the max deviation from the direction, in degrees.</summary>
    public void SetAngle(float angle) => ParticleSystem.Spread = angle;

    /// <summary>Sets the initial direction in degrees, clockwise from the top.</summary>
    public void SetParticleRotation(float rotation) => ParticleSystem.Direction = rotation;

    public void SetStartSpeed(ParticleValue speed) => ParticleSystem.Speed = speed;

    public void SetStartDelay(float delay) => ParticleSystem.StartDelay = delay;

    public void SetLinear(ParticleSystemData linearData) => ParticleSystem.Drift = (linearData.x, linearData.y);

    public void SetOrbital(ParticleSystemData orbitalData) => ParticleSystem.Orbit = orbitalData.z;

    public void SetRadial(ParticleValue radial) => ParticleSystem.Radial = radial;

    public void SetSizeOverLifetime(ParticleSystemData sizeOverLifetime) => ParticleSystem.Scale = sizeOverLifetime.x;

    protected override void OnCreated()
    {
        var system = ParticleSystem;
        system.PlaysOnEnable = playOnAwake;
        system.Target = target = collisionType == ParticleCollisionType.None ? null : triggerCollider;
        system.EndsOnArrival = collisionType == ParticleCollisionType.Trigger ? killOnEnter : killOnCollision;
        system.EndsOnExit = killOnExit;
        system.Arrived += collisionType == ParticleCollisionType.Trigger ? OnEnter : OnCollision;
        system.Left += OnExit;
        system.Ended += () => OnParticleSystemEnd?.Invoke();
    }

    private void OnCollision(int count)
    {
        if (sendMessages)
        {
            OnParticlesCollided?.Invoke(count);
            NotifyArrival(count);
            Receiver?.ParticlesEnter(ParticleSystem, count);
        }
    }

    private void OnEnter(int count)
    {
        if (sendMessages)
        {
            NotifyArrival(count);
            OnParticlesTriggerEnter?.Invoke(count);
            Receiver?.ParticlesEnter(ParticleSystem, count);
        }
    }

    private void OnExit(int count)
    {
        if (sendMessages && collisionType == ParticleCollisionType.Trigger)
        {
            OnParticlesTriggerExit?.Invoke(count);
            Receiver?.ParticlesExit(ParticleSystem, count);
        }
    }

    private void NotifyArrival(int count)
    {
        if (!firstParticleCollided)
        {
            firstParticleCollided = true;
            onFirstCollision?.Invoke();
        }

        if (ParticleSystem.IsLastArrival(count))
        {
            firstParticleCollided = false;
            onLastCollision?.Invoke();
        }

        onAllCollisions?.Invoke();
    }
}
