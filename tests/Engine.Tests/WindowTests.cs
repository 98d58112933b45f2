using SDL;

namespace Lexora.Engine.Tests;

/// <summary>The frame loop of a window that nobody sees.</summary>
public sealed class WindowTests : IDisposable
{
    private const double Seconds = 0.5;

    private readonly Window window;
    private readonly Stage stage;

    public WindowTests()
    {
        Environment.SetEnvironmentVariable("SDL_VIDEODRIVER", "dummy");
        SDL3.SDL_SetHint(SDL3.SDL_HINT_VIDEO_DRIVER, "dummy");
        window = new Window("Lexora", drawnBy: RenderBackend.Memory);
        stage = new Stage();
    }

    /// <summary>A graphics card waits for the screen with each new picture, and with no other frame.</summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void It_keeps_the_pace_of_the_screen_whoever_waits_for_it(bool isMoving, bool isDriverWaiting)
    {
        window.Surface = new Card(window.Surface, isDriverWaiting);
        stage.Root.Add(new SceneObject("Busy") { new Busy(window, isMoving) });
        window.Run(stage);
        Assert.InRange(stage.FrameCount, 3, 2.1 * Seconds / window.Surface.FrameTime);
    }

    public void Dispose()
    {
        stage.Dispose();
        window.Dispose();
    }

    private sealed unsafe class Card(WindowSurface window, bool isDriverWaiting) : WindowSurface(window.Window)
    {
        public override bool UsesVSync => true;

        public override void Show(Painter painter)
        {
            if (isDriverWaiting)
            {
                Thread.Sleep(TimeSpan.FromSeconds(FrameTime));
            }
        }
    }

    /// <summary>Something that looks at every frame, and may look different in each.</summary>
    private sealed class Busy(Window window, bool isMoving) : Component
    {
        protected override void OnStarted() => Move().Forget();

        private async Task Move()
        {
            for (var end = Clock.Real + Seconds; Clock.Real < end; Stage.Current!.NeedsDrawing |= isMoving)
            {
                await Frame.Next();
            }

            window.Close();
        }
    }
}
