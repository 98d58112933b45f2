using System.Diagnostics;
using SkiaSharp;
using Vex.SystemBack;

namespace PlayableLevel.Pages;

/// <summary>
/// Plays a page of this machine: an index.html of well-formed XML with its scripts in files of their own and one canvas, which fills the
/// view. Hidden until it is shown, it runs all the same. All events come from the frame after <see cref="Load"/> on.
/// </summary>
public sealed class PageView : Graphic, IPointerDown, IPointerUp, IPointerCancel, IUpdated
{
    private const int Loaded = 200;
    private const int LoadErrorCode = -1;

    /// <summary>Seconds that a page has for what the player did before he wanted to leave.</summary>
    private const float MaxCloseDelay = 1;

    private readonly List<PageEvent> pendingEvents = [];
    private readonly List<string> scripts = [];
    private readonly List<string> messages = [];
    private readonly SystemBackHandler back = new() { Priority = int.MaxValue };
    private PageAddress? address;
    private PageProcess? process;
    private SKImage? picture;
    private Routine? scheduledFrame;
    private Routine? delayedClose;
    private Vector2 pointer;
    private long loadFrame;
    private long lastAnswerFrame;
    private double clock;
    private double time;
    private double due;
    private bool isPressed;
    private bool isHidden;
    private bool hasFinished;
    private bool isClosing;
    private bool hasHandledEscape;

    /// <summary>Makes each frame wait for the page's picture, so that a game whose clock is turned by hand never runs ahead of it.</summary>
    public static bool IsSynchronous { get; set; }

    public event Action? PageStarted;

    /// <summary>The scripts have run and the page has drawn for the first time.</summary>
    public event Action<int>? PageFinished;

    public event Action<PageMessage>? MessageReceived;

    public event Action<int, string>? LoadingFailed;

    public event Action<string>? ProcessTerminated;

    /// <summary>Asks whether the view may close, since the player wants it to.</summary>
    public event Func<bool>? ShouldClose;

    /// <summary>Never gets to its page, so that waiting for one can be tried.</summary>
    public bool NeverLoads { get; init; }

    public SKColor Background { get; init; } = SKColors.White;

    /// <summary>Shown in the view's place until the page is.</summary>
    public SceneObject? LoadingScreen { get; init; }

    public bool IsShown { get; private set; }

    /// <summary>A page has one turn in a frame of the screen, however quick it is.</summary>
    private bool NeedsTurn =>
        Frame.Count > lastAnswerFrame && (pendingEvents.Count > 0 || scripts.Count > 0 || (due >= 0 && time >= due));

    /// <exception cref="UriFormatException">It is no address of a file.</exception>
    public void Load(string url) => (address, loadFrame) = (PageAddress.Parse(url), Frame.Count);

    public void Show()
    {
        IsShown = true;
        LoadingScreen?.Destroy();
        OnChanged();
    }

    public void Evaluate(string script) => scripts.Add(script);

    /// <summary>
    /// The player pressed Escape. The page can stay open by handling the key, but it can't prevent that a second press closes it.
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
        var place = matrix.MapRect(box);
        canvas.Save();
        canvas.ResetMatrix();
        canvas.DrawRect(place, paint);
        paint.Color = SKColors.White;
        if (MathF.Round(place.Width) == picture.Width && MathF.Round(place.Height) == picture.Height)
        {
            canvas.DrawImage(picture, MathF.Round(place.Left), MathF.Round(place.Top), new SKSamplingOptions(), paint);
        }
        else
        {
            canvas.DrawImage(picture, place, new SKSamplingOptions(SKFilterMode.Linear), paint);
        }

        canvas.Restore();
    }

    protected override void OnCreated()
    {
        back.OnSystemBack = RequestClose;
        Object.Add(back);
        if (LoadingScreen != null)
        {
            Object.Add(LoadingScreen);
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Object.Stage!.PauseChanged += Hide;
        Object.Stage.Resized += Resize;
    }

    void IUpdated.OnUpdate()
    {
        if (address == null || Frame.Count == loadFrame || NeverLoads)
        {
            return;
        }

        if (process == null)
        {
            clock = Clock.Frame;
            var (width, height) = PageSize();
            process = PageProcess.Start(address, width, height, Take);
            PageStarted?.Invoke();
        }

        time += isHidden ? 0 : 1000 * (Clock.Frame - clock);
        clock = Clock.Frame;
        if (isClosing && !process.IsBusy && pendingEvents.Count == 0)
        {
            Close();
            return;
        }

        SendPointerMove();
        if (!process.IsBusy && !isHidden && NeedsTurn)
        {
            process.Do(new(time, [.. pendingEvents], [.. scripts]));
            pendingEvents.Clear();
            scripts.Clear();
            due = -1;
        }

        if (IsSynchronous)
        {
            WaitForPicture();
        }
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Object.Stage!.PauseChanged -= Hide;
        Object.Stage.Resized -= Resize;
        Object.Stage.MinVisibleOrder = 0;
        process?.Dispose();
        picture?.Dispose();
        picture = null;
    }

    private void Take(PageResponse answer, SKImage? next)
    {
        if (!IsActiveAndEnabled)
        {
            next?.Dispose();
            return;
        }

        messages.AddRange(answer.Messages);
        if (answer.IsUnderWay)
        {
            // Nobody hears of a page before it is there.
            if (hasFinished)
            {
                DeliverMessages();
            }

            return;
        }

        if (answer.HandlesEscape)
        {
            delayedClose?.Stop();
            isClosing = false;
            hasHandledEscape = true;
        }

        if (next != null)
        {
            picture?.Dispose();
            picture = next;
            OnChanged();
        }

        if (answer.End is { } end)
        {
            process!.Dispose();
            address = null;
            DeliverMessages();
            if (end.IsTerminated)
            {
                ProcessTerminated?.Invoke(end.Message);
            }
            else
            {
                LoadingFailed?.Invoke(LoadErrorCode, end.Message);
            }

            return;
        }

        lastAnswerFrame = Frame.Count;
        due = answer.Next < 0 ? -1 : time + answer.Next;
        ScheduleFrame(pendingEvents.Count > 0 || scripts.Count > 0 ? 0 : answer.Next);
        if (!hasFinished && next != null)
        {
            hasFinished = true;
            PageFinished?.Invoke(Loaded);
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

    /// <summary>A game at rest has no frames of its own, so one is asked for: the next that the page wants.</summary>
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

    private void WaitForPicture()
    {
        const int Longest = 10;
        var since = Stopwatch.StartNew();
        while (process!.IsBusy && !process.HasAnswered && since.Elapsed.TotalSeconds < Longest)
        {
            Thread.Sleep(0);
        }
    }

    protected override void OnChanged()
    {
        base.OnChanged();
        if (IsAttached && IsShown && picture != null && Object.Stage is { } stage)
        {
            stage.MinVisibleOrder = Object.Get<Group>()?.Order ?? 0;
        }
    }

    /// <summary>Tells the page where the pointer went.</summary>
    private void SendPointerMove()
    {
        var position = Object.Stage!.Pointer.Position;
        if (position != pointer && IsShown && !isClosing)
        {
            SendPointerEvent("pointermove", position);
        }
    }

    private void Release(string name, Vector2 position)
    {
        if (isPressed)
        {
            isPressed = false;
            SendPointerEvent(name, position);
        }
    }

    private void SendPointerEvent(string name, Vector2 position)
    {
        pointer = position;
        var (box, size) = (Box.CanvasRect, PageSize());
        var (x, y) = (
            (position.X - box.Left) / box.Width * size.Width,
            (position.Y - box.Top) / box.Height * size.Height
        );
        pendingEvents.Add(new(name, x, y, isPressed));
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

    private (int Width, int Height) PageSize()
    {
        var (size, scale) = (Box.ActualSize, Object.Stage!.PixelScale);
        scale = Math.Min(scale, MathF.Sqrt(SharedPicture.MaxPixels / (size.X * size.Y)));
        return ((int)MathF.Round(size.X * scale), (int)MathF.Round(size.Y * scale));
    }
}
