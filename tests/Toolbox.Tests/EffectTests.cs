/*
 * Checks how many particles an effect emits and which events it raises when they arrive. Add puts
 * the counter and an effect on the stage and runs it once, so a test has to set up the counter's
 * components before calling Add. The collision test records its callbacks in Received, where their
 * order can be compared.
 */
using Vex.VFX.Particles;

namespace Lexora.Toolbox.Tests;

public sealed class EffectTests : StageTest
{
    private readonly SceneObject counter = new("Counter") { Box.Sized(60, 60, y: 600) };

    /// <summary>
    /// Without an interval of its own, PlayOneShot uses that of the burst. With 0.005 s the third
    /// particle is due 0.01 s after the first, so all three are out at the first count.
    /// </summary>
    [Theory]
    [InlineData(0.05f, 5, 0, 1)]
    [InlineData(0, 5, 0, 5)]
    [InlineData(0.05f, 3, 0.005f, 3)]
    public void Particle_burst_with_an_interval_emits_particles_one_by_one(
        float interval,
        int number,
        float ownInterval,
        int atOnce
    )
    {
        // The lifetime of 5 s outlasts the test, so AliveCount equals the number emitted so far.
        var effect = Add(new(), new() { Bursts = [new(1, Interval: interval)], Lifetime = 5 });
        if (ownInterval > 0)
        {
            effect.PlayOneShot(number, ownInterval);
        }
        else
        {
            effect.PlayOneShot(number);
        }

        Run();
        Run();
        Assert.Equal(atOnce, effect.ParticleSystem.AliveCount);
        Run(1);
        Assert.Equal(number, effect.ParticleSystem.AliveCount);
    }

    [Theory]
    [InlineData(ParticlesController.ParticleCollisionType.Collider)]
    [InlineData(ParticlesController.ParticleCollisionType.Trigger)]
    public void First_and_last_arriving_particles_raise_their_own_events(ParticlesController.ParticleCollisionType type)
    {
        counter.Add(
            new ParticlesCollisionController
            {
                OnFirstParticle = (_, _) => Received.Add("counter first"),
                OnLastParticle = _ => Received.Add("counter last"),
            }
        );
        var effect = Add(
            new()
            {
                collisionType = type,
                triggerCollider = counter.Box,
                killOnCollision = true,
                killOnEnter = true,
            },
            new() { Bursts = [Burst.Chain(4, 0.2f)], Lifetime = 0.1f }
        );
        effect.onFirstCollision = () => Received.Add("first");
        effect.onAllCollisions = () => Received.Add("some");
        effect.onLastCollision = () => Received.Add("last");
        effect.OnParticleSystemEnd = () => Received.Add("end");
        // The second wave shows that the counting of first and last starts over with each Play.
        for (var wave = 0; wave < 2; wave++)
        {
            Received.Clear();
            effect.Play();
            Run(1);
            // Each of the four particles gives one "some". The first one adds "first" before it
            // and "counter first" after it, the fourth adds "last" and "counter last" in the same
            // way, and "end" follows once no particle is left.
            Assert.Equal(
                ["first", "some", "counter first", "some", "some", "last", "some", "counter last", "end"],
                Received
            );
        }
    }

    [Fact]
    public void Animation_event_with_an_index_plays_the_particle_system_at_that_index()
    {
        var sparks = new Particles
        {
            Bursts = [new(2)],
            Lifetime = 9,
            PlaysOnEnable = true,
        };
        var player = new ParticlesAnimatorPlayer { ParticleSystems = [sparks], forcePlay = true };
        Stage.Root.Add(new SceneObject("Clip") { player, sparks });
        Run();
        // The player keeps its systems from starting by themselves, even with PlaysOnEnable set.
        Assert.Equal(0, sparks.AliveCount);

        player.PlayParticle(0);
        // An index outside the list is ignored and does not throw.
        player.PlayParticle(7);
        Run();
        player.PlayParticle(0);
        Run();
        // The first pair would live for 9 s, so 2 and not 4 shows that a repeated call does not
        // add a second pair to it.
        Assert.Equal(2, sparks.AliveCount);
    }

    private ParticlesController Add(ParticlesController controller, Particles particles)
    {
        Stage.Root.Add(counter);
        Stage.Root.Add(new SceneObject("Effect") { Box.Square(10), particles, controller });
        Run();
        return controller;
    }
}
