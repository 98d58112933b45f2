using System.Text;
using Jint;
using Jint.Native;
using Jint.Native.Object;
using Jint.Runtime;
using Jint.Runtime.Descriptors;
using Jint.Runtime.Interop;
using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>The scripts of one page while they run, with the canvas that they draw on. It lives on one thread.</summary>
internal sealed class PageScript : IDisposable
{
    private static readonly TimeSpan LongestSearch = TimeSpan.FromSeconds(0.5);

    private const long MostMemory = 48 * 1024 * 1024;
    private const uint LargestArray = 1_000_000;
    private const int DeepestCall = 500;

    /// <summary>Nothing ends the reading of a script midway.</summary>
    private const long LongestScript = 8 * 1024 * 1024;

    private static readonly Lazy<Prepared<Acornima.Ast.Script>> Limits = new(static () => Prepare("Limits.js"));
    private static readonly Lazy<Prepared<Acornima.Ast.Script>> Surroundings = new(static () => Prepare("Surroundings.js"));

    private static readonly Lazy<Task> Warmth = new(static () => Frame.OnWorker(static () =>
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
                await new Promise(resolve => setTimeout(resolve, 1));
                pen.drawImage(document.createElement("canvas"), 0, 0, 9, 9);
            };
            requestAnimationFrame(draw);
            """;
        using var sounds = new PageSounds();
        using var page = new PageScript(new("", "", ""), sounds, 64, 64, default);
        page.Begin([""], 64, 64);
        page.Execute(Lines, "");
        page.Turn(1, []);
        page.Turn(9, []);
    }));

    private readonly PageAddress address;
    private readonly PageSounds sounds;
    private readonly Engine engine;
    private readonly CanvasBinding binding;
    private readonly CanvasElement canvas;
    private readonly List<string> messages = [];
    private JsValue turn = JsValue.Undefined;
    private JsValue next = JsValue.Undefined;

    public PageScript(PageAddress address, PageSounds sounds, int width, int height, CancellationToken token)
    {
        (this.address, this.sounds) = (address, sounds);
        engine = new(options =>
        {
            options.Constraint(new PagePatience()).LimitMemory(MostMemory).LimitRecursion(DeepestCall).MaxArraySize(LargestArray)
                .RegexTimeoutInterval(LongestSearch).CancellationToken(token).DisableStringCompilation().LocalTimeZone(TimeZoneInfo.Utc).Culture(CultureInfo.InvariantCulture);
            options.Constraints.StackOverflowGuard = true;
            options.AgentCanSuspend = false;
        });
        binding = new(engine);
        canvas = binding.Create(width, height);
    }

    /// <summary>Runs a few lines that nobody sees, on another thread, once in a game: its first page would take four times as long without.</summary>
    public static Task WarmUp() => Warmth.Value;

    /// <summary>What the page has told the game since it was asked last.</summary>
    public string[] TakeMessages()
    {
        var taken = messages.ToArray();
        messages.Clear();
        return taken;
    }

    /// <summary>The canvas as it looks now; none when it looks as before.</summary>
    public SKImage? TakePicture() => canvas.Sheet.Give();

    /// <summary>Runs the page's scripts from the first to the last.</summary>
    public void Load(int width, int height)
    {
        var (scripts, canvases) = address.Read();
        Begin(canvases, width, height);
        foreach (var script in scripts)
        {
            if (new FileInfo(script).Length > LongestScript)
            {
                throw new PageLimitException("a script is too long");
            }

            Execute(File.ReadAllText(script), Path.GetFileName(script));
        }
    }

    private void Execute(string script, string name) => engine.Execute(ExpressionLooks.Add(script), name);

    /// <summary>Puts around the page what it expects to find.</summary>
    private void Begin(List<string> canvases, int width, int height)
    {
        engine.Execute(Limits.Value);
        engine.Global.FastSetProperty(ExpressionLooks.Name, new PropertyDescriptor(new ClrFunction(engine, "", Look), false, false, false));
        var page = engine.Call(engine.Evaluate(Surroundings.Value), [Host(canvases)]).AsArray();
        (turn, next) = (page[0], page[1]);
        engine.Global.Set("innerWidth", width);
        engine.Global.Set("innerHeight", height);
    }

    /// <summary>Gives the page its turn.</summary>
    /// <param name="milliseconds">The page's own time.</param>
    /// <returns>Milliseconds until it wants the next one: 0 for the next frame, -1 while nothing happens.</returns>
    public double Turn(double milliseconds, IReadOnlyList<PageEvent> events)
    {
        var told = events.Select(happening => (JsValue)new JsArray(engine, [happening.Type, Object(happening.Values)])).ToArray();
        engine.Call(turn, [milliseconds, new JsArray(engine, told)]);
        engine.Advanced.ProcessTasks();
        return TypeConverter.ToNumber(engine.Call(next, []));
    }

    /// <summary>Runs a line of the game's in the page.</summary>
    public void Evaluate(string script) => engine.Execute(script, "the game");

    public void Dispose()
    {
        binding.Dispose();
        engine.Dispose();
    }

    private static Prepared<Acornima.Ast.Script> Prepare(string name)
    {
        using var text = new StreamReader(typeof(PageScript).Assembly.GetManifestResourceStream(name)!, Encoding.UTF8);
        return Engine.PrepareScript(text.ReadToEnd());
    }

    /// <summary>Lets a script go on only within its limits.</summary>
    private JsValue Look(JsValue self, JsValue[] values)
    {
        engine.Constraints.Check();
        return values[0];
    }

    private ObjectInstance Host(List<string> canvases)
    {
        var host = new JsObject(engine);
        host.Set("page", canvas);
        host.Set("ids", new JsArray(engine, [.. canvases.Select(static id => (JsValue)id)]));
        host.Set("location", Object(new() { ["search"] = address.Search, ["hash"] = address.Hash }));
        Add("canvas", values => binding.Create((int)Number(values, 0), (int)Number(values, 1)));
        Add("path", values => binding.CreatePath($"{values[0]}"));
        Add("picture", values => address.Find($"{values[0]}") is { } path ? binding.CreatePicture(path) : JsValue.Null);
        Add("play", values => sounds.Play(address.Find($"{values[0]}"), (float)Number(values, 1), TypeConverter.ToBoolean(values[2])));
        Add("turn", values => sounds.Turn((int)Number(values, 0), (float)Number(values, 1)));
        Add("sounds", values => sounds.IsPlaying((int)Number(values, 0)));
        Add("log", values => Tell((LogLevel)Number(values, 0), $"{values[1]}"));
        Add("tell", values => Tell($"{values[0]}"));
        return host;

        void Add(string name, Func<JsValue[], JsValue> call) => host.Set(name, new ClrFunction(engine, name, (_, values) => call(values)));
        static double Number(JsValue[] values, int place) => TypeConverter.ToNumber(values[place]);
    }

    /// <summary>The game reads what a page tells in its own frames, so there is an end to it.</summary>
    private JsValue Tell(string message)
    {
        const int Longest = 2000;
        const int Most = 100;
        if (message.Length <= Longest && messages.Count < Most)
        {
            messages.Add(message);
        }

        return JsValue.Undefined;
    }

    private static JsValue Tell(LogLevel level, string line)
    {
        const int Longest = 2000;
        line = $"[PlayableLevel] Page: {(line.Length > Longest ? line[..Longest] : line)}";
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

    private JsObject Object(Dictionary<string, JsValue> values)
    {
        var made = new JsObject(engine);
        foreach (var (name, value) in values)
        {
            made.FastSetDataProperty(name, value);
        }

        return made;
    }
}

/// <summary>Something that the page hears of, such as a press.</summary>
internal sealed record PageEvent(string Type, Dictionary<string, JsValue> Values);
