/*
 * Pushes artificial SDL events into the queue and compares the callbacks that reach a component
 * filling the window. Touch, Mouse and Key build the events, Play turns them into steps, and Run
 * hands the steps to a Player on the stage and enters the window's loop. The Player performs one
 * step after another inside that loop and closes the window at the end, which lets Run return and
 * the test check the list. Recorder and the handlers set by some tests write to this same list, so
 * its order is the order of the callbacks.
 */
using SDL;
using static SDL.SDL_EventType;
using static SDL.SDL3;

namespace Lexora.Engine.Tests;

/// <summary>
/// Tests how an invisible window handles the events of SDL. Each event is handled in a frame of its own.
/// </summary>
public sealed class WindowInputTests : IDisposable
{
    /// <summary>
    /// The names only tell two fingers apart. A test makes one of them the resting thumb by its
    /// position and order.
    /// </summary>
    private const SDL_FingerID Thumb = (SDL_FingerID)1;
    private const SDL_FingerID Index = (SDL_FingerID)2;

    private readonly Window window;
    private readonly Stage stage;
    private readonly List<string> received = [];

    public WindowInputTests()
    {
        // The dummy driver has to be chosen before the window is created, because that is when SDL
        // needs a video driver.
        Environment.SetEnvironmentVariable("SDL_VIDEODRIVER", "dummy");
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "dummy");
        window = new Window("Lexora", drawnBy: RenderBackend.Memory);
        stage = new Stage();
        stage.Root.Add(new SceneObject("Tile") { new Recorder(received) });
    }

    [Fact]
    public void Tap_on_a_touch_screen_clicks()
    {
        Play(Touch(SDL_EVENT_FINGER_DOWN, Index), Touch(SDL_EVENT_FINGER_UP, Index));
        // The default position is the middle of the window, where the recorder receives it.
        Assert.Equal(["down", "up", "click"], received);
        Assert.True(stage.Pointer.IsTouch);
    }

    [Fact]
    public void Canceled_touch_neither_clicks_nor_drops()
    {
        Play(
            Touch(SDL_EVENT_FINGER_DOWN, Index),
            Touch(SDL_EVENT_FINGER_MOTION, Index, 0.6f),
            Touch(SDL_EVENT_FINGER_CANCELED, Index, 0.6f)
        );
        // There is neither "up" nor "click" after the cancellation, so a game can put the tile
        // back.
        Assert.Equal(["down", "drag 0.6", "cancel"], received);
    }

    [Fact]
    public void Mouse_does_not_take_a_tile_from_a_finger()
    {
        Play(
            Touch(SDL_EVENT_FINGER_DOWN, Index),
            Mouse(SDL_EVENT_MOUSE_MOTION, 0.2f),
            Mouse(SDL_EVENT_MOUSE_BUTTON_DOWN, 0.2f),
            Mouse(SDL_EVENT_MOUSE_BUTTON_UP, 0.2f),
            Touch(SDL_EVENT_FINGER_MOTION, Index, 0.6f),
            Touch(SDL_EVENT_FINGER_UP, Index, 0.6f)
        );
        // The three mouse events leave no trace, and the finger goes on with its drag as if they
        // hadn't happened.
        Assert.Equal(["down", "drag 0.6", "up", "click"], received);
    }

    [Fact]
    public void Finger_does_not_take_a_tile_from_the_mouse()
    {
        Play(
            Mouse(SDL_EVENT_MOUSE_BUTTON_DOWN, 0.5f),
            Touch(SDL_EVENT_FINGER_DOWN, Index, 0.2f),
            Touch(SDL_EVENT_FINGER_UP, Index, 0.2f),
            Mouse(SDL_EVENT_MOUSE_MOTION, 0.6f),
            Mouse(SDL_EVENT_MOUSE_BUTTON_UP, 0.6f)
        );
        // The finger went down after the mouse button, so it is ignored, and the pointer still
        // counts as a mouse.
        Assert.Equal(["down", "drag 0.6", "up", "click"], received);
        Assert.False(stage.Pointer.IsTouch);
    }

    [Theory]
    [InlineData(0.01f)]
    [InlineData(0.3f)]
    public void Latest_finger_plays_while_another_one_rests(float thumb)
    {
        Play(
            Touch(SDL_EVENT_FINGER_DOWN, Thumb, thumb),
            Touch(SDL_EVENT_FINGER_DOWN, Index),
            Touch(SDL_EVENT_FINGER_MOTION, Thumb, thumb + 0.01f),
            Touch(SDL_EVENT_FINGER_UP, Index),
            Touch(SDL_EVENT_FINGER_UP, Thumb, thumb)
        );
        // The second finger takes over: the press of the thumb is canceled and a new one begins.
        // After that, moving or lifting the thumb has no effect. This holds for a thumb at the
        // edge (0.01) and one further inside (0.3).
        Assert.Equal(["down", "cancel", "down", "up", "click"], received);
    }

    [Fact]
    public void Thumb_that_touches_the_edge_does_not_interrupt_a_drag()
    {
        // The order is reversed compared to the test above. Here the finger at the edge comes
        // second and must not take over.
        Play(
            Touch(SDL_EVENT_FINGER_DOWN, Index),
            Touch(SDL_EVENT_FINGER_DOWN, Thumb, 0.01f),
            Touch(SDL_EVENT_FINGER_UP, Thumb, 0.01f),
            Touch(SDL_EVENT_FINGER_MOTION, Index, 0.6f),
            Touch(SDL_EVENT_FINGER_UP, Index, 0.6f)
        );
        Assert.Equal(["down", "drag 0.6", "up", "click"], received);
    }

    [Fact]
    public void Mouse_can_be_used_while_a_thumb_rests_at_the_edge()
    {
        Play(
            Touch(SDL_EVENT_FINGER_DOWN, Thumb, 0.01f),
            Mouse(SDL_EVENT_MOUSE_BUTTON_DOWN, 0.5f),
            Mouse(SDL_EVENT_MOUSE_BUTTON_UP, 0.5f),
            Touch(SDL_EVENT_FINGER_UP, Thumb, 0.01f)
        );
        // A finger in the middle of the window keeps the tile from the mouse, but one resting at
        // the edge gives way to it.
        Assert.Equal(["down", "cancel", "down", "up", "click"], received);
    }

    /// <summary>If the window fills the screen, the last reported position is at its edge, not outside of it.</summary>
    [Theory]
    [InlineData(1.2f, 0.5f)]
    [InlineData(1, 0.5f)]
    [InlineData(0, 0.5f)]
    [InlineData(0.5f, -0.1f)]
    [InlineData(0.5f, 1)]
    [InlineData(1, 0.5f, 0.95f)]
    public void Drag_that_leaves_the_window_is_canceled(float x, float y, float from = 0.5f)
    {
        // The drag itself is still reported, with a position that may lie outside, such as 1.2,
        // and the cancellation follows. Lifting the finger then adds nothing. In the last case the
        // drag starts at 0.95, already close to the edge.
        Play(
            Touch(SDL_EVENT_FINGER_DOWN, Index, from),
            Touch(SDL_EVENT_FINGER_MOTION, Index, x, y),
            Touch(SDL_EVENT_FINGER_UP, Index, x, y)
        );
        Assert.Equal(["down", $"drag {x}", "cancel"], received);
    }

    [Fact]
    public void Tap_in_the_corner_of_a_touch_screen_clicks()
    {
        // The position 0, 1 would cancel a drag, but a finger that goes down there and doesn't
        // move still clicks.
        Play(Touch(SDL_EVENT_FINGER_DOWN, Index, 0, 1), Touch(SDL_EVENT_FINGER_UP, Index, 0, 1));
        Assert.Equal(["down", "up", "click"], received);
    }

    /// <summary>A unit of a touchpad is 10 pixels, a click of a wheel is a step of the scroll view.</summary>
    [Theory]
    [InlineData(0, -1, 1, false)]
    [InlineData(0, 0.125f, -0.125f, false)]
    [InlineData(0.2f, -1.33f, 1.33f, true)]
    [InlineData(-0.77f, 0.2f, -0.77f, true)]
    public void Wheel_and_touchpad_scroll_along_the_larger_axis(float x, float y, float expected, bool isTouchpad)
    {
        // The larger axis wins: -1.33 beats 0.2 and gives 1.33, as vertical values change their
        // sign, while -0.77 beats 0.2 and keeps its sign. The fraction 0.125 still counts as a
        // wheel.
        var wheel = new SDL_Event { type = (uint)SDL_EVENT_MOUSE_WHEEL };
        wheel.wheel.x = x;
        wheel.wheel.y = y;
        Play(wheel);
        // The recorder wrote the number with the current culture, and null makes Parse read it
        // with the same one. Single also makes sure that the event caused just one scroll.
        var distance = -ScrollView.WheelStep * float.Parse(received.Single()["scroll ".Length..], null);
        Assert.Equal(expected * (isTouchpad ? 10 / stage.PixelScale : ScrollView.WheelStep), distance, 0.1);
    }

    [Fact]
    public void Mini_games_receive_letters_and_Backspace()
    {
        // The handler writes to the same list as the recorder, so an unexpected pointer callback
        // would be noticed too.
        stage.Pointer.KeyHandler = press => received.Add(press.Key);
        Play(
            Key(SDL_Keycode.SDLK_A, SDL_Scancode.SDL_SCANCODE_A),
            Key(SDL_Keycode.SDLK_BACKSPACE, SDL_Scancode.SDL_SCANCODE_BACKSPACE)
        );
        Assert.Equal(["a", "Backspace"], received);
    }

    [Fact]
    public unsafe void Game_is_paused_while_its_window_is_covered_completely()
    {
        stage.PauseChanged += isPaused => received.Add(isPaused ? "paused" : "resumed");
        // The first event arrives while the window is visible and must change nothing. Showing the
        // window and the last event together must resume the game just once.
        Run([
            () => Push(new() { type = (uint)SDL_EVENT_WINDOW_EXPOSED }),
            () =>
            {
                // The simulated screen can't cover a window.
                SDL_HideWindow(window.Surface.Window);
                Push(new() { type = (uint)SDL_EVENT_WINDOW_OCCLUDED });
            },
            () => SDL_ShowWindow(window.Surface.Window),
            () => Push(new() { type = (uint)SDL_EVENT_WINDOW_EXPOSED }),
        ]);
        Assert.Equal(["paused", "resumed"], received);
    }

    public void Dispose()
    {
        // The stage goes first, while the window it ran in still exists.
        stage.Dispose();
        window.Dispose();
    }

    /// <summary>
    /// SDL reports touches as fractions of the window, so 0.5 is the middle at any size.
    /// </summary>
    private static SDL_Event Touch(SDL_EventType type, SDL_FingerID finger, float x = 0.5f, float y = 0.5f)
    {
        var touch = new SDL_Event { type = (uint)type };
        touch.tfinger.type = type;
        touch.tfinger.fingerID = finger;
        touch.tfinger.x = x;
        touch.tfinger.y = y;
        return touch;
    }

    /// <summary>
    /// Unlike touches, the mouse is reported in window coordinates, so the fraction is multiplied
    /// by the current size. The height is the middle of the window.
    /// </summary>
    private unsafe SDL_Event Mouse(SDL_EventType type, float x)
    {
        int width,
            height;
        SDL_GetWindowSize(window.Surface.Window, &width, &height);
        var mouse = new SDL_Event { type = (uint)type };
        // SDL_Event is a union, so only the member that belongs to the type may be filled.
        if (type == SDL_EVENT_MOUSE_MOTION)
        {
            mouse.motion.x = x * width;
            mouse.motion.y = height / 2f;
        }
        else
        {
            mouse.button.button = (byte)SDLButton.SDL_BUTTON_LEFT;
            mouse.button.x = x * width;
            mouse.button.y = height / 2f;
        }

        return mouse;
    }

    private static SDL_Event Key(SDL_Keycode key, SDL_Scancode scancode)
    {
        var press = new SDL_Event { type = (uint)SDL_EVENT_KEY_DOWN };
        press.key.key = key;
        press.key.scancode = scancode;
        return press;
    }

    /// <summary>
    /// SDL copies the event into its queue, so the address of the parameter is needed only during
    /// the call.
    /// </summary>
    private static unsafe void Push(SDL_Event sdlEvent) => SDL_PushEvent(&sdlEvent);

    private void Play(params SDL_Event[] events) => Run(events.Select(static next => (Action)(() => Push(next))));

    /// <summary>
    /// Returns after the Player has closed the window, so a test can check the results right away.
    /// </summary>
    private void Run(IEnumerable<Action> steps)
    {
        stage.Root.Add(new SceneObject("Player") { new Player(window, steps) });
        window.Run(stage);
    }

    private sealed class Player(Window window, IEnumerable<Action> steps) : Component
    {
        protected override void OnStarted() => Play().Forget();

        private async Task Play()
        {
            foreach (var step in steps)
            {
                // The step runs in the middle of a frame, so its event may be handled only in a
                // later one. Waiting for two frames keeps it apart from the next event.
                step();
                await Frame.Next();
                await Frame.Next();
            }

            // Ends the loop of the window, in which the test has been waiting since Run.
            window.Close();
        }
    }

    /// <summary>Records what happens to an object that fills the window. Positions are relative to its width.</summary>
    private sealed class Recorder(List<string> received)
        : Component,
            IPointerDown,
            IPointerUp,
            IPointerClick,
            IPointerCancel,
            IPointerDrag,
            IPointerScroll
    {
        public void OnPointerDown(PointerEvent press) => received.Add("down");

        public void OnPointerUp(PointerEvent release) => received.Add("up");

        public void OnPointerClick(PointerEvent press) => received.Add("click");

        public void OnPointerCancel() => received.Add("cancel");

        public void OnDrag(PointerEvent move)
        {
            var window = Box.CanvasRect;
            // Dividing by the width makes the result independent of the window size, and rounding
            // to two digits hides inaccuracies of the conversion: 0.6 of the width is recorded as
            // "drag 0.6".
            received.Add($"drag {MathF.Round((move.Position.X - window.Left) / window.Width, 2)}");
        }

        public void OnScroll(PointerEvent scroll) => received.Add($"scroll {scroll.Scroll}");
    }
}
