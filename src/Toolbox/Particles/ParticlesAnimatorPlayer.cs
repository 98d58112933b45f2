/*
 * Starts a list of particle systems, together or one by index, when an animation event calls it.
 * On creation it turns off PlaysOnEnable in each system, so that enabling the object doesn't start
 * them before the event.
 */
namespace Vex.VFX.Particles;

/// <summary>Plays particles on animation events.</summary>
public sealed class ParticlesAnimatorPlayer : Component
{
    public IReadOnlyList<Lexora.Engine.Particles> ParticleSystems { get; init; } = [];

    /// <summary>Whether <see cref="PlayParticle"/> removes the particles of the previous run first.</summary>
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
        // An index outside the list, whether negative or too large, gives null here and is
        // ignored.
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
