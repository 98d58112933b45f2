/*
 * Exposes canvas drawing to scripts running in a Jint engine. The constructor fills shared
 * prototype objects once, and the script objects made afterwards get their members by having
 * Prototype set to one of them. A script call lands in a ClrFunction, which checks the receiver's
 * type with CastSelf and hands the arguments to a delegate from a table; the conversion helpers
 * turn script values into .NET ones. A CanvasElement ties one surface to one context object, and
 * that context reaches its drawing state back through the element.
 */
using Jint;
using Jint.Native;
using Jint.Native.Object;
using Jint.Runtime;
using Jint.Runtime.Descriptors;
using Jint.Runtime.Interop;
using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>Exposes canvas elements, their contexts, gradients and paths to scripts.</summary>
internal sealed partial class CanvasBinding
{
    private const float NoMaxWidth = float.PositiveInfinity;

    private readonly Engine engine;
    /// <summary>
    /// Passed to each CanvasElement, which uses it as the prototype of its context object.
    /// </summary>
    private readonly ObjectInstance contexts;
    private readonly ObjectInstance canvases;
    private readonly ObjectInstance gradients;
    private readonly ObjectInstance paths;

    public CanvasBinding(Engine engine)
    {
        this.engine = engine;
        contexts = new JsObject(engine);
        canvases = new JsObject(engine);
        gradients = new JsObject(engine);
        paths = new JsObject(engine);
        Bind(contexts, Methods);
        BindValues(contexts, Properties);
        // The arguments are ignored, and repeated calls return the same Context object, so a
        // script that asks twice shares one drawing state.
        Bind<CanvasElement>(canvases, new() { ["getContext"] = static (canvas, _) => canvas.Context });
        // Each setter passes the other dimension through unchanged, and calls Resize even when the
        // new value equals the old one. The cast drops fractions, so 300.7 becomes 300.
        BindValues<CanvasElement>(
            canvases,
            new()
            {
                ["width"] = (
                    static canvas => canvas.Surface.Width,
                    static (canvas, width) => canvas.Resize((int)Number(width), canvas.Surface.Height)
                ),
                ["height"] = (
                    static canvas => canvas.Surface.Height,
                    static (canvas, height) => canvas.Resize(canvas.Surface.Width, (int)Number(height))
                ),
            }
        );
        // The type argument is part of the receiver check: a path is a JsWrapper<SKPath>, so
        // calling addColorStop on it throws a TypeError.
        Bind<JsWrapper<CanvasGradient>>(
            gradients,
            new()
            {
                ["addColorStop"] = static (gradient, stop) =>
                {
                    gradient.Value.Add(Number(stop, 0), CssColor.Parse(Text(stop, 1)));
                    return JsValue.Undefined;
                },
            }
        );
    }

    /// <summary>Creates a canvas element.</summary>
    public CanvasElement Create(int width, int height) =>
        new(engine, new(width, height), contexts) { Prototype = canvases };

    /// <summary>Creates a path from SVG path data.</summary>
    public ObjectInstance CreatePath(string text) =>
        new JsWrapper<SKPath>(engine, SKPath.ParseSvgPathData(text) ?? new SKPath()) { Prototype = paths };

    /// <summary>Loads an image file into a canvas of its size. Returns null if the file can't be decoded.</summary>
    public JsValue CreatePicture(string path)
    {
        // Only InvalidDataException becomes a null result. A missing or unreadable file raises a
        // different exception, which passes to the caller.
        try
        {
            // The bitmap is disposed when the method returns, so its pixels have to be drawn into
            // the canvas before that.
            using var picture = PictureFile.Read(File.ReadAllBytes(path));
            var canvas = Create(picture.Width, picture.Height);
            canvas.Surface.Canvas.DrawBitmap(picture, 0, 0, new SKSamplingOptions());
            return canvas;
        }
        catch (InvalidDataException exception)
        {
            Log.Warning($"[PlayableLevel] Page: {Path.GetFileName(path)} can't be drawn: {exception.Message}");
            return JsValue.Null;
        }
    }

    /// <summary>
    /// Follows script conversion rules: "12" gives 12 and undefined gives NaN. Narrowing to float
    /// turns a number such as 1e39 into infinity, which AreFinite then rejects.
    /// </summary>
    private static float Number(JsValue value) => (float)TypeConverter.ToNumber(value);

    /// <summary>
    /// The default replaces only an absent argument. With a default of 5, an empty list gives 5,
    /// but an explicit undefined is converted and gives NaN.
    /// </summary>
    private static float Number(JsValue[] values, int index, float defaultValue = float.NaN) =>
        index < values.Length ? Number(values[index]) : defaultValue;

    private static string Text(JsValue[] values, int index) =>
        index < values.Length ? TypeConverter.ToString(values[index]) : "";

    /// <summary>
    /// Whether the first arguments are all finite numbers. As in browsers, drawing calls with other values are ignored.
    /// </summary>
    private static bool AreFinite(JsValue[] values, int count)
    {
        for (var i = 0; i < count; i++)
        {
            // An absent argument reads as NaN, so a call with too few arguments fails here too:
            // three numbers with a count of 4 return false. Arguments past the count are not
            // looked at.
            if (!float.IsFinite(Number(values, i)))
            {
                return false;
            }
        }

        return true;
    }

    /// <summary>Reads a rectangle from four arguments: x, y, width and height.</summary>
    private static SKRect Box(JsValue[] values, int start = 0) =>
        SKRect
            .Create(
                Number(values, start),
                Number(values, start + 1),
                Number(values, start + 2),
                Number(values, start + 3)
            )
            .Standardized;

    /// <summary>
    /// Casts the object on which a script has called a method. Throws a TypeError if the object has the wrong type.
    /// </summary>
    private T CastSelf<T>(JsValue self)
        where T : ObjectInstance =>
        self as T ?? throw new JavaScriptException(engine.Intrinsics.TypeError, "Illegal invocation");

    private void Bind<T>(ObjectInstance prototype, Dictionary<string, Func<T, JsValue[], JsValue>> methods)
        where T : ObjectInstance
    {
        foreach (var (name, call) in methods)
        {
            // One function object per name serves all objects that share the prototype, so the
            // target comes from self on each call. The cast runs before the delegate, which can
            // therefore rely on having a T.
            prototype.FastSetDataProperty(
                name,
                new ClrFunction(engine, name, (self, values) => call(CastSelf<T>(self), values))
            );
        }
    }

    private void BindValues<T>(
        ObjectInstance prototype,
        Dictionary<string, (Func<T, JsValue> Get, Action<T, JsValue> Set)> properties
    )
        where T : ObjectInstance
    {
        foreach (var (name, (get, set)) in properties)
        {
            // An accessor on the prototype makes an assignment such as canvas.width = 5 run the
            // setter instead of creating a property on the object. Being non-configurable, it
            // can't be deleted or redefined by scripts.
            prototype.FastSetProperty(
                name,
                new GetSetPropertyDescriptor(
                    new ClrFunction(engine, name, (self, _) => get(CastSelf<T>(self))),
                    new ClrFunction(engine, name, (self, values) =>
                    {
                        set(CastSelf<T>(self), values.At(0));
                        return JsValue.Undefined;
                    }),
                    enumerable: true,
                    configurable: false
                )
            );
        }
    }
}

/// <summary>The script object of a gradient or path.</summary>
internal sealed class JsWrapper<T>(Engine engine, T value) : ObjectInstance(engine)
{
    public T Value => value;
}

/// <summary>The script object of a canvas element.</summary>
internal sealed class CanvasElement : ObjectInstance
{
    public CanvasElement(Engine engine, CanvasSurface surface, ObjectInstance contexts)
        : base(engine)
    {
        Surface = surface;
        Context = new(engine, this) { Prototype = contexts };
        // Set on the context itself, not on the shared prototype, because the value differs for
        // each element.
        Context.FastSetDataProperty("canvas", this);
    }

    public CanvasSurface Surface { get; }

    public CanvasContextObject Context { get; }

    public void Resize(int width, int height) => Surface.Resize(width, height);
}

/// <summary>The script object of a canvas's 2D context.</summary>
internal sealed class CanvasContextObject(Engine engine, CanvasElement canvas) : ObjectInstance(engine)
{
    /// <summary>
    /// Looked up on each access instead of being stored, so the context the surface holds at that
    /// moment is used.
    /// </summary>
    public CanvasContext Drawing => canvas.Surface.Context;

    public CanvasState State => Drawing.State;
}
