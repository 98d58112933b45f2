using System.Diagnostics;
using SkiaSharp;
using Vex.SystemBack;

namespace PlayableLevel.Pages;

/// <summary>
/// Displays a local page. Its index.html must be well-formed XML with external scripts and a single canvas, which fills
/// the view. The page already runs before it is shown. No event is raised in the frame in which <see cref="Load"/> is
/// called.
/// </summary>
public sealed class PageView : Graphic, IPointerDown, IPointerUp, IPointerCancel, IUpdated
{
    /// <summary>The HTTP status of a successful load.</summary>
    private const int LoadedStatus = 200;
    private const int LoadErrorCode = -1;

    /// <summary>Seconds that the page has to handle earlier events and the Escape key before the view closes.</summary>
    private const float MaxCloseDelay = 1;

    private readonly List<PageEvent> pendingEvents = [];
    private readonly List<string> scripts = [];
    private readonly List<string> messages = [];
    private readonly SystemBackHandler back = new() { Priority = int.MaxValue };
    private readonly PressBurst escapes = new();
    private PageAddress? address;
    private PageProcess? process;
    private SKImage? picture;
    private Routine? scheduledFrame;
    private Routine? delayedClose;
    private Vector2 pointer;
    private long loadFrame;
    private long lastResponseFrame;
    private double lastFrameTime;
    private double pageTime;
    private double nextUpdateTime;
    private bool isPressed;
    private bool isHidden;
    private bool hasFinished;
    private bool isClosing;
    private bool hasHandledEscape;

    /// <summary>Whether each frame waits for the page's response. Tests with a manual clock need this.</summary>
    public static bool IsSynchronous { get; set; }

    public event Action? PageStarted;

    /// <summary>
    /// Raised with an HTTP status when the scripts have run and the page has drawn for the first time.
    /// </summary>
    public event Action<int>? PageFinished;

    public event Action<PageMessage>? MessageReceived;

    public event Action<int, string>? LoadingFailed;

    public event Action<string>? ProcessTerminated;

    /// <summary>Raised when the player closes the view. Returns whether it may close.</summary>
    public event Func<bool>? ShouldClose;

    /// <summary>Whether loading never completes, to test the loading screen.</summary>
    public bool NeverLoads { get; init; }

    public SKColor Background { get; init; } = SKColors.White;

    /// <summary>The object that covers the page until <see cref="Show"/> is called.</summary>
    public SceneObject? LoadingScreen { get; init; }

    public bool IsShown { get; private set; }

    /// <summary>
    /// Whether the page needs an update now to handle events, scripts or timers. It gets at most one update per frame.
    /// </summary>
    private bool NeedsUpdate =>
        Frame.Count > lastResponseFrame
        && (pendingEvents.Count > 0 || scripts.Count > 0 || (nextUpdateTime >= 0 && pageTime >= nextUpdateTime));

    /// <exception cref="UriFormatException">The URL doesn't refer to a file.</exception>
    public void Load(string url)
    {
        address = PageAddress.Parse(url);
        loadFrame = Frame.Count;
    }

    public void Show()
    {
        IsShown = true;
        LoadingScreen?.Destroy();
        Object.Stage!.Pointer.KeyHandler = SendKey;
        OnChanged();
    }

    /// <summary>Runs a script in the page, in its next update.</summary>
    public void Evaluate(string script) => scripts.Add(script);

    /// <summary>
    /// Closes the view on behalf of the player. The page can stay open by handling the Escape key. A second request
    /// closes it anyway, unless the player has pressed on the page in between.
    /// </summary>
    public void RequestClose()
    {
        if (isClosing || hasHandledEscape || !IsShown)
        {
            Close();
            return;
        }

        isClosing = true;
        pendingEvents.Add(PageEvent.Escape);
        delayedClose = Run(async token =>
        {
            await Frame.Delay(MaxCloseDelay, Time.Unscaled, token);
            Close();
        });
    }

    /// <summary>Called by the Escape key. Quick presses count as one, so that they can't lose the level.</summary>
    private void GoBack()
    {
        if (!escapes.Continue())
        {
            RequestClose();
        }
    }

    public void OnPointerDown(PointerEvent press)
    {
        isPressed = true;
        hasHandledEscape = false;
        SendPointerEvent("pointerdown", press.Position);
    }

    public void OnPointerUp(PointerEvent release) => Release("pointerup", release.Position);

    public void OnPointerCancel() => Release("pointercancel", pointer);

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        if (!IsShown || picture == null)
        {
            return;
        }

        using var paint = new SKPaint { Color = Background };
        var matrix = canvas.TotalMatrix;
        var target = matrix.MapRect(box);
        canvas.Save();
        canvas.ResetMatrix();
        canvas.DrawRect(target, paint);
        paint.Color = SKColors.White;
        if (MathF.Round(target.Width) == picture.Width && MathF.Round(target.Height) == picture.Height)
        {
            canvas.DrawImage(
                picture,
                MathF.Round(target.Left),
                MathF.Round(target.Top),
                new SKSamplingOptions(),
                paint
            );
        }
        else
        {
            canvas.DrawImage(picture, target, new SKSamplingOptions(SKFilterMode.Linear), paint);
        }

        canvas.Restore();
    }

    protected override void OnCreated()
    {
        back.OnSystemBack = GoBack;
        Object.Add(back);
        if (LoadingScreen != null)
        {
            Object.Add(LoadingScreen);
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        var stage = Object.Stage!;
        Subscribe(Hide, on => stage.PauseChanged += on, off => stage.PauseChanged -= off);
        Subscribe(Resize, on => stage.Resized += on, off => stage.Resized -= off);
    }

    void IUpdated.OnUpdate()
    {
        if (address == null || Frame.Count == loadFrame || NeverLoads)
        {
            return;
        }

        if (process == null)
        {
            lastFrameTime = Clock.Frame;
            var (width, height) = PageSize();
            process = PageProcess.Start(address, width, height, HandleResponse);
            PageStarted?.Invoke();
        }

        pageTime += isHidden ? 0 : 1000 * (Clock.Frame - lastFrameTime);
        lastFrameTime = Clock.Frame;
        if (isClosing && !process.IsBusy && pendingEvents.Count == 0)
        {
            Close();
            return;
        }

        SendPointerMove();
        if (!process.IsBusy && !isHidden && NeedsUpdate)
        {
            process.Do(
                new()
                {
                    Milliseconds = pageTime,
                    Events = [.. pendingEvents],
                    Scripts = [.. scripts],
                }
            );
            pendingEvents.Clear();
            scripts.Clear();
            nextUpdateTime = -1;
        }

        if (IsSynchronous)
        {
            WaitForResponse();
        }
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Object.Stage!.MinVisibleOrder = 0;
        Object.Stage.Pointer.KeyHandler = null;
        process?.Dispose();
        picture?.Dispose();
        picture = null;
    }

    private void HandleResponse(PageResponse response, SKImage? newPicture)
    {
        if (!IsActiveAndEnabled)
        {
            newPicture?.Dispose();
            return;
        }

        messages.AddRange(response.Messages);
        if (response.IsInterim)
        {
            // Keep messages that are sent while the page loads. They are delivered after PageFinished.
            if (hasFinished)
            {
                DeliverMessages();
            }

            return;
        }

        if (response.HandlesEscape)
        {
            delayedClose?.Stop();
            isClosing = false;
            hasHandledEscape = true;
        }

        if (newPicture != null)
        {
            picture?.Dispose();
            picture = newPicture;
            OnChanged();
        }

        if (response.Failure is { } failure)
        {
            process!.Dispose();
            address = null;
            DeliverMessages();
            if (failure.IsTerminated)
            {
                ProcessTerminated?.Invoke(failure.Message);
            }
            else
            {
                LoadingFailed?.Invoke(LoadErrorCode, failure.Message);
            }

            return;
        }

        lastResponseFrame = Frame.Count;
        nextUpdateTime = response.Next < 0 ? -1 : pageTime + response.Next;
        ScheduleFrame(pendingEvents.Count > 0 || scripts.Count > 0 ? 0 : response.Next);
        if (!hasFinished && newPicture != null)
        {
            hasFinished = true;
            PageFinished?.Invoke(LoadedStatus);
        }

        DeliverMessages();
    }

    private void DeliverMessages()
    {
        string[] received = [.. messages];
        messages.Clear();
        foreach (var message in received)
        {
            MessageReceived?.Invoke(PageMessage.Parse(message));
        }
    }

    private void Close()
    {
        if (ShouldClose?.Invoke() != false)
        {
            Object.Destroy();
        }
    }

    /// <summary>Schedules a frame for the page's next update, because an idle game renders no frames.</summary>
    private void ScheduleFrame(double milliseconds)
    {
        scheduledFrame?.Stop();
        scheduledFrame =
            milliseconds >= 0
                ? Run(token =>
                    milliseconds == 0 ? Frame.Next(token) : Frame.Delay(milliseconds / 1000, Time.Unscaled, token)
                )
                : null;
    }

    private void WaitForResponse()
    {
        const int MaxSeconds = 10;
        var watch = Stopwatch.StartNew();
        while (process!.IsBusy && !process.HasAnswered && watch.Elapsed.TotalSeconds < MaxSeconds)
        {
            Thread.Sleep(0);
        }
    }

    protected override void OnChanged()
    {
        base.OnChanged();
        if (IsAttached && IsShown && picture != null && Object.Stage is { } stage)
        {
            // The page covers all lower layers, so don't draw them.
            stage.MinVisibleOrder = Object.Get<Group>()?.Order ?? 0;
        }
    }

    private void SendPointerMove()
    {
        var position = Object.Stage!.Pointer.Position;
        if (position != pointer && IsShown && !isClosing)
        {
            SendPointerEvent("pointermove", position);
        }
    }

    private void Release(string eventType, Vector2 position)
    {
        if (isPressed)
        {
            isPressed = false;
            SendPointerEvent(eventType, position);
        }
    }

    private void SendPointerEvent(string eventType, Vector2 position)
    {
        pointer = position;
        var box = Box.CanvasRect;
        var (width, height) = PageSize();
        var x = (position.X - box.Left) / box.Width * width;
        var y = (position.Y - box.Top) / box.Height * height;
        pendingEvents.Add(new(eventType, x, y, isPressed));
    }

    private void SendKey(KeyPress press)
    {
        hasHandledEscape = false;
        pendingEvents.Add(new("keydown", 0, 0, press.IsShiftDown, press.Key));
    }

    private void Resize()
    {
        var (width, height) = PageSize();
        pendingEvents.Add(new("resize", width, height));
    }

    private void Hide(bool hidden)
    {
        isHidden = hidden;
        if (hidden)
        {
            process?.Mixer.Pause(nameof(PageView));
        }
        else
        {
            process?.Mixer.Resume(nameof(PageView));
        }
    }

    /// <summary>Size of the page in pixels. In very large windows, its picture is scaled up.</summary>
    private (int Width, int Height) PageSize()
    {
        var size = Box.ActualSize;
        var maxScale = MathF.Sqrt(SharedPicture.MaxPixels / (size.X * size.Y));
        var scale = Math.Min(Object.Stage!.PixelScale, maxScale);
        return ((int)MathF.Round(size.X * scale), (int)MathF.Round(size.Y * scale));
    }
}
