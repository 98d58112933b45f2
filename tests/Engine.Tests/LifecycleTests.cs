/*
 * Checks when a stage creates, enables, starts, disables and destroys components, and what becomes
 * of their waits, tasks and event subscriptions. A test builds a tree of SceneObjects, hands it
 * over through Stage.Root.Add or Stage.Open, and compares the lines that its components append to
 * the shared Received list. Run advances frames, so lines asserted before it come directly from
 * the calls above, while later ones may need a frame. Clearing Received between steps limits an
 * assertion to the lines of its own step.
 */
namespace Lexora.Engine.Tests;

public sealed class LifecycleTests : StageTest
{
    [Fact]
    public void All_objects_of_a_scene_are_created_before_any_is_enabled()
    {
        // Deactivated before the scene opens, this object must leave no line in the expected list,
        // not even "off created".
        var off = new SceneObject("Off") { new LifecycleRecorder("off", Received) };
        off.Active = false;
        Stage.Open(
            new Scene("Play")
            {
                new SceneObject("A")
                {
                    new LifecycleRecorder("a", Received),
                    new SceneObject("Inner") { new LifecycleRecorder("inner", Received) },
                },
                new SceneObject("B") { new LifecycleRecorder("b", Received) },
                off,
            }
        );
        Run();

        // Parents come before their children and siblings keep their order, so "inner" precedes
        // "b". Each phase finishes for the whole scene before the next one begins, which lets an
        // enabled callback rely on objects that stand later in the tree.
        Assert.Equal(
            [
                "a created",
                "inner created",
                "b created",
                "a enabled",
                "inner enabled",
                "b enabled",
                "a started",
                "inner started",
                "b started",
            ],
            Received
        );
    }

    [Fact]
    public void Destroyed_object_is_removed_at_the_end_of_the_frame()
    {
        var witness = new LifecycleRecorder("w", Received);
        var sceneObject = new SceneObject("W") { witness };
        Stage.Root.Add(sceneObject);
        // The delay is much longer than the few frames run here, so only the Destruction token can
        // end it.
        var wait = Frame.Delay(1, witness.Destruction);
        Received.Clear();

        sceneObject.Destroy();
        Assert.Empty(Received);
        Run();

        // Destroy takes effect in the next frame. The object had not yet lived through a frame, so
        // it is still started in that one before it is disabled and removed.
        Assert.Equal(["w started", "w disabled", "w destroyed"], Received);
        Assert.Empty(Stage.Root.Children);
        Run();
        Assert.True(wait.IsCanceled);
    }

    [Fact]
    public void Task_started_by_a_component_stops_when_the_component_is_disabled()
    {
        var witness = new LifecycleRecorder("w", Received);
        var sceneObject = new SceneObject("W") { witness };
        Stage.Root.Add(sceneObject);
        // This Run belongs to the component and ties the task to it, unlike the parameterless Run
        // of the test, which advances frames.
        var first = witness.Run(Rest);
        var second = witness.Run(Rest);

        first.Stop();
        Run();
        Assert.Equal((false, true), (first.IsRunning, second.IsRunning));
        sceneObject.Active = false;
        Run();
        Assert.False(second.IsRunning);

        // Enabling the component again must allow new tasks, so the cancellation caused by the
        // earlier disabling may not carry over to them.
        sceneObject.Active = true;
        var third = witness.Run(Rest);
        Run();
        Assert.True(third.IsRunning);
        sceneObject.Destroy();
        Run();
        Run();
        Assert.False(third.IsRunning);
        // Null means that no further frame is wanted. The stopped delays must therefore not keep
        // the stage waiting.
        Assert.Null(Stage.UntilNextFrame(drawn: false));

        // With a delay of 1000, a task cannot finish by itself during the test, so IsRunning turns
        // false only through a stop.
        static Task Rest(CancellationToken token) => Frame.Delay(1000, token);
    }

    [Fact]
    public void Component_receives_an_event_only_while_it_is_enabled_or_exists()
    {
        var source = new EventSource();
        var component = new EventReceiver(source, Received);
        var sceneObject = new SceneObject("W") { component };
        Stage.Root.Add(sceneObject);
        source.Raise();
        Assert.Equal(["until destroyed", "until disabled"], Received);

        Received.Clear();
        sceneObject.Active = false;
        source.Raise();
        Assert.Equal(["until destroyed"], Received);

        Received.Clear();
        sceneObject.Active = true;
        source.Raise();
        Assert.Equal(["until destroyed", "until disabled"], Received);

        Received.Clear();
        sceneObject.DestroyNow();
        // Subscribing after the destruction must have no effect, otherwise the source would hold
        // on to a component that is gone.
        component.Subscribe("after the end");
        source.Raise();
        Assert.Empty(Received);
    }

    [Fact]
    public void Opening_a_scene_destroys_all_objects_except_those_kept_across_scenes()
    {
        var kept = new SceneObject("Kept") { new LifecycleRecorder("kept", Received) };
        kept.StaysAcrossScenes = true;
        Stage.Open(
            new Scene("One")
            {
                kept,
                new SceneObject("Gone") { new LifecycleRecorder("gone", Received) },
            }
        );
        // Drops the lines from opening the first scene. The kept object must then add none at all:
        // it is neither disabled nor created a second time.
        Received.Clear();

        Stage.Open(new Scene("Two") { new SceneObject("New") { new LifecycleRecorder("new", Received) } });

        Assert.Equal(["gone disabled", "gone destroyed", "new created", "new enabled"], Received);
        Assert.Equal(["Kept", "New"], Stage.Root.Children.Select(child => child.Name));
    }

    [Fact]
    public void Opening_a_scene_unblocks_input_and_resumes_game_time()
    {
        // Nobody releases this block and the clock stands still, so opening the scene has to undo
        // both. The Created callback reads them, which also requires the reset to come before the
        // creation of the new objects.
        Stage.Pointer.Blocker.Block("lost holder");
        Clock.Scale = 0;
        Stage.Open(
            new Scene("Two")
            {
                new LifecycleRecorder("new", Received)
                {
                    Created = () => Received.Add($"{Stage.Pointer.Blocker.IsBlocked} {Clock.Scale}"),
                },
            }
        );

        Assert.Contains("False 1", Received);
    }

    [Fact]
    public void Destroying_a_component_cancels_all_its_waits()
    {
        var witness = new LifecycleRecorder("w", []);
        Stage.Root.Add(new SceneObject { witness });
        Task[] waits =
        [
            witness.Next(),
            witness.Delay(0.1),
            witness.Until(static () => true),
            witness.Delay(0.1, Engine.Time.Real),
        ];
        witness.Object.DestroyNow();
        // Runs past the delays of 0.1, so a wait that survived the destruction would complete and
        // fail the check for cancellation. The condition of Until is already true, yet it too has
        // to end as canceled.
        Run(0.2);

        Assert.All([.. waits, witness.Next()], static wait => Assert.True(wait.IsCanceled));
    }

    [Fact]
    public void Exception_in_one_component_does_not_affect_other_components()
    {
        Stage.Root.Add(
            new SceneObject("X")
            {
                new LifecycleRecorder("bad", Received)
                {
                    Created = () => throw new InvalidOperationException("broken"),
                },
                new LifecycleRecorder("good", Received),
            }
        );

        Assert.Contains("good enabled", Received);
        Assert.Contains("broken", Assert.Single(TakeErrors()));
    }

    /// <summary>
    /// Each row holds a description, what the creation callback of A does to the tree, and the
    /// "enabled" lines expected in order. A is child 0 of Home and B is child 1. Moving A to the
    /// front puts it behind B in the list of children, hence "b enabled" first.
    /// </summary>
    public static TheoryData<string, Action<SceneObject>, string[]> Interruptions =>
        new()
        {
            { "moves to the front", static a => a.MoveToFront(), ["b enabled", "a enabled"] },
            { "deactivates its parent", static a => a.Parent!.Active = false, [] },
            { "deactivates its neighbor", static a => a.Parent!.Children[1].Active = false, ["a enabled"] },
            { "destroys its neighbor", static a => a.Parent!.Children[1].DestroyNow(), ["a enabled"] },
            { "moves to another parent", static a => a.SetParent(a.Stage!.Root), ["a enabled", "b enabled"] },
        };

    [Theory]
    [MemberData(nameof(Interruptions))]
    public void Objects_changed_by_a_creation_callback_are_enabled_only_if_still_active(
        string what,
        Action<SceneObject> interrupt,
        string[] enabled
    )
    {
        var a = new SceneObject("A");
        // The recorder is added after the constructor because its callback needs the finished
        // object.
        a.Add(new LifecycleRecorder("a", Received) { Created = () => interrupt(a) });
        Stage.Open(
            new Scene("Play")
            {
                new SceneObject("Home")
                {
                    a,
                    new SceneObject("B") { new LifecycleRecorder("b", Received) },
                },
            }
        );

        Assert.True(
            enabled.SequenceEqual(Received.Where(line => line.EndsWith("enabled"))),
            $"{what}: {string.Join(", ", Received)}"
        );
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Object_moved_out_of_a_deactivated_or_destroyed_parent_stays_active(bool isDestroyed)
    {
        var movedObject = new SceneObject("Moved") { new LifecycleRecorder("moved", Received) };
        // The mover sits on Home itself, so it pulls the child out while Home is being taken down.
        // The child must then be left alone: no "moved disabled" line may follow.
        var home = new SceneObject("Home") { new ObjectMover(movedObject), movedObject };
        Stage.Root.Add(home);
        if (isDestroyed)
        {
            home.DestroyNow();
        }
        else
        {
            home.Active = false;
        }

        Assert.Equal(["moved created", "moved enabled"], Received);
        Assert.True(movedObject.IsActiveInScene);
    }

    [Fact]
    public void Object_pool_reuses_returned_objects()
    {
        var made = 0;
        // The names count up, so a second object made by the factory would be Tile1 instead of the
        // same Tile0.
        var pool = new ObjectPool(() => new SceneObject($"Tile{made++}") { new Pooled(Received) });
        var board = new SceneObject("Board");
        Stage.Root.Add(board);

        var first = pool.Take(board);
        pool.Return(first, Stage.Root);
        var second = pool.Take(board);

        Assert.Same(first, second);
        Assert.Equal(["spawned", "despawned", "spawned"], Received);
    }

    private sealed class EventSource
    {
        public event Action? Raised;

        public void Raise() => Raised?.Invoke();
    }

    private sealed class EventReceiver(EventSource source, List<string> received) : Component
    {
        /// <summary>
        /// Passes the handler with one action to attach it and one to detach it. How long the
        /// subscription lasts depends on when this is called: from OnCreated until the destruction,
        /// from OnEnabled until the component is disabled.
        /// </summary>
        public void Subscribe(string name) =>
            Subscribe(() => received.Add(name), on => source.Raised += on, off => source.Raised -= off);

        protected override void OnCreated() => Subscribe("until destroyed");

        protected override void OnEnabled() => Subscribe("until disabled");
    }

    /// <summary>Moves another object to the root of the scene as soon as this component is disabled.</summary>
    private sealed class ObjectMover(SceneObject movedObject) : Component
    {
        protected override void OnDisabled() => movedObject.SetParent(Object.Stage!.Root);
    }

    private sealed class Pooled(List<string> received) : Component, IPooled
    {
        public void OnSpawn() => received.Add("spawned");

        public void OnDespawn() => received.Add("despawned");
    }
}
