using System.Text;
using Jint;
using Jint.Native;
using Jint.Native.Object;
using Jint.Runtime;
using Jint.Runtime.Interop;
using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>Runs the scripts of one page, which draw on a canvas.</summary>
internal sealed class PageScript
{
    /// <summary>The game processes all messages of an update in a single frame, so a page may not send many.</summary>
    private const int MaxMessagesPerUpdate = 10;
    private const int MaxSoundsPerUpdate = 100;
    private const int MaxTextLength = 2000;

    private readonly PageAddress address;
    private readonly Engine engine;
    private readonly CanvasBinding binding;
    private readonly CanvasElement canvas;
    private readonly List<PageSoundCommand> soundCommands = [];
    private readonly HashSet<int> playingVoices = [];
    private int lastVoice;
    private int messageCount;
    private JsValue runUpdate = JsValue.Undefined;
    private JsValue getNextUpdate = JsValue.Undefined;

    public PageScript(PageAddress address, int width, int height)
    {
        this.address = address;
        engine = new(static options =>
        {
            options.LocalTimeZone(TimeZoneInfo.Utc).Culture(CultureInfo.InvariantCulture);
            options.Constraints.StackOverflowGuard = true;
        });
        binding = new(engine);
        canvas = binding.Create(width, height);
        engine.Global.Set("innerWidth", width);
        engine.Global.Set("innerHeight", height);
    }

    /// <summary>Raised when the page sends a message to the game.</summary>
    public event Action<string>? MessageSent;

    /// <summary>Whether the page handled the Escape key in the last update and wants to stay open.</summary>
    public bool HandlesEscape { get; private set; }

    /// <summary>
    /// Runs a short script on an invisible canvas. Without that, the first page takes four times as long to load.
    /// </summary>
    public static void WarmUp()
    {
        const string Script = """
            const pen = document.getElementById("").getContext("2d");
            const draw = async now => {
                Object.assign(pen, { fillStyle: "#fff", font: "700 40px Dosis", textAlign: "center", shadowBlur: 9, shadowColor: "rgba(0, 0, 0, 0.3)" });
                for (const [x, { width }] of [..."Lexora"].map(letter => pen.measureText(letter)).entries()) {
                    pen.setTransform(1, 0, 0, 1, x, 0);
                    pen.beginPath();
                    pen.roundRect(x, 0, width, 40, 9);
                    pen.fill();
                    pen.fillText(`${x}`, x, 20, width);
                }
                const sky = pen.createLinearGradient(0, 0, 0, 9);
                sky.addColorStop(0, "#fff");
                sky.addColorStop(1, `rgba(${[1, 2, 3].join(", ")}, 0.5)`);
                pen.strokeStyle = sky;
                pen.stroke(new Path2D("M0 0v9h9"));
                await new Promise(resolve => setTimeout(resolve, 1));
                pen.drawImage(document.createElement("canvas"), 0, 0, 9, 9);
            };
            addEventListener(/([a-z]+)/.exec("resize, and more")?.[1] ?? "", () => { });
            requestAnimationFrame(draw);
            """;
        var page = new PageScript(new("", "", ""), 64, 64);
        page.SetUpPage([""]);
        page.engine.Execute(Script);
        page.Update(1, []);
        page.Update(9, []);
    }

    /// <summary>Returns the sound commands since the last call.</summary>
    public PageSoundCommand[] TakeSounds()
    {
        PageSoundCommand[] taken = [.. soundCommands];
        soundCommands.Clear();
        return taken;
    }

    /// <summary>Returns a picture of the canvas, or null if it hasn't changed since the last call.</summary>
    public SKImage? TakePicture() => canvas.Surface.GetSnapshot();

    /// <summary>Runs the page's scripts in their order.</summary>
    public void Load()
    {
        var (scripts, canvases) = address.Read();
        SetUpPage(canvases);
        foreach (var script in scripts)
        {
            engine.Execute(File.ReadAllText(script), Path.GetFileName(script));
        }
    }

    /// <summary>Raises events and runs the timers and animation frames that are due.</summary>
    /// <param name="milliseconds">The page's own clock.</param>
    /// <returns>Milliseconds until the next update: 0 for the next frame, -1 if the page waits for events.</returns>
    public double Update(double milliseconds, IReadOnlyList<PageEvent> events)
    {
        messageCount = 0;
        var eventArray = new JsArray(
            engine,
            [
                .. events.Select(raised =>
                    (JsValue)new JsArray(engine, [raised.Type, raised.X, raised.Y, raised.IsPressed, raised.Key])
                ),
            ]
        );
        HandlesEscape = TypeConverter.ToBoolean(engine.Call(runUpdate, [milliseconds, eventArray]));
        engine.Advanced.ProcessTasks();
        return TypeConverter.ToNumber(engine.Call(getNextUpdate, []));
    }

    /// <summary>Runs a script from the game in the page.</summary>
    public void Evaluate(string script) => engine.Execute(script, "the game");

    public void MarkVoicesEnded(IEnumerable<int> voices) => playingVoices.ExceptWith(voices);

    /// <summary>Defines the browser's global objects, such as "window" and "document".</summary>
    private void SetUpPage(List<string> canvases)
    {
        using var script = new StreamReader(
            typeof(PageScript).Assembly.GetManifestResourceStream("BrowserApi.js")!,
            Encoding.UTF8
        );
        var functions = engine.Call(engine.Evaluate(script.ReadToEnd()), [CreateHostObject(canvases)]).AsArray();
        runUpdate = functions[0];
        getNextUpdate = functions[1];
    }

    private ObjectInstance CreateHostObject(List<string> canvases)
    {
        var host = new JsObject(engine);
        host.Set("page", canvas);
        host.Set("ids", new JsArray(engine, [.. canvases.Select(static id => (JsValue)id)]));
        host.Set("search", address.Search);
        host.Set("hash", address.Hash);
        Add("canvas", values => binding.Create((int)Number(values, 0), (int)Number(values, 1)));
        Add("path", values => binding.CreatePath($"{values[0]}"));
        Add("picture", values => address.Find($"{values[0]}") is { } path ? binding.CreatePicture(path) : JsValue.Null);
        Add("play", values => Play($"{values[0]}", (float)Number(values, 1), TypeConverter.ToBoolean(values[2])));
        Add("setVolume", values => SetVolume((int)Number(values, 0), (float)Number(values, 1)));
        Add("isPlaying", values => playingVoices.Contains((int)Number(values, 0)));
        Add("log", values => WriteLog((LogLevel)Number(values, 0), $"{values[1]}"));
        Add("send", values => Send($"{values[0]}"));
        return host;

        void Add(string name, Func<JsValue[], JsValue> call) =>
            host.Set(name, new ClrFunction(engine, name, (_, values) => call(values)));
        static double Number(JsValue[] values, int index) => TypeConverter.ToNumber(values[index]);
    }

    /// <summary>Starts a sound file of the page.</summary>
    /// <returns>The number of the new voice, or 0 if the sound can't be played.</returns>
    private int Play(string file, float volume, bool loops)
    {
        if (soundCommands.Count == MaxSoundsPerUpdate || file.Length > MaxTextLength || address.FindSound(file) == null)
        {
            return 0;
        }

        playingVoices.Add(++lastVoice);
        soundCommands.Add(new(lastVoice, file, volume, loops));
        return lastVoice;
    }

    /// <summary>Changes the volume of a voice. A negative volume stops it.</summary>
    private JsValue SetVolume(int voice, float volume)
    {
        if (playingVoices.Contains(voice) && soundCommands.Count < MaxSoundsPerUpdate)
        {
            soundCommands.Add(new(voice, null, volume, false));
        }

        if (volume < 0)
        {
            playingVoices.Remove(voice);
        }

        return JsValue.Undefined;
    }

    private JsValue Send(string message)
    {
        if (message.Length <= MaxTextLength && ++messageCount <= MaxMessagesPerUpdate)
        {
            MessageSent?.Invoke(message);
        }

        return JsValue.Undefined;
    }

    private static JsValue WriteLog(LogLevel level, string line)
    {
        line = $"[PlayableLevel] Page: {line}";
        if (level == LogLevel.Info)
        {
            Log.Info(line);
        }
        else
        {
            Log.Warning(line);
        }

        return JsValue.Undefined;
    }
}
