/*
 * Builds random trees of objects whose components call Interfere from their own lifecycle
 * callbacks, so that changes happen in the middle of other changes. After each step, the state of
 * every component is compared with the state of its object and with the last callback it received.
 * The generator and the action budget are shared by the test and all components, and each round
 * has a fixed seed, so a reported seed and step can be replayed.
 */
namespace Lexora.Engine.Tests;

/// <summary>Tests objects that move, deactivate and destroy each other in their own lifecycle callbacks.</summary>
public sealed class LifecycleStressTests : StageTest
{
    private readonly List<ChaoticComponent> all = [];
    private Random random = new(0);
    /// <summary>
    /// Shared by nested calls of Interfere. It limits the recursion, as each action can trigger
    /// callbacks that start further actions.
    /// </summary>
    private int remainingActions;

    [Fact]
    public void Enabled_component_is_active_exactly_while_its_object_is_active()
    {
        for (var seed = 0; seed < 1000; seed++)
        {
            random = new(seed);
            var home = new SceneObject("Home");
            Stage.Root.Add(home);
            all.Clear();
            for (var i = 0; i < 8; i++)
            {
                all.Add(new ChaoticComponent(this));
                // Choosing the parent among the components created earlier always gives a tree
                // without cycles.
                var parent = i == 0 ? home : all[random.Next(i)].Object;
                parent.Add(new SceneObject($"{i}") { all[i] });
            }

            for (var step = 0; step < 30; step++)
            {
                remainingActions = 10;
                Interfere();
                foreach (var component in all)
                {
                    var isExpected = component.Object.IsActiveInScene && component.Enabled && !component.IsDestroyed;
                    Assert.True(
                        component.IsActiveAndEnabled == isExpected && component.IsNotified == isExpected,
                        $"'{component.Object}' enabled: {component.IsActiveAndEnabled}, notified: {component.IsNotified}, expected: {isExpected} (seed {seed}, step {step})"
                    );
                }
            }

            // Copy the list first, because destroying a child changes the collection of children.
            Stage.Root.Children.ToList().ForEach(static child => child.DestroyNow());
        }
    }

    private void Interfere()
    {
        if (remainingActions-- <= 0)
        {
            return;
        }

        var one = all[random.Next(all.Count)];
        var other = all[random.Next(all.Count)];
        switch (random.Next(6))
        {
            case 0 or 1:
                one.Object.Active = !one.Object.Active;
                break;
            case 2:
                one.Enabled = !one.Enabled;
                break;
            // An object can't move below itself or its own descendants. IsAbove also returns true
            // for the same object, so that case is excluded too. If the guard fails, the action is
            // used up without an effect.
            case 3
                when !one.Object.IsDestroyed
                    && one.Object.Stage == other.Object.Stage
                    && !IsAbove(one.Object, other.Object):
                one.Object.SetParent(other.Object);
                break;
            case 4:
                one.Object.SiblingIndex = random.Next(3);
                break;
            // Destroying is rare, 1 in 24 actions, so that enough objects survive the 30 steps.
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

    private sealed class ChaoticComponent(LifecycleStressTests test) : Component
    {
        public bool IsNotified { get; private set; }

        protected override void OnCreated() => test.Interfere();

        protected override void OnEnabled()
        {
            // Set this before interfering: the nested action can disable this component again, and
            // a later assignment would overwrite the false from OnDisabled.
            IsNotified = true;
            test.Interfere();
        }

        protected override void OnDisabled()
        {
            IsNotified = false;
            test.Interfere();
        }

        protected override void OnDestroyed() => test.Interfere();
    }
}
