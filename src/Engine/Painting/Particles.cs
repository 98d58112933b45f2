using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// Many small pictures that start anywhere in the box, fly and vanish: sparks, or coins on their way to a counter, which
/// hears of them when they arrive. Speeds are in units of the canvas a second, y up.
/// </summary>
public sealed partial class Particles : Graphic, IUpdated
{
    private readonly List<Particle> aliveParticles = [];
    private readonly List<int> started = [];
    private float elapsed;
    private bool isRunning;

    /// <summary>So many particles reached the <see cref="Target"/>. They still count as <see cref="AliveCount"/>.</summary>
    public event Action<int>? Arrived;

    /// <summary>So many particles left the <see cref="Target"/> again.</summary>
    public event Action<int>? Left;

    /// <summary>The last particle is gone and no other will start.</summary>
    public event Action? Ended;

    /// <summary>What starts after <see cref="Play"/>.</summary>
    public List<Burst> Bursts { get; init; } = [];

    /// <summary>Starts whenever the object appears.</summary>
    public bool PlaysOnEnable { get; set; }

    /// <summary>Seconds from <see cref="Play"/> to the beginning of the bursts.</summary>
    public float StartDelay { get; set; }

    public Time Clock { get; init; }

    /// <summary>The name of the picture, see <see cref="Pictures"/>.</summary>
    public string Picture { get; set; } = "";

    public SKColor Tint { get; set; } = SKColors.White;

    /// <summary>Side of the picture's box.</summary>
    public float Size { get; set; } = 56;

    /// <summary>Seconds that a particle lives.</summary>
    public ParticleValue Lifetime { get; set; } = 0.6f;

    /// <summary>The way at the start, in degrees clockwise from straight up.</summary>
    public float Direction { get; set; }

    /// <summary>How far a start may lie off the direction to each side, in degrees.</summary>
    public float Spread { get; set; } = 180;

    public ParticleValue Speed { get; set; }

    /// <summary>Speed over life that is added to the right and up.</summary>
    public (ParticleValue X, ParticleValue Y) Drift { get; set; }

    /// <summary>Degrees a second around the middle of the box.</summary>
    public ParticleValue Orbit { get; set; }

    /// <summary>Speed away from the middle of the box.</summary>
    public ParticleValue Radial { get; set; }

    public ParticleValue Scale { get; set; } = 1;

    public ParticleValue Opacity { get; set; } = 1;

    /// <summary>Whose particles' arrival is told.</summary>
    public Box? Target { get; set; }

    /// <summary>Leads the particles to the target within their life: the speed at their start bends the way into a bow.</summary>
    public bool IsHoming { get; set; } = true;

    public bool EndsOnArrival { get; set; } = true;

    public bool EndsOnExit { get; set; }

    /// <summary>How many particles can be seen.</summary>
    public int AliveCount => aliveParticles.Count;

    /// <summary>The place of each on the canvas, and how well it can be seen.</summary>
    public IEnumerable<(SKRect Place, float Opacity)> VisibleParticles =>
        aliveParticles.Select(particle =>
        {
            var (middle, reach) = (
                Box.ToCanvas(PlaceOf(particle)),
                Size * Scale.At(particle.Progress, particle.RandomFactor) / 2
            );
            return (
                new SKRect(middle.X - reach, middle.Y - reach, middle.X + reach, middle.Y + reach),
                Opacity.At(particle.Progress, particle.RandomFactor)
            );
        });

    /// <summary>Whether more may start.</summary>
    public bool IsEmitting { get; private set; }

    public bool IsPlaying => IsEmitting || aliveParticles.Count > 0;

    /// <summary>Whether no other is on its way when so many have arrived.</summary>
    public bool IsLastArrival(int count) => !IsEmitting && count >= AliveCount;

    /// <summary>Begins with the first burst, also when it is playing already. What isn't awake plays nothing.</summary>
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

    /// <summary>Nothing more starts; what flies goes on to its end.</summary>
    public void Stop() => IsEmitting = false;

    /// <summary>Takes away all that flies.</summary>
    public void Clear()
    {
        aliveParticles.Clear();
        Object.Invalidate();
    }

    /// <summary>Starts particles at once, besides any burst.</summary>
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

        // The last of them is still there while its arrival is told, and what is told may start others.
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

    /// <summary>A resting game has no frames, and one that nobody sees draws none.</summary>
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
                // Even steps on the way need starts between the frames.
                aliveParticles.Add(Start(elapsed - Bursts[i].StartOf(started[i])));
            }

            IsEmitting |= started[i] < Bursts[i].Total;
        }
    }
}
