/*
 * Checks how a singleton component is created, found, kept and destroyed as scenes open and close.
 * The tests read Instance on the nested Purse and Wardrobe types, which finds a component on the
 * stage or, if there is none, may create one. Tests that care about lifecycle events let
 * components write to the Received list and compare it at the end.
 */
namespace Lexora.Framework.Tests;

public class SceneSingletonTests : StageTest
{
    [Fact]
    public void Missing_singleton_is_created_on_first_use_and_kept_across_scenes()
    {
        var created = Purse.Instance;
        Stage.Open(new Scene("Next"));

        Assert.Same(created, Purse.Instance);
        Assert.Equal("Purse", created.Object.Name);
        Assert.False(created.IsDestroyed);
    }

    [Fact]
    public void Worker_thread_can_use_a_singleton_but_not_create_one()
    {
        // Without a Purse the worker's call must fail and leave none behind. Once this thread has
        // created one, the same call returns it.
        Assert.Throws<InvalidOperationException>(FindOnWorker);
        Assert.Empty(Stage.FindAll<Purse>());

        var created = Purse.Instance;
        Assert.Same(created, FindOnWorker());

        static Purse FindOnWorker() => Frame.OnWorker(static () => Purse.Instance).GetAwaiter().GetResult();
    }

    [Fact]
    public void Scene_singleton_can_be_found_before_it_is_initialized()
    {
        // The recorder is listed before the Purse, so its callback asks for Instance early.
        // Reading 30 instead of 0 shows that the scene's own Purse was found.
        var coins = 0;
        Stage.Open(
            new Scene("Shop")
            {
                new LifecycleRecorder("early", Received) { Created = () => coins = Purse.Instance.Coins },
                new Purse { Coins = 30 },
            }
        );

        Assert.Equal(30, coins);
        Assert.Single(Stage.FindAll<Purse>());
    }

    [Fact]
    public void Scene_with_two_instances_of_a_singleton_is_rejected() =>
        Assert.Throws<InvalidOperationException>(() =>
            new Scene("Shop")
            {
                new Purse(),
                new SceneObject("Counter") { new SceneObject { new Purse() } },
            }
        );

    [Fact]
    public void Second_instance_of_a_singleton_component_and_its_object_are_destroyed()
    {
        Stage.Open(new Scene("First") { new Purse { Coins = 1 } });
        var copy = new SceneObject("Copy")
        {
            new Purse { Coins = 2 },
            new SceneObject("Child") { new LifecycleRecorder("child", Received) },
        };
        // The copy arrives together with its scene, while this object gets its Purse only after
        // the scene has opened. Both ways must end in destruction.
        var late = new SceneObject("Late");
        Stage.Open(new Scene("Second") { copy, late });
        late.Add(new Purse { Coins = 3 });
        Assert.DoesNotContain(Stage.FindAll<Purse>(includeInactive: true), static wallet =>
            wallet.IsActiveAndEnabled && wallet.Coins > 1
        );
        Run();

        Assert.True(copy.IsDestroyed && late.IsDestroyed);
        Assert.Equal(1, Purse.Instance.Coins);
        // The recorder below the copy has reported nothing, so it went down with its parent
        // without a recorded lifecycle event.
        Assert.Empty(Received);
    }

    [Fact]
    public void Closing_the_game_creates_no_new_singletons()
    {
        var wallet = Purse.Instance;
        Stage.Root.Add(new SceneObject { new SingletonReader(Received) });
        Stage.Dispose();

        Assert.Equal(["purse: True", "wardrobe: False"], Received);
        Assert.True(wallet.IsDestroyed);
    }

    private sealed class Purse : SceneSingleton<Purse>
    {
        public int Coins { get; init; }
    }

    private sealed class Wardrobe : SceneSingleton<Wardrobe>;

    private sealed class SingletonReader(List<string> received) : Component
    {
        protected override void OnDestroyed()
        {
            received.Add($"purse: {Purse.Instance != null}");
            received.Add($"wardrobe: {Wardrobe.Instance != null}");
        }
    }
}
