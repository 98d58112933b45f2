/*
 * Checks the animator: how it changes states, moves an object, raises events and completes the
 * tasks that wait for a state. Most tests call Add, which puts a Card with the Popup state machine
 * on the stage, then set a trigger or parameter and let time pass with Run. Animation events call
 * methods of Card by name, and these write to Received, so its content shows which events were
 * raised and in which order.
 */
using static Lexora.Engine.Condition;

namespace Lexora.Engine.Tests;

public sealed class AnimatorTests : StageTest
{
    /// <summary>
    /// The first state, Hidden, is where an animator starts. When holds the conditions for entering
    /// a state, From limits the states it can be entered from, and Next follows when the clip ends.
    /// While Instant is true, clips jump to their end.
    /// </summary>
    private static readonly AnimationStateMachine Popup = new()
    {
        Bools = ["Instant"],
        Ints = ["Mood"],
        Triggers = ["Show", "Hide"],
        SkipParameter = "Instant",
        States =
        [
            new State("Hidden") { Clip = new(0) { Track.Fade(0, 0) } },
            new State("Appear")
            {
                When = { On("Show") },
                Clip = new(0.3f)
                {
                    Track.Scale(0.5f, 1),
                    Track.Fade(0, 1),
                    { 0, nameof(Card.Say), "sound" },
                    { 0.3f, nameof(Card.Opened) },
                },
                Next = "Shown",
            },
            new State("Shown"),
            new State("Glad")
            {
                When = { Is("Mood", 2) },
                From = ["Shown"],
                Blend = 0.2f,
                Clip = new(1) { Track.Rotate(10, 10) },
            },
            new State("Disappear")
            {
                When = { On("Hide") },
                From = ["Shown", "Glad"],
                Clip = new(0.1f) { { 0.1f, nameof(Card.Say), "closed" } },
                Next = "Hidden",
            },
        ],
    };

    [Fact]
    public void Animation_clip_animates_its_object_and_raises_each_event_at_its_set_time()
    {
        var (animator, card) = Add();
        animator.Trigger("Show");
        Run();
        Assert.Equal(["sound"], Received);
        Assert.Equal(0.5f, card.Box.Scale.X, 3);

        Run(0.15);
        // Halfway through the 0.3 seconds a linear track would be near 0.75. The lower bound of
        // 0.8 expects a curve that starts fast.
        Assert.InRange(card.Box.Scale.X, 0.8f, 0.99f);
        Assert.Equal(["sound"], Received);

        Run(0.2);
        Assert.Equal(["sound", "opened"], Received);
        Assert.Equal("Shown", animator.CurrentState);
        Assert.Equal(1, card.Box.Scale.X);
        Run();
        // Shown has no clip, so nothing is left to animate and the stage may stop asking for
        // frames.
        Assert.True(Stage.UntilNextFrame(drawn: false) is null, "an idle animator needs no frames");
    }

    [Fact]
    public void Animator_trigger_stays_set_until_a_state_accepts_it()
    {
        var (animator, _) = Add();
        // Hidden is not in the From list of Disappear, so this trigger has to wait. Show leads to
        // Appear, and after 0.3 seconds Shown accepts the waiting Hide.
        animator.Trigger("Hide");
        animator.Trigger("Show");
        Run(0.1);
        Assert.Equal("Appear", animator.CurrentState);

        Run(0.6);
        Assert.Equal("Hidden", animator.CurrentState);
        Assert.Equal(["sound", "opened", "closed"], Received);
    }

    [Fact]
    public void Animator_trigger_set_while_the_object_is_inactive_takes_effect_when_it_is_activated()
    {
        var (animator, card) = Add();
        // An inactive object does not advance its animator, so no event is raised in the whole
        // second, but the trigger is kept.
        card.Object.Active = false;
        animator.Trigger("Show");
        Run(1);
        Assert.Empty(Received);

        card.Object.Active = true;
        Run();
        Assert.Equal("Appear", animator.CurrentState);
    }

    [Fact]
    public void Crossfading_to_another_animator_state_restores_the_original_rotation()
    {
        var (animator, card) = Add();
        animator.Play("Shown");
        Run();
        animator.Set("Mood", 2);
        Run(0.1);
        // Half of the 0.2 second blend has passed, so the rotation is around 5, half of the 10
        // degrees of Glad.
        Assert.InRange(card.Box.Rotation, 3, 7);
        Run(0.3);
        Assert.Equal(10, card.Box.Rotation);

        animator.CrossFade("Shown", 0.1f);
        Run();
        // Shown has no rotation track. The value from before the animation must come back, or the
        // card would stay tilted.
        Assert.Equal(0, card.Box.Rotation);
    }

    [Fact]
    public void All_animation_events_skipped_by_a_long_frame_are_raised()
    {
        var (animator, _) = Add();
        // At this speed one millisecond covers a whole second, so a single frame jumps over the
        // clip of 0.3 seconds and both its events.
        animator.Speed = 1000;
        animator.Trigger("Show");
        Run();
        Run();
        Assert.Equal(["sound", "opened"], Received);
    }

    [Fact]
    public void Animator_Finished_task_completes_when_the_given_state_ends()
    {
        var (animator, _) = Add();
        animator.Trigger("Show");
        // The animator has not entered Appear yet. The task waits for the state to be entered and
        // then to end.
        var shown = animator.Finished("Appear");
        Run(0.25);
        Assert.False(shown.IsCompleted);
        Run(0.1);
        Assert.True(shown.IsCompletedSuccessfully);

        var hidden = animator.Finished("Disappear");
        Run(1);
        Assert.False(hidden.IsCompleted);
        animator.Trigger("Hide");
        Run(0.15);
        // The clip of Hidden has no length and has already ended, so its task is complete at once.
        Assert.True(hidden.IsCompletedSuccessfully && animator.Finished("Hidden").IsCompleted);
    }

    [Fact]
    public void Animator_Finished_task_is_canceled_if_the_given_state_is_left_early()
    {
        var (animator, card) = Add();
        animator.Trigger("Show");
        var left = animator.Finished("Appear");
        var next = animator.Finished("Disappear");
        Run(0.1);
        animator.Play("Shown");
        Run();
        // Play leaves Appear before its clip ends, which cancels that task. Disappear was never
        // entered, so its task stays open until the object is destroyed.
        Assert.True(left.IsCanceled && !next.IsCompleted);

        card.Object.DestroyNow();
        Run();
        Assert.True(next.IsCanceled);
    }

    [Fact]
    public void Animation_event_at_the_end_of_a_clip_can_change_the_state_or_deactivate_the_object()
    {
        var stateMachine = new AnimationStateMachine
        {
            Triggers = ["Hide"],
            States =
            [
                new State("Appear") { Clip = new(0.1f) { { 0.1f, nameof(SelfHidingPopup.Hide) } } },
                new State("Disappear")
                {
                    When = { On("Hide") },
                    Clip = new(0.1f) { { 0.1f, nameof(SelfHidingPopup.Leave) } },
                },
            ],
        };
        var animator = new Animator(stateMachine);
        var sceneObject = new SceneObject { new SelfHidingPopup(), animator };
        Stage.Root.Add(sceneObject);
        // Appear starts without a trigger because it is the first state. Its last event triggers
        // Hide, and the last event of Disappear deactivates the object that the animator belongs
        // to. The task must still complete rather than be canceled.
        var gone = animator.Finished("Disappear");
        Run(0.3);

        Assert.False(sceneObject.Active);
        Assert.True(gone.IsCompletedSuccessfully);
    }

    [Fact]
    public void Object_activated_by_a_tween_immediately_shows_the_first_value_of_its_animation()
    {
        var sceneObject = new SceneObject
        {
            new Group(),
            new Animator(new() { States = [new State("Appear") { Clip = new(1) { Track.Fade(0, 1) } }] }),
        };
        sceneObject.Active = false;
        Stage.Root.Add(sceneObject);
        Tween.Delay(0.1f, () => sceneObject.Active = true);
        // The loop stops right after the frame in which the tween activates the object. The alpha
        // must already be 0 then, or the object would be visible for one frame before it fades in.
        while (!sceneObject.Active)
        {
            Run();
        }

        Assert.Equal(0, sceneObject.Get<Group>()!.Alpha);
    }

    [Fact]
    public void Animator_CrossFade_overrides_a_parameter_that_was_set_before()
    {
        var (animator, _) = Add();
        animator.Play("Shown");
        Run();
        animator.Set("Mood", 2);
        // Mood 2 would lead from Shown to Glad at the next update. The direct call has to win over
        // this pending transition.
        animator.CrossFade("Disappear", 0);
        Run();
        Assert.Equal("Disappear", animator.CurrentState);
    }

    [Fact]
    public void Skipped_animation_clip_shows_its_end_immediately_and_raises_all_events()
    {
        var (animator, card) = Add();
        animator.Set("Instant", true);
        animator.Trigger("Show");
        Run();
        Assert.Equal(["sound", "opened"], Received);
        Assert.Equal(1, card.Box.Scale.X);

        // This step lets the animator go on from Appear to Shown, where Hide is accepted. Instant
        // is turned off so that Disappear lasts long enough to be observed.
        Run();
        animator.Set("Instant", false);
        animator.Trigger("Hide");
        Run();
        Assert.Equal("Disappear", animator.CurrentState);
    }

    [Fact]
    public void Playing_an_animator_state_applies_its_first_values_immediately()
    {
        var (animator, card) = Add();
        animator.Play("Appear");
        // There is no Run after Play: the first values are set within the call, but even an event
        // at time 0 waits for a frame.
        Assert.Equal(0.5f, card.Box.Scale.X);
        Assert.Empty(Received);
    }

    [Fact]
    public void Animator_definition_with_an_unknown_state_or_trigger_is_rejected()
    {
        // Names are checked when the animator is created, so a wrong one shows up even if its
        // state would never be reached.
        Assert.Throws<ArgumentException>(() => new Animator(new() { States = [new State("A") { Next = "B" }] }));
        Assert.Throws<ArgumentException>(() =>
            new Animator(new() { States = [new State("A") { When = { On("X") } }] })
        );
    }

    [Fact]
    public void Animation_event_without_a_matching_method_is_logged()
    {
        Stage.Root.Add(new SceneObject("NoCard") { new Animator(Popup) });
        // No state with an event has been entered, so the methods are looked up in advance. One
        // message is expected although both Say and Opened are missing.
        Assert.Contains("Say", Assert.Single(TakeErrors()));
    }

    private (Animator Animator, Card Card) Add()
    {
        var animator = new Animator(Popup);
        var card = new Card(Received);
        Stage.Root.Add(new SceneObject("Card") { card, animator });
        // Lets the animator enter Hidden before the test sets its first trigger.
        Run();
        return (animator, card);
    }

    private sealed class SelfHidingPopup : Component
    {
        public void Hide() => Get<Animator>()!.Trigger("Hide");

        public void Leave() => Object.Active = false;
    }

    /// <summary>
    /// Writes into the list of the test, so the events can still be checked after the card is
    /// destroyed.
    /// </summary>
    private sealed class Card(List<string> received) : Component
    {
        public void Say(string what) => received.Add(what);

        public void Opened() => received.Add("opened");
    }
}
