using SDL;

namespace Lexora.Engine.Tests;

/// <summary>Tests the frame loop of an invisible window.</summary>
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

    /// <summary>
    /// With vertical sync, most graphics drivers wait for the screen after each drawn frame. The frame loop has to wait
    /// by itself if the driver doesn't, and after frames in which nothing was drawn.
    /// </summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void Frame_rate_with_vertical_sync_is_at_most_about_twice_the_refresh_rate(
        bool isMoving,
        bool isDriverWaiting
    )
    {
        window.Surface = new VSyncSurface(window.Surface, isDriverWaiting);
        stage.Root.Add(new SceneObject("Busy") { new ConstantActivity(window, isMoving) });
        window.Run(stage);
        Assert.InRange(stage.FrameCount, 3, 2.1 * Seconds / window.Surface.FrameTime);
    }

    [Fact]
    public void Screen_size_is_the_resolution_of_the_screen_and_not_the_size_of_the_window()
    {
        stage.Root.Add(new SceneObject("Busy") { new ConstantActivity(window, isMoving: false) });
        window.Run(stage);
        Assert.Equal(new(1024, 768), stage.ScreenSize);
        Assert.NotEqual(stage.ScreenSize, stage.PixelSize);
    }

    public void Dispose()
    {
        stage.Dispose();
        window.Dispose();
    }

    private sealed unsafe class VSyncSurface(WindowSurface window, bool isDriverWaiting) : WindowSurface(window.Window)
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

    /// <summary>Keeps the frame loop busy, and optionally requests drawing in every frame.</summary>
    private sealed class ConstantActivity(Window window, bool isMoving) : Component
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
