namespace Lexora.Engine.Tests;

/// <summary>Objects that move, switch and destroy each other while they are told of their own life.</summary>
public sealed class ChaosTests : StageTest
{
    private readonly List<Wild> all = [];
    private Random random = new(0);
    private int patience;

    [Fact]
    public void Whoever_is_active_is_awake_whatever_its_neighbours_do()
    {
        for (var seed = 0; seed < 1000; seed++)
        {
            random = new(seed);
            var home = new SceneObject("Home");
            Stage.Root.Add(home);
            all.Clear();
            for (var i = 0; i < 8; i++)
            {
                all.Add(new Wild(this));
                var parent = i == 0 ? home : all[random.Next(i)].Object;
                parent.Add(new SceneObject($"{i}") { all[i] });
            }

            for (var step = 0; step < 30; step++)
            {
                patience = 10;
                Interfere();
                foreach (var wild in all)
                {
                    var isDue = wild.Object.IsActiveInScene && wild.Enabled && !wild.IsDestroyed;
                    Assert.True(
                        wild.IsActiveAndEnabled == isDue && wild.Heard == isDue,
                        $"seed {seed}, step {step}: '{wild.Object}' awake {wild.IsActiveAndEnabled}, told {wild.Heard}, due {isDue}"
                    );
                }
            }

            Stage.Root.Children.ToList().ForEach(static child => child.DestroyNow());
        }
    }

    private void Interfere()
    {
        if (patience-- <= 0)
        {
            return;
        }

        var (one, other) = (all[random.Next(all.Count)], all[random.Next(all.Count)]);
        switch (random.Next(6))
        {
            case 0 or 1:
                one.Object.Active = !one.Object.Active;
                break;
            case 2:
                one.Enabled = !one.Enabled;
                break;
            case 3
                when !one.Object.IsDestroyed
                    && one.Object.Stage == other.Object.Stage
                    && !IsAbove(one.Object, other.Object):
                one.Object.SetParent(other.Object);
                break;
            case 4:
                one.Object.SiblingIndex = random.Next(3);
                break;
            case 5 when random.Next(4) == 0:
                one.Object.DestroyNow();
                break;
        }
    }

    private static bool IsAbove(SceneObject one, SceneObject? other)
    {
        while (other != null && other != one)
        {
            other = other.Parent;
        }

        return other != null;
    }

    private sealed class Wild(ChaosTests test) : Component
    {
        public bool Heard { get; private set; }

        protected override void OnCreated() => test.Interfere();

        protected override void OnEnabled()
        {
            Heard = true;
            test.Interfere();
        }

        protected override void OnDisabled()
        {
            Heard = false;
            test.Interfere();
        }

        protected override void OnDestroyed() => test.Interfere();
    }
}
