/*
 * Turns the particle counts that ParticlesController passes on into callbacks. HasParticleEntered
 * records that the current run has had an arrival: the first nonzero count sets it, and the last
 * arrival or enabling the component resets it. A single batch that is both first and last raises
 * OnFirstParticle, OnParticlesEnter and OnLastParticle, in that order.
 */
namespace Vex.VFX.Particles;

/// <summary>Receives notifications about particles that arrive at its object or leave it.</summary>
public sealed class ParticlesCollisionController : Component
{
    private bool HasParticleEntered;

    public Action<int, SceneObject>? OnFirstParticle { get; set; }

    public Action<int, SceneObject>? OnParticlesEnter { get; set; }

    public Action<int, SceneObject>? OnParticlesExit { get; set; }

    public Action<SceneObject>? OnLastParticle { get; set; }

    public void ParticlesEnter(Lexora.Engine.Particles particleSystem, int particles)
    {
        if (particles == 0)
        {
            return;
        }

        Log.Info("A particle entered the trigger");
        if (!HasParticleEntered)
        {
            HasParticleEntered = true;
            OnFirstParticle?.Invoke(particles, particleSystem.Object);
        }

        OnParticlesEnter?.Invoke(particles, particleSystem.Object);
        if (particleSystem.IsLastArrival(particles))
        {
            // Reset before the callback, so that the next arrival counts as a first one even if
            // the callback throws.
            HasParticleEntered = false;
            OnLastParticle?.Invoke(particleSystem.Object);
        }
    }

    public void ParticlesExit(Lexora.Engine.Particles particleSystem, int particles)
    {
        if (particles == 0)
        {
            return;
        }

        OnParticlesExit?.Invoke(particles, particleSystem.Object);
        if (particleSystem.IsLastArrival(particles))
        {
            OnLastParticle?.Invoke(particleSystem.Object);
        }
    }

    protected override void OnEnabled() => HasParticleEntered = false;
}
