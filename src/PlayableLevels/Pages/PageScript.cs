using System.Text;
using Jint;
using Jint.Native;
using Jint.Native.Object;
using Jint.Runtime;
using Jint.Runtime.Interop;
using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>The scripts of one page while they run, with the canvas that they draw on.</summary>
internal sealed class PageScript
{
    /// <summary>So much a page can tell the game in one turn, which reads it in its own frame.</summary>
    private const int MaxMessagesPerTurn = 10;
    private const int MaxSoundsPerTurn = 100;
    private const int MaxTextLength = 2000;

    private readonly PageAddress address;
    private readonly Engine engine;
    private readonly CanvasBinding binding;
    private readonly CanvasElement canvas;
    private readonly List<PageSoundCommand> sounds = [];
    private readonly HashSet<int> playing = [];
    private int lastVoice;
    private int messages;
    private JsValue turn = JsValue.Undefined;
    private JsValue next = JsValue.Undefined;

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

    /// <summary>The page has a message for the game.</summary>
    public event Action<string>? MessageSent;

    /// <summary>Whether the page handled the Escape key in the last turn and wants to stay open.</summary>
    public bool HandlesEscape { get; private set; }

    /// <summary>Runs a few lines that nobody sees: the first page takes four times as long without.</summary>
    public static void WarmUp()
    {
        const string Lines = """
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
        page.engine.Execute(Lines);
        page.Turn(1, []);
        page.Turn(9, []);
    }

    /// <summary>What its voices are to do since then.</summary>
    public PageSoundCommand[] TakeSounds() => Take(sounds);

    /// <summary>The canvas as it looks now; none when it looks as before.</summary>
    public SKImage? TakePicture() => canvas.Surface.GetSnapshot();

    /// <summary>Runs the page's scripts from the first to the last.</summary>
    public void Load()
    {
        var (scripts, canvases) = address.Read();
        SetUpPage(canvases);
        foreach (var script in scripts)
        {
            engine.Execute(File.ReadAllText(script), Path.GetFileName(script));
        }
    }

    /// <summary>Gives the page its turn.</summary>
    /// <param name="milliseconds">The page's own time.</param>
    /// <returns>Milliseconds until it wants the next one: 0 for the next frame, -1 while nothing happens.</returns>
    public double Turn(double milliseconds, IReadOnlyList<PageEvent> events)
    {
        messages = 0;
        var received = events
            .Select(happening =>
                (JsValue)new JsArray(engine, [happening.Type, happening.X, happening.Y, happening.IsPressed])
            )
            .ToArray();
        HandlesEscape = TypeConverter.ToBoolean(engine.Call(turn, [milliseconds, new JsArray(engine, received)]));
        engine.Advanced.ProcessTasks();
        return TypeConverter.ToNumber(engine.Call(next, []));
    }

    /// <summary>Runs a line of the game's in the page.</summary>
    public void Evaluate(string script) => engine.Execute(script, "the game");

    /// <summary>These voices are heard no more.</summary>
    public void MarkVoicesEnded(IEnumerable<int> voices) => playing.ExceptWith(voices);

    private static T[] Take<T>(List<T> received)
    {
        T[] taken = [.. received];
        received.Clear();
        return taken;
    }

    /// <summary>Puts around the page what it expects to find.</summary>
    private void SetUpPage(List<string> canvases)
    {
        using var text = new StreamReader(
            typeof(PageScript).Assembly.GetManifestResourceStream("Surroundings.js")!,
            Encoding.UTF8
        );
        var page = engine.Call(engine.Evaluate(text.ReadToEnd()), [CreateHostObject(canvases)]).AsArray();
        (turn, next) = (page[0], page[1]);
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
        Add("turn", values => Change((int)Number(values, 0), (float)Number(values, 1)));
        Add("sounds", values => playing.Contains((int)Number(values, 0)));
        Add("log", values => Report((LogLevel)Number(values, 0), $"{values[1]}"));
        Add("tell", values => Report($"{values[0]}"));
        return host;

        void Add(string name, Func<JsValue[], JsValue> call) =>
            host.Set(name, new ClrFunction(engine, name, (_, values) => call(values)));
        static double Number(JsValue[] values, int place) => TypeConverter.ToNumber(values[place]);
    }

    /// <summary>Begins a sound file of the page's.</summary>
    /// <returns>The number of its voice; 0 for none.</returns>
    private int Play(string file, float volume, bool loops)
    {
        if (sounds.Count == MaxSoundsPerTurn || file.Length > MaxTextLength || address.Find(file) == null)
        {
            return 0;
        }

        playing.Add(++lastVoice);
        sounds.Add(new(lastVoice, file, volume, loops));
        return lastVoice;
    }

    /// <summary>Changes the volume of a voice, or ends it with one below 0.</summary>
    private JsValue Change(int voice, float volume)
    {
        if (playing.Contains(voice) && sounds.Count < MaxSoundsPerTurn)
        {
            sounds.Add(new(voice, null, volume, false));
        }

        if (volume < 0)
        {
            playing.Remove(voice);
        }

        return JsValue.Undefined;
    }

    private JsValue Report(string message)
    {
        if (message.Length <= MaxTextLength && ++messages <= MaxMessagesPerTurn)
        {
            MessageSent?.Invoke(message);
        }

        return JsValue.Undefined;
    }

    private static JsValue Report(LogLevel level, string line)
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
