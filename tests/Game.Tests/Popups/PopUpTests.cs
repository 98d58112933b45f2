/*
 * Checks how a popup opens, takes input and closes, in a small scene that holds one button named
 * "Below" and the canvas for popups. A test opens a template through the game helper or directly
 * through PopUpsManager, moves time on with taps and waits, then checks the popup's state and what
 * it recorded. The nested popup classes supply that record: a list of raised events, counters of
 * answers and purchases, and an animation without a closing event. xUnit creates the class anew
 * for each test, so the scene isn't shared, but the static click counter is.
 */
namespace Lexora.Game.Tests.Popups;

public sealed class PopUpTests : IDisposable
{
    private static readonly PopUpTemplate Question = new(typeof(QuestionPopup), PopUpType.None, static () =>
        QuestionPopup.Build("Sure?")
    );

    private readonly TestFiles files = new();
    private readonly TestGame game = new(
        new("Popups")
        {
            new AudioService(),
            new HapticsManager(),
            new SceneObject("Board")
            {
                Box.Canvas(),
                Button.Build(Box.Sized(300, 150, Anchor.TopLeft), "Below", static () => below++),
            },
            PopUpsCanvas.Build(),
        }
    );

    /// <summary>
    /// Static because the scene is built in a field initializer, whose lambdas can't use instance
    /// members. The constructor therefore sets it back to 0, or clicks of an earlier test would be
    /// counted.
    /// </summary>
    private static int below;

    public PopUpTests() => below = 0;

    [Fact]
    public void Popup_raises_each_of_its_events_once_per_opening()
    {
        // Opening through the game helper returns after Opened was raised, so both opening events
        // are already in the list.
        var popup = (QuestionPopup)game.Open(Question);
        Assert.Equal("AppearSound Opened", popup.TakeEvents());
        Assert.True(PopUpsManager.PopUpOpen);

        game.Tap("Yes");
        // After 0.1 s the popup is still closing. The manager no longer reports an open popup, yet
        // IsOpen still finds this one, and showing its template again gives null.
        game.Wait(0.1);
        Assert.False(PopUpsManager.PopUpOpen);
        Assert.True(PopUpsManager.IsOpen<QuestionPopup>());
        Assert.Null(PopUpsManager.ShowPopUp(Question));

        game.Wait(0.1);
        Assert.Equal("HideSound VirtualClosed Closed", popup.TakeEvents());
        Assert.Empty(game.Texts.Except(["Below"]));

        // The instance is reused. TakeEvents emptied its list, so the exact comparison below would
        // reveal an event that is raised twice in the second opening.
        Assert.Same(popup, game.Open(Question));
        Assert.Contains("Sure?", game.Texts);
        Assert.Equal("AppearSound Opened", popup.TakeEvents());
    }

    [Fact]
    public void Popup_blocks_clicks_on_the_objects_below_from_its_first_to_its_last_frame()
    {
        // Shown directly through the manager, without waiting for the opening, so that the loop
        // also clicks during the first frames.
        var popup = (QuestionPopup)PopUpsManager.ShowPopUp(Question)!;
        while (popup.IsActiveAndEnabled)
        {
            // The loop has no wait of its own: it ends because each tap lets the game run on until
            // the popup becomes inactive.
            game.Tap("Below");
            // Answers only once the popup has opened. The second tap hits a popup that is already
            // closing and must not count, so Answers ends at 1 and not at 2.
            if (popup.Answers == 0 && popup.Events.Contains("Opened"))
            {
                game.Tap("Yes");
                game.Tap("Yes");
            }
        }

        Assert.Equal((0, 1), (below, popup.Answers));
        // The same tap reaches the button once the popup is gone, which proves that the earlier
        // taps were blocked and did not just miss.
        game.Tap("Below");
        Assert.Equal(1, below);
    }

    [Fact]
    public void Popup_can_be_answered_while_the_game_is_paused_and_board_input_is_blocked()
    {
        game.Screen.Stage.Pointer.Blocker.Block("Board");
        // With a time scale of 0, the popup can open, and close within 0.3 s, only if its
        // animations don't depend on the scaled clock.
        Clock.Scale = 0;
        var popup = game.Open(Question);
        game.Tap("Yes");
        game.Wait(0.3);
        Assert.False(popup.IsActiveAndEnabled);
    }

    [Fact]
    [ExpectedErrors("A handler can fail")]
    public void Popup_closes_even_if_its_animation_raises_no_closing_event()
    {
        var popup = game.Open(
            new PopUpTemplate(typeof(PopupWithoutClosingEvent), PopUpType.None, PopupWithoutClosingEvent.Build)
        );
        var closed = 0;
        popup.OnClosed += _ =>
        {
            closed++;
            throw new InvalidOperationException("A handler can fail.");
        };
        // The closing clips last 0.3 s and 0.2 s. At 0.4 s the popup must still be active, and at
        // 0.6 s it must be inactive, with its handler called once although it throws.
        popup.Close();
        game.Wait(0.4);
        Assert.True(popup.IsActiveAndEnabled);
        game.Wait(0.2);
        Assert.Equal((false, 1), (popup.IsActiveAndEnabled, closed));
    }

    [Fact]
    public void Popup_can_be_answered_with_the_keyboard()
    {
        var popup = (QuestionPopup)game.Open(Question);
        // One step of the selection has to land on "Yes" and not on "Buy", as the click must raise
        // Answers.
        game.Screen.Stage.Pointer.StepSelection(Vector2.UnitY);
        game.Screen.Stage.Pointer.ClickSelected();
        game.Wait();
        Assert.Equal(1, popup.Answers);
    }

    [Fact]
    public void Automatic_popup_accepts_clicks_as_soon_as_it_is_opaque_except_on_buttons_with_a_price()
    {
        var popup = (QuestionPopup)
            PopUpsManager.ShowPopUp(
                new PopUpTemplate(typeof(QuestionPopup), PopUpType.None, static () =>
                    QuestionPopup.Build("Sure?", opensAutomatically: true)
                )
            )!;
        var buy = popup.Object.FindAll<Button>().Single(static button => button.HasPrice);
        var face = buy.Get<Shape>()!;
        game.WaitFor(() => !popup.IsOpening, "the end of the opening animation");
        // Remembers the look of the button while its price is still locked, to check that it
        // changes when clicks are accepted.
        var inactive = face.Body;
        game.Tap("Buy");
        Assert.Equal(0, popup.Purchases);

        game.Wait(0.5);
        Assert.NotEqual(inactive, face.Body);
        game.Tap("Buy");
        Assert.Equal(1, popup.Purchases);
        popup.Close();
        game.Wait(0.5);

        // Shows the same popup again from the pool. The checks below use the old reference, and
        // Answers is still 0 from the first opening.
        PopUpsManager.ShowPopUp<QuestionPopup>();
        var content = popup.Object.Find("Content")!.Get<Group>()!;
        // The content is opaque before the opening animation ends, and a click on a button without
        // a price has to work in that gap.
        game.WaitFor(() => content.Alpha >= 1, "the popup");
        Assert.True(popup.IsOpening);
        game.Tap("Yes");
        Assert.Equal(1, popup.Answers);
    }

    [Theory]
    [InlineData("Enter")]
    [InlineData("Escape")]
    public void Automatic_popup_that_closes_on_any_click_accepts_keys_earlier_than_clicks(string key)
    {
        var popup = PopUpsManager.ShowPopUp(
            new PopUpTemplate(typeof(NewsPopup), PopUpType.None, static () => NewsPopup.Build(opensAutomatically: true))
        )!;
        game.WaitFor(() => !popup.IsOpening, "the end of the opening animation");
        // A click beside the content is ignored right after the opening, while the key sent next,
        // at nearly the same moment, must close the popup.
        game.Screen.Tap(new Vector2(30, 1900));
        Assert.False(popup.IsClosing);

        if (key == "Enter")
        {
            game.Screen.Stage.Pointer.ClickSelected();
        }
        else
        {
            game.Screen.PressBack();
        }

        game.Wait();
        Assert.True(popup.IsClosing);
    }

    [Fact]
    public void News_popup_closes_after_a_click_anywhere_or_by_itself()
    {
        var popup = game.Open(new PopUpTemplate(typeof(NewsPopup), PopUpType.None, static () => NewsPopup.Build()));
        game.Screen.Tap(new Vector2(30, 1900));
        game.Wait(0.3);
        Assert.False(popup.IsActiveAndEnabled);

        // Reopens the pooled instance and leaves it alone. With an AutoCloseDelay of 1 it must be
        // active after 0.5 s and gone after 1.2 s.
        game.Open<NewsPopup>();
        game.Wait(0.5);
        Assert.True(popup.IsActiveAndEnabled);
        game.Wait(0.7);
        Assert.False(popup.IsActiveAndEnabled);
    }

    [Fact]
    public void Popup_Finished_task_completes_when_the_popup_closes()
    {
        var popup = game.Open(Question);
        var end = popup.Finished;
        game.Wait(1);
        Assert.False(end.IsCompleted);
        popup.Close();
        game.Wait(0.3);
        Assert.True(end.IsCompletedSuccessfully && popup.Finished.IsCompleted);

        game.Open(Question);
        // Has to be read after reopening: the task of the first opening has completed and can't be
        // canceled any more. Destroying the popup cancels the new one instead of completing it.
        var cut = popup.Finished;
        PopUpsManager.Destroy(popup);
        game.Wait(0.1);
        Assert.True(cut.IsCanceled);
    }

    // The small scene of these tests has no translations.
    [Fact]
    [ExpectedErrors("LocalizationProvider is null")]
    public void Escape_key_never_closes_a_popup_below_the_topmost_one()
    {
        var pause = game.Open(PopUpType.Pause);
        var question = game.Open(Question);
        // No time passes between the two presses, so the second one comes while the question is
        // still closing. It must not reach the pause popup below.
        game.Screen.PressBack();
        game.Screen.PressBack();
        game.Wait(0.3);
        Assert.Equal((true, false), (pause.IsActiveAndEnabled, question.IsActiveAndEnabled));

        // This popup doesn't react to the key itself, and it must also keep the key from the pause
        // popup below it.
        var wrong = game.Open<WrongLevelPopup>();
        game.Screen.PressBack();
        game.Wait(0.3);
        Assert.True(pause.IsActiveAndEnabled && wrong.IsActiveAndEnabled);
    }

    public void Dispose()
    {
        game.Dispose();
        files.Dispose();
    }

    /// <summary>
    /// Records what PopUp calls on it. The overrides for the opened and closed events also call the
    /// base class, which has work to do there, while those for sounds only record their name.
    /// </summary>
    private sealed class QuestionPopup(bool opensAutomatically) : PopUp
    {
        public List<string> Events { get; } = [];

        public int Answers { get; private set; }

        public int Purchases { get; private set; }

        protected override bool OpensAutomatically => opensAutomatically;

        public static SceneObject Build(string text, bool opensAutomatically = false)
        {
            // Created before its tree because the handlers of both buttons refer to this instance.
            var popUp = new QuestionPopup(opensAutomatically);
            return popUp.BuildTree(
                Card.Build(
                    480,
                    new SceneObject("Text") { new Label(text, TextStyles.Title) },
                    Button.Price(Box.Sized(400, 120), "Buy", () => popUp.Purchases++),
                    Card.MainButton("Yes", popUp.Answer)
                )
            );
        }

        public override void AppearSound() => Events.Add(nameof(AppearSound));

        public override void Opened()
        {
            Events.Add(nameof(Opened));
            base.Opened();
        }

        public override void HideSound() => Events.Add(nameof(HideSound));

        public override void VirtualClosed()
        {
            Events.Add(nameof(VirtualClosed));
            base.VirtualClosed();
        }

        public override void Closed()
        {
            Events.Add(nameof(Closed));
            base.Closed();
        }

        /// <summary>
        /// Returns the events since the last call, separated by spaces, and empties the list, so
        /// each check covers one phase.
        /// </summary>
        public string TakeEvents()
        {
            var events = string.Join(' ', Events);
            Events.Clear();
            return events;
        }

        /// <summary>
        /// Counts before closing, so a second click that gets through would show up as a second
        /// answer.
        /// </summary>
        private void Answer()
        {
            Answers++;
            Close();
        }
    }

    private sealed class NewsPopup(bool opensAutomatically) : MedalPopup
    {
        protected override bool OpensAutomatically => opensAutomatically;

        protected override float AutoCloseDelay => 1;

        public static SceneObject Build(bool opensAutomatically = false) =>
            new NewsPopup(opensAutomatically).WithMedal(
                new("Medal") { Box.Square(200), new Picture("coin") },
                "News",
                titleTop: 116
            );
    }

    private sealed class PopupWithoutClosingEvent : PopUp
    {
        /// <summary>
        /// Clearing SHOW leads from "Shown" through "Leaving" to "Left", 0.5 s in all. No clip
        /// raises an event, so PopUp has to notice the end by other means.
        /// </summary>
        protected override AnimationStateMachine Clips { get; } =
            new()
            {
                Bools = [SHOW],
                Triggers = [APPEAR, HIDE, DISAPPEAR],
                States =
                [
                    new("Shown"),
                    new("Leaving")
                    {
                        When = { Condition.IfNot(SHOW) },
                        Clip = new(0.3f),
                        Next = "Left",
                    },
                    new("Left") { Clip = new(0.2f) },
                ],
            };

        public static SceneObject Build() => new PopupWithoutClosingEvent().BuildTree();
    }
}
