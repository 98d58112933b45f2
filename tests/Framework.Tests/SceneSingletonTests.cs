namespace Lexora.Framework.Tests;

public class SceneSingletonTests : StageTest
{
    [Fact]
    public void The_first_look_up_makes_what_no_scene_has_and_keeps_it()
    {
        var made = Purse.Instance;
        Stage.Open(new Scene("Next"));

        Assert.Same(made, Purse.Instance);
        Assert.Equal("Purse", made.Object.Name);
        Assert.False(made.IsDestroyed);
    }

    [Fact]
    public void A_scenes_own_manager_is_found_before_its_turn_to_wake()
    {
        var coins = 0;
        Stage.Open(
            new Scene("Shop")
            {
                new Witness("early", Told) { WhenCreated = () => coins = Purse.Instance.Coins },
                new Purse { Coins = 30 },
            }
        );

        Assert.Equal(30, coins);
        Assert.Single(Stage.FindAll<Purse>());
    }

    [Fact]
    public void A_scene_with_two_copies_is_refused() =>
        Assert.Throws<InvalidOperationException>(() =>
            new Scene("Shop")
            {
                new Purse(),
                new SceneObject("Counter") { new SceneObject { new Purse() } },
            }
        );

    [Fact]
    public void A_later_copy_leaves_with_its_whole_object_and_never_wakes()
    {
        Stage.Open(new Scene("First") { new Purse { Coins = 1 } });
        var copy = new SceneObject("Copy")
        {
            new Purse { Coins = 2 },
            new SceneObject("Child") { new Witness("child", Told) },
        };
        var late = new SceneObject("Late");
        Stage.Open(new Scene("Second") { copy, late });
        late.Add(new Purse { Coins = 3 });
        Assert.DoesNotContain(Stage.FindAll<Purse>(includeInactive: true), static wallet =>
            wallet.IsActiveAndEnabled && wallet.Coins > 1
        );
        Run();

        Assert.True(copy.IsDestroyed && late.IsDestroyed);
        Assert.Equal(1, Purse.Instance.Coins);
        Assert.Empty(Told);
    }

    [Fact]
    public void A_closing_game_makes_no_new_manager_and_keeps_the_old_one_in_reach()
    {
        var wallet = Purse.Instance;
        Stage.Root.Add(new SceneObject { new LastLook(Told) });
        Stage.Dispose();

        Assert.Equal(["purse: True", "wardrobe: False"], Told);
        Assert.True(wallet.IsDestroyed);
    }

    private sealed class Purse : SceneSingleton<Purse>
    {
        public int Coins { get; init; }
    }

    private sealed class Wardrobe : SceneSingleton<Wardrobe>;

    private sealed class LastLook(List<string> received) : Component
    {
        protected override void OnDestroyed()
        {
            received.Add($"purse: {Purse.Instance != null}");
            received.Add($"wardrobe: {Wardrobe.Instance != null}");
        }
    }
}
