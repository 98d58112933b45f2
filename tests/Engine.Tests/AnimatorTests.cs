using static Lexora.Engine.Condition;

namespace Lexora.Engine.Tests;

public sealed class AnimatorTests : StageTest
{
    private static readonly AnimationStateMachine Popup = new()
    {
        Bools = ["Instant"],
        Ints = ["Mood"],
        Triggers = ["Show", "Hide"],
        Skip = "Instant",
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
    public void A_clip_moves_the_object_and_calls_the_game_at_its_moments()
    {
        var (animator, card) = Add();
        animator.Trigger("Show");
        Run();
        Assert.Equal(["sound"], Told);
        Assert.Equal(0.5f, card.Box.Scale.X, 3);

        Run(0.15);
        Assert.InRange(card.Box.Scale.X, 0.8f, 0.99f);
        Assert.Equal(["sound"], Told);

        Run(0.2);
        Assert.Equal(["sound", "opened"], Told);
        Assert.Equal("Shown", animator.CurrentState);
        Assert.Equal(1, card.Box.Scale.X);
        Run();
        Assert.True(Stage.UntilNextFrame(drawn: false) is null, "a resting animator wants no frames");
    }

    [Fact]
    public void A_trigger_waits_for_a_state_in_which_it_leads_somewhere()
    {
        var (animator, _) = Add();
        animator.Trigger("Hide");
        animator.Trigger("Show");
        Run(0.1);
        Assert.Equal("Appear", animator.CurrentState);

        Run(0.6);
        Assert.Equal("Hidden", animator.CurrentState);
        Assert.Equal(["sound", "opened", "closed"], Told);
    }

    [Fact]
    public void Parameters_hold_while_the_object_is_inactive()
    {
        var (animator, card) = Add();
        card.Object.Active = false;
        animator.Trigger("Show");
        Run(1);
        Assert.Empty(Told);

        card.Object.Active = true;
        Run();
        Assert.Equal("Appear", animator.CurrentState);
    }

    [Fact]
    public void A_look_passes_into_the_next_and_back_to_rest()
    {
        var (animator, card) = Add();
        animator.Play("Shown");
        Run();
        animator.Set("Mood", 2);
        Run(0.1);
        Assert.InRange(card.Box.Rotation, 3, 7);
        Run(0.3);
        Assert.Equal(10, card.Box.Rotation);

        animator.CrossFade("Shown", 0.1f);
        Run();
        Assert.Equal(0, card.Box.Rotation);
    }

    [Fact]
    public void A_long_frame_still_calls_every_moment()
    {
        var (animator, _) = Add();
        animator.Speed = 1000;
        animator.Trigger("Show");
        Run();
        Run();
        Assert.Equal(["sound", "opened"], Told);
    }

    [Fact]
    public void Whoever_waits_for_a_state_goes_on_at_its_end()
    {
        var (animator, _) = Add();
        animator.Trigger("Show");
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
        Assert.True(hidden.IsCompletedSuccessfully && animator.Finished("Hidden").IsCompleted);
    }

    [Fact]
    public void A_state_that_is_left_too_early_never_lets_its_waiters_go_on()
    {
        var (animator, card) = Add();
        animator.Trigger("Show");
        var (left, next) = (animator.Finished("Appear"), animator.Finished("Disappear"));
        Run(0.1);
        animator.Play("Shown");
        Run();
        Assert.True(left.IsCanceled && !next.IsCompleted);

        card.Object.DestroyNow();
        Run();
        Assert.True(next.IsCanceled);
    }

    [Fact]
    public void A_clips_last_moment_may_lead_on_or_switch_the_object_off()
    {
        var plan = new AnimationStateMachine
        {
            Triggers = ["Hide"],
            States =
            [
                new State("Appear") { Clip = new(0.1f) { { 0.1f, nameof(Hasty.Hide) } } },
                new State("Disappear")
                {
                    When = { On("Hide") },
                    Clip = new(0.1f) { { 0.1f, nameof(Hasty.Leave) } },
                },
            ],
        };
        var animator = new Animator(plan);
        var sceneObject = new SceneObject { new Hasty(), animator };
        Stage.Root.Add(sceneObject);
        var gone = animator.Finished("Disappear");
        Run(0.3);

        Assert.False(sceneObject.Active);
        Assert.True(gone.IsCompletedSuccessfully);
    }

    [Fact]
    public void What_is_switched_on_while_others_move_never_shows_its_place_of_rest()
    {
        var sceneObject = new SceneObject
        {
            new Group(),
            new Animator(new() { States = [new State("Appear") { Clip = new(1) { Track.Fade(0, 1) } }] }),
        };
        sceneObject.Active = false;
        Stage.Root.Add(sceneObject);
        Tween.Delay(0.1f, () => sceneObject.Active = true);
        while (!sceneObject.Active)
        {
            Run();
        }

        Assert.Equal(0, sceneObject.Get<Group>()!.Alpha);
    }

    [Fact]
    public void A_played_state_outranks_what_was_set_before()
    {
        var (animator, _) = Add();
        animator.Play("Shown");
        Run();
        animator.Set("Mood", 2);
        animator.CrossFade("Disappear", 0);
        Run();
        Assert.Equal("Disappear", animator.CurrentState);
    }

    [Fact]
    public void A_skipped_clip_shows_its_end_at_once_and_still_calls_every_moment()
    {
        var (animator, card) = Add();
        animator.Set("Instant", true);
        animator.Trigger("Show");
        Run();
        Assert.Equal(["sound", "opened"], Told);
        Assert.Equal(1, card.Box.Scale.X);

        Run();
        animator.Set("Instant", false);
        animator.Trigger("Hide");
        Run();
        Assert.Equal("Disappear", animator.CurrentState);
    }

    [Fact]
    public void A_state_shows_before_the_next_picture_is_drawn()
    {
        var (animator, card) = Add();
        animator.Play("Appear");
        Assert.Equal(0.5f, card.Box.Scale.X);
        Assert.Empty(Told);
    }

    [Fact]
    public void A_plan_with_an_unknown_name_is_refused()
    {
        Assert.Throws<ArgumentException>(() => new Animator(new() { States = [new State("A") { Next = "B" }] }));
        Assert.Throws<ArgumentException>(() =>
            new Animator(new() { States = [new State("A") { When = { On("X") } }] })
        );

        Stage.Root.Add(new SceneObject("NoCard") { new Animator(Popup) });
        Assert.Contains("Say", Assert.Single(TakeErrors()));
    }

    private (Animator Animator, Card Card) Add()
    {
        var (animator, card) = (new Animator(Popup), new Card(Told));
        Stage.Root.Add(new SceneObject("Card") { card, animator });
        Run();
        return (animator, card);
    }

    private sealed class Hasty : Component
    {
        public void Hide() => Get<Animator>()!.Trigger("Hide");

        public void Leave() => Object.Active = false;
    }

    private sealed class Card(List<string> received) : Component
    {
        public void Say(string what) => received.Add(what);

        public void Opened() => received.Add("opened");
    }
}
