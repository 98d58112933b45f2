/*
 * Calls PlayOneShot on all listed controllers or on the one at an index, so the effects start at
 * the end of the frame; an index outside the list does nothing.
 */
namespace Vex.VFX.Particles;

/// <summary>Plays particle effects on animation events.</summary>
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
