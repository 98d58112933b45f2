namespace Vex.VFX.Particles;

/// <summary>Starts particles at the moments of the animations of its object.</summary>
public sealed class ParticlesAnimatorPlayer : Component
{
    public IReadOnlyList<Lexora.Engine.Particles> ParticleSystems { get; init; } = [];

    /// <summary>Takes away what still flies from the last time.</summary>
    public bool forcePlay { get; init; }

    public void PlayParticles()
    {
        foreach (var system in ParticleSystems)
        {
            system.Play();
        }
    }

    public void PlayParticles(int index) => PlayParticle(index);

    public void PlayParticle(int index)
    {
        if (ParticleSystems.ElementAtOrDefault(index) is not { } system)
        {
            return;
        }

        if (forcePlay)
        {
            system.Stop();
            system.Clear();
        }

        system.Play();
    }

    protected override void OnCreated()
    {
        foreach (var system in ParticleSystems)
        {
            system.PlaysOnEnable = false;
        }
    }
}
