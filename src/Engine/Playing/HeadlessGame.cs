using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Plays the game without a window: on a picture in memory, with a clock turned by hand, by what can be read on the screen.</summary>
public sealed class HeadlessGame : IDisposable
{
    private const double FrameTime = 1 / 60.0;

    private SKSurface? surface;

    public HeadlessGame(int width = 540, int height = 960) => Stage = new Stage(Time, width, height);

    public Stage Stage { get; }

    public ManualTime Time { get; } = new();

    /// <summary>Told of every move of the hand before the game is: where it is, and whether it presses.</summary>
    public event Action<Vector2, bool>? PointerMoved;

    /// <summary>Off: the game plays on without being drawn, which is many times quicker.</summary>
    public bool IsDrawn { get; set; } = true;

    /// <summary>Shows the pictures elsewhere than in memory.</summary>
    public Action<Painter>? Shown { get; set; }

    /// <summary>What others do in the time of a frame, so that they don't fall behind a clock that flies.</summary>
    public Action? BeforeFrame { get; set; }

    /// <summary>Made for the first picture: many games are never drawn.</summary>
    private SKSurface Surface =>
        surface ??= SKSurface.Create(
            new SKImageInfo((int)Stage.PixelSize.X, (int)Stage.PixelSize.Y, SKColorType.Bgra8888, SKAlphaType.Premul)
        );

    /// <summary>All texts that can be seen, from back to front.</summary>
    public IReadOnlyList<string> Texts => TextsOf(Stage.Root);

    /// <summary>All that can be read on one part of it.</summary>
    public IReadOnlyList<string> TextsOf(SceneObject part) =>
        [.. VisibleLabels(part).Select(static label => OneLine(label.Text))];

    /// <summary>Goes on in a window of another shape.</summary>
    public void Resize(int width, int height)
    {
        surface?.Dispose();
        surface = null;
        Stage.Resize(width, height);
    }

    /// <summary>Runs frames for this long, at least one.</summary>
    public void Wait(double seconds = 0)
    {
        var end = Time.Seconds + seconds;
        do
        {
            Time.Advance(FrameTime);
            BeforeFrame?.Invoke();
            Stage.RunFrame(IsDrawn ? Shown ?? (painter => painter.Draw(Surface.Canvas)) : null);
        } while (Time.Seconds < end);
    }

    public void Tap(string text) => Tap(PlaceOf(text));

    public void Tap(Vector2 place)
    {
        Press(place);
        Release(place);
    }

    public void Drag(string text, string onto) => Drag(PlaceOf(text), PlaceOf(onto));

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

    /// <summary>Goes on in a press.</summary>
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

    /// <summary>Where a text stands on the canvas.</summary>
    public Vector2 PlaceOf(string text)
    {
        var label = VisibleLabels(Stage.Root).LastOrDefault(label => OneLine(label.Text) == text)
            ?? throw new InvalidOperationException(
                $"\"{text}\" can't be read on the screen, only: {string.Join(", ", Texts)}"
            );
        return label.Box.CanvasCenter;
    }

    /// <summary>What is on the screen a frame later.</summary>
    public SKImage TakeScreenshot()
    {
        (var wasDrawn, IsDrawn, Stage.NeedsDrawing) = (IsDrawn, true, true);
        Wait();
        IsDrawn = wasDrawn;
        return Surface.Snapshot();
    }

    /// <summary>Saves what is on the screen.</summary>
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

    private static IEnumerable<Label> VisibleLabels(SceneObject part) =>
        part.FindAll<Label>()
            .Where(static label => label.IsActiveAndEnabled && label.Text.Length > 0 && IsVisible(label.Object));

    private static bool IsVisible(SceneObject sceneObject) =>
        sceneObject.SelfAndAncestors.All(static above => above.Group is not { Alpha: < 0.05f });
}
