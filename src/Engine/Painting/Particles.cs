using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// A particle effect: many small pictures that start anywhere in the box, fly and disappear. Coins, for example, fly to
/// a counter, which is notified when they arrive. Speeds are in canvas units per second, y up.
/// </summary>
public sealed partial class Particles : Graphic, IUpdated
{
    private readonly List<Particle> aliveParticles = [];
    private readonly List<int> started = [];
    private float elapsed;
    private bool isRunning;

    /// <summary>
    /// Raised with the number of particles that have reached the <see cref="Target"/>. They are still included in
    /// <see cref="AliveCount"/>.
    /// </summary>
    public event Action<int>? Arrived;

    /// <summary>
    /// Raised with the number of particles that reached the <see cref="Target"/> earlier and have now left it.
    /// </summary>
    public event Action<int>? Left;

    /// <summary>Raised when the last particle has disappeared and no more will start.</summary>
    public event Action? Ended;

    /// <summary>The particles that start after <see cref="Play"/>.</summary>
    public List<Burst> Bursts { get; init; } = [];

    /// <summary>Whether the effect plays whenever it is enabled.</summary>
    public bool PlaysOnEnable { get; set; }

    /// <summary>Seconds from <see cref="Play"/> to the start of the bursts.</summary>
    public float StartDelay { get; set; }

    public Time Clock { get; init; }

    /// <summary>Name of the picture, see <see cref="Pictures"/>.</summary>
    public string Picture { get; set; } = "";

    public SKColor Tint { get; set; } = SKColors.White;

    /// <summary>Width and height of the picture's box.</summary>
    public float Size { get; set; } = 56;

    /// <summary>Lifetime of a particle in seconds.</summary>
    public ParticleValue Lifetime { get; set; } = 0.6f;

    /// <summary>Initial direction, in degrees clockwise from straight up.</summary>
    public float Direction { get; set; }

    /// <summary>Maximum deviation from the direction to each side, in degrees.</summary>
    public float Spread { get; set; } = 180;

    public ParticleValue Speed { get; set; }

    /// <summary>Additional speed to the right and up.</summary>
    public (ParticleValue X, ParticleValue Y) Drift { get; set; }

    /// <summary>Rotation around the center of the box, in degrees per second.</summary>
    public ParticleValue Orbit { get; set; }

    /// <summary>Speed away from the center of the box.</summary>
    public ParticleValue Radial { get; set; }

    public ParticleValue Scale { get; set; } = 1;

    public ParticleValue Opacity { get; set; } = 1;

    /// <summary>
    /// The target of the particles. <see cref="Arrived"/> is raised when particles reach this box, and
    /// <see cref="Left"/> when they leave it.
    /// </summary>
    public Box? Target { get; set; }

    /// <summary>
    /// Whether the particles fly to the target and reach it at the end of their lifetime. Their initial speed makes the
    /// path a curve.
    /// </summary>
    public bool IsHoming { get; set; } = true;

    public bool EndsOnArrival { get; set; } = true;

    public bool EndsOnExit { get; set; }

    /// <summary>Number of visible particles.</summary>
    public int AliveCount => aliveParticles.Count;

    /// <summary>Position on the canvas and opacity of each particle.</summary>
    public IEnumerable<(SKRect Place, float Opacity)> VisibleParticles =>
        aliveParticles.Select(particle =>
        {
            var center = Box.ToCanvas(PlaceOf(particle));
            var halfSize = Size * Scale.At(particle.Progress, particle.RandomFactor) / 2;
            return (
                new SKRect(center.X - halfSize, center.Y - halfSize, center.X + halfSize, center.Y + halfSize),
                Opacity.At(particle.Progress, particle.RandomFactor)
            );
        });

    /// <summary>Whether more particles will start.</summary>
    public bool IsEmitting { get; private set; }

    public bool IsPlaying => IsEmitting || aliveParticles.Count > 0;

    /// <summary>
    /// Whether the effect has ended once the given number of particles has arrived: no others are on their way, and no
    /// more will start.
    /// </summary>
    public bool IsLastArrival(int count) => !IsEmitting && count >= AliveCount;

    /// <summary>
    /// Starts with the first burst, even if the effect is already playing. Does nothing while it is disabled.
    /// </summary>
    public void Play()
    {
        if (!IsActiveAndEnabled)
        {
            return;
        }

        elapsed = -StartDelay;
        started.Clear();
        IsEmitting = true;
        RequestFrame();
    }

    /// <summary>Stops creating particles. Existing ones continue until their lifetime is over.</summary>
    public void Stop() => IsEmitting = false;

    /// <summary>Removes all particles.</summary>
    public void Clear()
    {
        aliveParticles.Clear();
        Object.Invalidate();
    }

    /// <summary>Starts particles immediately, in addition to the bursts.</summary>
    public void Emit(int count)
    {
        if (!IsActiveAndEnabled)
        {
            return;
        }

        aliveParticles.AddRange(Enumerable.Range(0, count).Select(_ => Start()));
        RequestFrame();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (PlaysOnEnable)
        {
            Play();
        }
    }

    protected override void OnDisabled()
    {
        Stop();
        Clear();
        isRunning = false;
    }

    void IUpdated.OnUpdate()
    {
        if (!isRunning)
        {
            return;
        }

        var step = Engine.Clock.DeltaOf(Clock);
        var (arrived, left) = Move(step);
        StartBursts(step);
        RequestFrame();

        // Remove arrived particles after the notification: listeners check whether more are on their way, and may start
        // others.
        var gone = aliveParticles.Where(static particle => particle.IsExpired).ToHashSet();
        Notify(Arrived, arrived);
        Notify(Left, left);
        aliveParticles.RemoveAll(gone.Contains);
        isRunning = IsPlaying;
        if (!isRunning)
        {
            Ended?.Invoke();
        }
    }

    private static void Notify(Action<int>? listeners, int count)
    {
        if (count > 0)
        {
            listeners?.Invoke(count);
        }
    }

    /// <summary>Requests the next frame and a redraw, because an idle game runs no frames by itself.</summary>
    private void RequestFrame()
    {
        isRunning = true;
        Object.Invalidate();
        Next().Forget();
    }

    private void StartBursts(float step)
    {
        if (!IsEmitting)
        {
            return;
        }

        elapsed += step;
        IsEmitting = false;
        for (var i = 0; i < Bursts.Count; i++)
        {
            if (started.Count == i)
            {
                started.Add(0);
            }

            for (; started[i] < Bursts[i].Total && Bursts[i].StartOf(started[i]) <= elapsed; started[i]++)
            {
                // Start particles at the exact time at which they were due between two frames, so that their distances
                // are even.
                aliveParticles.Add(Start(elapsed - Bursts[i].StartOf(started[i])));
            }

            IsEmitting |= started[i] < Bursts[i].Total;
        }
    }
}
