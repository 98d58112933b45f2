/*
 * Checks when a particle effect emits, how long its particles live and which events it raises.
 * Tests place an effect at the center of the stage through Add, advance time with Run, and compare
 * AliveCount or the recorded events with what speed, distance and lifetime allow. The target for
 * flying particles is the counter object that the constructor adds.
 */
namespace Lexora.Engine.Tests;

public sealed class ParticleTests : StageTest
{
    private readonly SceneObject counter = new("Counter") { Box.Sized(60, 60, x: 300, y: 600) };
    private readonly List<double> arrivals = [];

    public ParticleTests()
    {
        Stage.Root.Add(counter);
        // A red square from -50 to 50 around its origin, so the pixel at the center of an emitted
        // particle is red.
        Pictures.Add("spark", new PicturePart("M-50-50L50-50L50 50L-50 50Z") { Fill = SKColors.Red });
    }

    [Fact]
    public void Particle_effect_raises_the_Arrived_event_for_each_flying_coin()
    {
        var coins = Add(
            new Particles
            {
                Target = counter.Box,
                Bursts = [Burst.Chain(10, 0.04f)],
                Speed = 500,
            }
        );
        var wasLast = new List<bool>();
        coins.Arrived += count =>
        {
            arrivals.AddRange(Enumerable.Repeat(Time.Seconds, count));
            // The arriving particles are still part of AliveCount during the event. A count that
            // reaches it, with no emission to come, therefore marks the last arrival.
            wasLast.Add(!coins.IsEmitting && count >= coins.AliveCount);
        };
        coins.Ended += () => Received.Add("ended");
        coins.Play();
        Run(0.3);
        Assert.Empty(arrivals);
        // One coin leaves each 0.04 seconds, so about 0.3 / 0.04 = 7.5 are out by now. Ten coins
        // span 9 * 0.04 = 0.36 seconds, which is why the arrivals are expected to spread that far.
        Assert.InRange(coins.AliveCount, 7, 9);

        Run(1);
        Assert.Equal(10, arrivals.Count);
        Assert.InRange(arrivals[0], 0.4, 0.65);
        Assert.InRange(arrivals[^1] - arrivals[0], 0.25, 0.47);
        Assert.Equal([.. Enumerable.Repeat(false, wasLast.Count - 1), true], wasLast);
        Assert.Equal(["ended"], Received);
        Assert.Equal(0, coins.AliveCount);
    }

    [Fact]
    public void Stopping_a_particle_effect_keeps_the_particles_that_were_already_emitted()
    {
        var sparks = Add(new Particles { Bursts = [new(5), new(5, Time: 0.3f)], Lifetime = 0.5f });
        sparks.Play();
        Run();
        Assert.Equal(5, sparks.AliveCount);
        sparks.Stop();
        Run(0.3);
        // The second burst was due at 0.3, so a count of 5 shows that it was dropped. The next Run
        // passes the lifetime of 0.5.
        Assert.Equal(5, sparks.AliveCount);
        Run(0.3);
        Assert.False(sparks.IsPlaying);
    }

    [Fact]
    public void Stopping_a_particle_effect_before_its_first_burst_raises_Ended()
    {
        var sparks = Add(new Particles { Bursts = [new(5)], StartDelay = 1 });
        sparks.Ended += () => Received.Add("ended");
        sparks.Play();
        Run();
        Assert.Empty(Received);
        sparks.Stop();
        Run();
        Run();
        Assert.Equal(["ended"], Received);
    }

    [Fact]
    public void Particles_that_fly_through_their_target_raise_Arrived_and_Left()
    {
        var sparks = Add(
            new Particles
            {
                Target = counter.Box,
                IsHoming = false,
                EndsOnArrival = false,
                Lifetime = 2,
                Speed = 600,
                Spread = 0,
            }
        );
        // Starts 600 away from the target on a straight line. At a speed of 600 the particles
        // enter the box, which reaches 30, after 0.95 seconds and leave it after 1.05, well before
        // their lifetime of 2 ends.
        sparks.Object.Box.Position = new(300, 0);
        sparks.Arrived += count => Received.Add($"{count} came");
        sparks.Left += count => Received.Add($"{count} left");
        sparks.Emit(3);
        Run(1.5);
        Assert.Equal(["3 came", "3 left"], Received);
        Assert.Equal(3, sparks.AliveCount);
    }

    [Fact]
    public void Particles_are_removed_when_their_object_is_deactivated()
    {
        using var picture = new SKBitmap(1080, 1920);
        var sparks = Add(new Particles { Picture = "spark", Lifetime = 10 });
        sparks.Emit(1);
        Draw(picture);
        Assert.Equal(SKColors.Red, picture.GetPixel(540, 960));
        Assert.Equal(0, Stage.UntilNextFrame());

        // Switching off and on again without a frame in between must still remove the particle,
        // whose lifetime of 10 is far from over.
        sparks.Object.Active = false;
        sparks.Object.Active = true;
        Draw(picture);
        Draw(picture);
        Assert.Equal(0, picture.GetPixel(540, 960).Alpha);
        Assert.NotEqual(0, Stage.UntilNextFrame());
    }

    private Particles Add(Particles particles)
    {
        Stage.Root.Add(new SceneObject("Particles") { Box.Square(0), particles });
        return particles;
    }
}
