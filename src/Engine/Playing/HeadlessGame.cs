using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// Plays the game without a window. Draws to memory, uses a manual clock, and finds buttons by their visible texts.
/// </summary>
public sealed class HeadlessGame : IDisposable
{
    private const double FrameTime = 1 / 60.0;

    private SKSurface? surface;

    public HeadlessGame(int width = 540, int height = 960) => Stage = new Stage(Time, width, height);

    public Stage Stage { get; }

    public ManualTime Time { get; } = new();

    /// <summary>
    /// Raised before the game receives a pointer event. The arguments are the position and whether the pointer is
    /// pressed.
    /// </summary>
    public event Action<Vector2, bool>? PointerMoved;

    /// <summary>If false, the game runs without drawing, which is many times faster.</summary>
    public bool IsDrawn { get; set; } = true;

    /// <summary>Called to draw each frame. If null, frames are drawn to memory.</summary>
    public Action<Painter>? ShowFrame { get; set; }

    /// <summary>
    /// Called before every frame. Can wait for work on other threads, because the simulated clock runs faster than real
    /// time.
    /// </summary>
    public Action? BeforeFrame { get; set; }

    /// <summary>
    /// The memory to which frames are drawn. Created at first use, because many games are never drawn.
    /// </summary>
    private SKSurface Surface =>
        surface ??= SKSurface.Create(
            new SKImageInfo((int)Stage.PixelSize.X, (int)Stage.PixelSize.Y, SKColorType.Bgra8888, SKAlphaType.Premul)
        );

    /// <summary>All visible texts, from back to front.</summary>
    public IReadOnlyList<string> Texts => TextsOf(Stage.Root);

    /// <summary>All visible texts on an object and below it.</summary>
    public IReadOnlyList<string> TextsOf(SceneObject root) =>
        [.. VisibleLabels(root).Select(static label => OneLine(label.Text))];

    /// <summary>Continues in a window of another size.</summary>
    public void Resize(int width, int height)
    {
        surface?.Dispose();
        surface = null;
        Stage.Resize(width, height);
    }

    /// <summary>Runs frames for this many seconds, at least one frame.</summary>
    public void Wait(double seconds = 0)
    {
        var end = Time.Seconds + seconds;
        do
        {
            Time.Advance(FrameTime);
            BeforeFrame?.Invoke();
            Stage.RunFrame(IsDrawn ? ShowFrame ?? (painter => painter.Draw(Surface.Canvas)) : null);
        } while (Time.Seconds < end);
    }

    public void Tap(string text) => Tap(PositionOf(text));

    public void Tap(Vector2 place)
    {
        Press(place);
        Release(place);
    }

    public void Drag(string text, string onto) => Drag(PositionOf(text), PositionOf(onto));

    public void Drag(Vector2 from, Vector2 to)
    {
        Press(from);
        for (var step = 1; step <= 6; step++)
        {
            Move(Vector2.Lerp(from, to, step / 6f));
        }

        Release(to);
    }

    public void Press(Vector2 place)
    {
        PointerMoved?.Invoke(place, true);
        Stage.Pointer.Press(place);
        Wait();
    }

    /// <summary>Moves the pointer while it is pressed.</summary>
    public void Move(Vector2 place)
    {
        PointerMoved?.Invoke(place, true);
        Stage.Pointer.Move(place);
        Wait();
    }

    public void Release(Vector2 place)
    {
        PointerMoved?.Invoke(place, false);
        Stage.Pointer.Release(place);
        Wait();
    }

    public void PressBack()
    {
        Stage.PressBack();
        Wait();
    }

    /// <summary>Position of a text on the canvas.</summary>
    public Vector2 PositionOf(string text)
    {
        var label = VisibleLabels(Stage.Root).LastOrDefault(label => OneLine(label.Text) == text)
            ?? throw new InvalidOperationException(
                $"\"{text}\" isn't visible on the screen. Visible texts: {string.Join(", ", Texts)}"
            );
        return label.Box.CanvasCenter;
    }

    /// <summary>Runs a frame and returns a picture of the screen.</summary>
    public SKImage TakeScreenshot()
    {
        var wasDrawn = IsDrawn;
        IsDrawn = true;
        Stage.NeedsDrawing = true;
        Wait();
        IsDrawn = wasDrawn;
        return Surface.Snapshot();
    }

    /// <summary>Saves a picture of the screen as a PNG file.</summary>
    public void SaveScreenshot(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using var image = TakeScreenshot();
        using var png = image.Encode(SKEncodedImageFormat.Png, 100);
        using var file = File.Create(path);
        png.SaveTo(file);
    }

    public void Dispose()
    {
        Stage.Dispose();
        surface?.Dispose();
    }

    private static string OneLine(string text) => text.ReplaceLineEndings(" ");

    private static IEnumerable<Label> VisibleLabels(SceneObject root) =>
        root.FindAll<Label>()
            .Where(static label => label.IsActiveAndEnabled && label.Text.Length > 0 && IsVisible(label.Object));

    private static bool IsVisible(SceneObject sceneObject) =>
        sceneObject.SelfAndAncestors.All(static above => above.Group is not { Alpha: < 0.05f });
}
