namespace Vex.VFX.Particles;

/// <summary>Starts whole effects at the moments of the animations of its object.</summary>
public sealed class ParticlesControllerAnimatorPlayer : Component
{
    public IReadOnlyList<ParticlesController> ParticleSystems { get; init; } = [];

    public void PlayParticles()
    {
        foreach (var controller in ParticleSystems)
        {
            controller.PlayOneShot();
        }
    }

    public void PlayParticle(int index) => ParticleSystems.ElementAtOrDefault(index)?.PlayOneShot();
}
