using System.Text.RegularExpressions;
using Jint.Native;
using Jint.Native.Object;
using Jint.Runtime;
using SkiaSharp;

namespace PlayableLevel.Pages;

/// <content>The properties and methods of the 2D context.</content>
internal sealed partial class CanvasBinding
{
    private static readonly Dictionary<string, SKBlendMode> BlendModes = new()
    {
        ["source-over"] = SKBlendMode.SrcOver,
        ["source-in"] = SKBlendMode.SrcIn,
        ["source-out"] = SKBlendMode.SrcOut,
        ["source-atop"] = SKBlendMode.SrcATop,
        ["destination-over"] = SKBlendMode.DstOver,
        ["destination-in"] = SKBlendMode.DstIn,
        ["destination-out"] = SKBlendMode.DstOut,
        ["destination-atop"] = SKBlendMode.DstATop,
        ["lighter"] = SKBlendMode.Plus,
        ["copy"] = SKBlendMode.Src,
        ["xor"] = SKBlendMode.Xor,
        ["multiply"] = SKBlendMode.Multiply,
        ["screen"] = SKBlendMode.Screen,
        ["overlay"] = SKBlendMode.Overlay,
        ["darken"] = SKBlendMode.Darken,
        ["lighten"] = SKBlendMode.Lighten,
    };

    private static readonly Dictionary<string, SKTextAlign> Alignments = new()
    {
        ["left"] = SKTextAlign.Left,
        ["start"] = SKTextAlign.Left,
        ["center"] = SKTextAlign.Center,
        ["right"] = SKTextAlign.Right,
        ["end"] = SKTextAlign.Right,
    };

    private static readonly Dictionary<string, CanvasBaseline> Baselines = new()
    {
        ["alphabetic"] = CanvasBaseline.Alphabetic,
        ["ideographic"] = CanvasBaseline.Bottom,
        ["top"] = CanvasBaseline.Top,
        ["hanging"] = CanvasBaseline.Top,
        ["middle"] = CanvasBaseline.Middle,
        ["bottom"] = CanvasBaseline.Bottom,
    };

    private static readonly Dictionary<string, SKStrokeCap> Caps = new()
    {
        ["butt"] = SKStrokeCap.Butt,
        ["round"] = SKStrokeCap.Round,
        ["square"] = SKStrokeCap.Square,
    };

    private static readonly Dictionary<string, SKStrokeJoin> Joins = new()
    {
        ["miter"] = SKStrokeJoin.Miter,
        ["round"] = SKStrokeJoin.Round,
        ["bevel"] = SKStrokeJoin.Bevel,
    };

    private static Dictionary<
        string,
        (Func<CanvasContextObject, JsValue> Get, Action<CanvasContextObject, JsValue> Set)
    > Properties { get; } =
        new()
        {
            ["fillStyle"] = BrushProperty(static (state, brush) => state.Fill = brush),
            ["strokeStyle"] = BrushProperty(static (state, brush) => state.Stroke = brush),
            ["globalAlpha"] = NumberProperty(
                static state => state.Alpha,
                static (state, alpha) => state.Alpha = Math.Clamp(alpha, 0, 1)
            ),
            ["globalCompositeOperation"] = EnumProperty(
                BlendModes,
                static state => state.Blend,
                static (state, blend) => state.Blend = blend
            ),
            ["imageSmoothingEnabled"] = (
                static context => context.State.IsImageSmoothingEnabled,
                static (context, value) => context.State.IsImageSmoothingEnabled = TypeConverter.ToBoolean(value)
            ),
            ["lineWidth"] = NumberProperty(
                static state => state.LineWidth,
                static (state, width) => state.LineWidth = width
            ),
            ["lineCap"] = EnumProperty(Caps, static state => state.Cap, static (state, cap) => state.Cap = cap),
            ["lineJoin"] = EnumProperty(Joins, static state => state.Join, static (state, join) => state.Join = join),
            ["miterLimit"] = NumberProperty(
                static state => state.MiterLimit,
                static (state, limit) => state.MiterLimit = limit
            ),
            ["lineDashOffset"] = NumberProperty(
                static state => state.DashOffset,
                static (state, offset) => state.DashOffset = offset
            ),
            ["shadowColor"] = (
                static context => $"{context.State.ShadowColor}",
                static (context, color) => context.State.ShadowColor = CssColor.Parse($"{color}")
            ),
            ["shadowBlur"] = NumberProperty(
                static state => state.ShadowBlur,
                static (state, blur) => state.ShadowBlur = Math.Max(0, blur)
            ),
            ["shadowOffsetX"] = NumberProperty(
                static state => state.ShadowOffset.X,
                static (state, x) => state.ShadowOffset = new(x, state.ShadowOffset.Y)
            ),
            ["shadowOffsetY"] = NumberProperty(
                static state => state.ShadowOffset.Y,
                static (state, y) => state.ShadowOffset = new(state.ShadowOffset.X, y)
            ),
            ["font"] = (
                static context => $"{(int)context.State.FontWeight} {context.State.FontSize}px",
                static (context, font) => SetFont(context.State, $"{font}")
            ),
            ["letterSpacing"] = (
                static context => $"{context.State.LetterSpacing}px",
                static (context, spacing) =>
                    context.State.LetterSpacing = float.TryParse(
                        $"{spacing}".Replace("px", ""),
                        CultureInfo.InvariantCulture,
                        out var width
                    )
                        ? width
                        : 0
            ),
            ["textAlign"] = EnumProperty(
                Alignments,
                static state => state.Align,
                static (state, align) => state.Align = align
            ),
            ["textBaseline"] = EnumProperty(
                Baselines,
                static state => state.Baseline,
                static (state, baseline) => state.Baseline = baseline
            ),
        };

    private Dictionary<string, Func<CanvasContextObject, JsValue[], JsValue>> Methods =>
        new()
        {
            ["save"] = Method(0, static (context, _) => context.Save()),
            ["restore"] = Method(0, static (context, _) => context.Restore()),
            ["translate"] = Method(2, static (context, values) =>
                context.Transform(SKMatrix.CreateTranslation(Number(values, 0), Number(values, 1)))
            ),
            ["scale"] = Method(2, static (context, values) =>
                context.Transform(SKMatrix.CreateScale(Number(values, 0), Number(values, 1)))
            ),
            ["rotate"] = Method(1, static (context, values) =>
                context.Transform(SKMatrix.CreateRotation(Number(values, 0)))
            ),
            ["transform"] = Method(6, static (context, values) => context.Transform(Matrix(values))),
            ["setTransform"] = static (context, values) =>
                (values.Length == 0 ? ResetTransform : SetTransform)(context, values),
            ["resetTransform"] = ResetTransform,
            ["beginPath"] = Method(0, static (context, _) => context.BeginPath()),
            ["closePath"] = Method(0, static (context, _) => context.ClosePath()),
            ["moveTo"] = Method(2, static (context, values) => context.MoveTo(Number(values, 0), Number(values, 1))),
            ["lineTo"] = Method(2, static (context, values) => context.LineTo(Number(values, 0), Number(values, 1))),
            ["quadraticCurveTo"] = Method(4, static (context, values) =>
                context.QuadTo(Number(values, 0), Number(values, 1), Number(values, 2), Number(values, 3))
            ),
            ["bezierCurveTo"] = Method(6, static (context, values) =>
                context.CubicTo(
                    Number(values, 0),
                    Number(values, 1),
                    Number(values, 2),
                    Number(values, 3),
                    Number(values, 4),
                    Number(values, 5)
                )
            ),
            ["arcTo"] = Method(5, static (context, values) =>
                context.ArcTo(
                    Number(values, 0),
                    Number(values, 1),
                    Number(values, 2),
                    Number(values, 3),
                    Number(values, 4)
                )
            ),
            ["arc"] = Method(5, static (context, values) =>
                context.Arc(
                    x: Number(values, 0),
                    y: Number(values, 1),
                    radiusX: Number(values, 2),
                    radiusY: Number(values, 2),
                    rotation: 0,
                    startAngle: Number(values, 3),
                    endAngle: Number(values, 4),
                    isCounterclockwise: Boolean(values, 5)
                )
            ),
            ["ellipse"] = Method(7, static (context, values) =>
                context.Arc(
                    x: Number(values, 0),
                    y: Number(values, 1),
                    radiusX: Number(values, 2),
                    radiusY: Number(values, 3),
                    rotation: Number(values, 4),
                    startAngle: Number(values, 5),
                    endAngle: Number(values, 6),
                    isCounterclockwise: Boolean(values, 7)
                )
            ),
            ["rect"] = Method(4, static (context, values) => context.Rect(Box(values))),
            ["roundRect"] = Method(4, static (context, values) => context.RoundRect(Box(values), Corners(values))),
            ["fill"] = PathMethod(static (context, path) => context.Fill(path)),
            ["stroke"] = PathMethod(static (context, path) => context.Stroke(path)),
            ["clip"] = PathMethod(static (context, path) => context.Clip(path)),
            ["fillRect"] = Method(4, static (context, values) => context.FillRect(Box(values))),
            ["strokeRect"] = Method(4, static (context, values) => context.StrokeRect(Box(values))),
            ["clearRect"] = Method(4, static (context, values) => context.ClearRect(Box(values))),
            ["setLineDash"] = RequireArguments(1, static (context, values) =>
            {
                // Repeat an odd number of dash lengths, and ignore a list with an invalid length, as browsers do.
                var lengths = Numbers(values[0]);
                if (lengths.All(static length => length >= 0 && float.IsFinite(length)))
                {
                    context.State.Dash = lengths.Length % 2 == 0 ? lengths : [.. lengths, .. lengths];
                }

                return JsValue.Undefined;
            }),
            ["fillText"] = RequireArguments(3, static (context, values) => DrawText(values, context.Drawing.FillText)),
            ["strokeText"] = RequireArguments(3, static (context, values) =>
                DrawText(values, context.Drawing.StrokeText)
            ),
            ["measureText"] = RequireArguments(1, (context, values) =>
            {
                var text = Text(values, 0);
                var bounds = context.Drawing.GetTextBounds(text);
                var metrics = new JsObject(engine);
                metrics.FastSetDataProperty("width", context.Drawing.MeasureText(text));
                metrics.FastSetDataProperty("actualBoundingBoxLeft", -bounds.Left);
                metrics.FastSetDataProperty("actualBoundingBoxRight", bounds.Right);
                metrics.FastSetDataProperty("actualBoundingBoxAscent", -bounds.Top);
                metrics.FastSetDataProperty("actualBoundingBoxDescent", bounds.Bottom);
                return metrics;
            }),
            ["drawImage"] = RequireArguments(3, static (context, values) =>
            {
                DrawImage(context, values);
                return JsValue.Undefined;
            }),
            ["createLinearGradient"] = RequireArguments(4, (_, values) =>
                Wrap(
                    CanvasGradient.Linear(
                        start: new(Number(values, 0), Number(values, 1)),
                        end: new(Number(values, 2), Number(values, 3))
                    )
                )
            ),
            ["createRadialGradient"] = RequireArguments(6, (_, values) =>
                Wrap(
                    CanvasGradient.Radial(
                        center: new(Number(values, 3), Number(values, 4)),
                        innerRadius: Number(values, 2),
                        outerRadius: Number(values, 5)
                    )
                )
            ),
        };

    private static Func<CanvasContextObject, JsValue[], JsValue> SetTransform { get; } =
        Method(6, static (context, values) => context.SetTransform(Matrix(values)));

    private static Func<CanvasContextObject, JsValue[], JsValue> ResetTransform { get; } =
        Method(0, static (context, _) => context.SetTransform(SKMatrix.Identity));

    /// <summary>Wraps a method, so that it throws a TypeError if a script passes too few arguments.</summary>
    private static Func<CanvasContextObject, JsValue[], JsValue> RequireArguments(
        int count,
        Func<CanvasContextObject, JsValue[], JsValue> call
    ) =>
        (context, values) =>
            values.Length >= count
                ? call(context, values)
                : throw CreateTypeError(context, $"{count} arguments required, but only {values.Length} present");

    /// <summary>
    /// Creates a method that returns nothing and whose first arguments are numbers. Calls with infinite or NaN values
    /// are ignored.
    /// </summary>
    private static Func<CanvasContextObject, JsValue[], JsValue> Method(
        int numberCount,
        Action<CanvasContext, JsValue[]> call
    ) => RequireArguments(numberCount, (context, values) =>
        {
            if (AreFinite(values, numberCount))
            {
                call(context.Drawing, values);
            }

            return JsValue.Undefined;
        });

    /// <summary>
    /// Creates a method that uses the path in its first argument, or else the context's current path.
    /// </summary>
    private static Func<CanvasContextObject, JsValue[], JsValue> PathMethod(Action<CanvasContext, SKPath> call) =>
        (context, values) =>
        {
            if (values is [JsWrapper<SKPath> path, ..])
            {
                call(context.Drawing, path.Value);
                return JsValue.Undefined;
            }

            using var currentPath = context.Drawing.Path;
            currentPath.FillType =
                values is [.., var rule] && $"{rule}" == "evenodd" ? SKPathFillType.EvenOdd : SKPathFillType.Winding;
            call(context.Drawing, currentPath);
            return JsValue.Undefined;
        };

    private static (Func<CanvasContextObject, JsValue>, Action<CanvasContextObject, JsValue>) NumberProperty(
        Func<CanvasState, float> get,
        Action<CanvasState, float> set
    ) =>
        (
            context => get(context.State),
            (context, value) =>
            {
                if (Number(value) is var number && float.IsFinite(number))
                {
                    set(context.State, number);
                }
            }
        );

    /// <summary>Creates a property that accepts a fixed set of names. Other names are ignored.</summary>
    private static (Func<CanvasContextObject, JsValue>, Action<CanvasContextObject, JsValue>) EnumProperty<T>(
        Dictionary<string, T> names,
        Func<CanvasState, T> get,
        Action<CanvasState, T> set
    )
        where T : struct =>
        (
            context => names.First(name => name.Value.Equals(get(context.State))).Key,
            (context, name) =>
            {
                if (names.TryGetValue($"{name}", out var value))
                {
                    set(context.State, value);
                }
            }
        );

    private static (Func<CanvasContextObject, JsValue>, Action<CanvasContextObject, JsValue>) BrushProperty(
        Action<CanvasState, CanvasBrush> set
    ) =>
        (
            static _ => JsValue.Undefined,
            (context, value) =>
                set(
                    context.State,
                    value is JsWrapper<CanvasGradient> gradient
                        ? CanvasBrush.Of(gradient.Value)
                        : CanvasBrush.Of(CssColor.Parse($"{value}"))
                )
        );

    /// <summary>
    /// Reads weight and size from a CSS font such as "800 54px Dosis". The font family is ignored, because the game
    /// selects it by the writing system of the text.
    /// </summary>
    private static void SetFont(CanvasState state, string font)
    {
        if (FontParts().Match(font) is { Success: true } parts)
        {
            state.FontSize = float.Parse(parts.Groups["size"].ValueSpan, CultureInfo.InvariantCulture);
            state.FontWeight = parts.Groups["weight"].Value switch
            {
                "" => SKFontStyleWeight.Normal,
                "bold" => SKFontStyleWeight.Bold,
                var number => (SKFontStyleWeight)int.Parse(number, CultureInfo.InvariantCulture),
            };
        }
    }

    private static void DrawImage(CanvasContextObject context, JsValue[] values)
    {
        // Accept a canvas or an Image as the source. Draw nothing if the Image's file couldn't be loaded.
        var source = values[0] as ObjectInstance ?? throw CreateTypeError(context, "The first argument is no image");
        if ((source as CanvasElement ?? source.Get("picture") as CanvasElement)?.Surface is not { } surface)
        {
            return;
        }

        var whole = SKRect.Create(surface.Width, surface.Height);
        var (part, box) = values.Length switch
        {
            >= 9 => (Box(values, 1), Box(values, 5)),
            >= 5 => (whole, Box(values, 1)),
            _ => (whole, SKRect.Create(Number(values, 1), Number(values, 2), surface.Width, surface.Height)),
        };
        context.Drawing.DrawImage(surface, part, box);
    }

    private static JsValue DrawText(JsValue[] values, Action<string, float, float, float> draw)
    {
        draw(Text(values, 0), Number(values, 1), Number(values, 2), Number(values, 3, NoMaxWidth));
        return JsValue.Undefined;
    }

    private static SKMatrix Matrix(JsValue[] values) =>
        new(
            Number(values, 0),
            Number(values, 2),
            Number(values, 4),
            Number(values, 1),
            Number(values, 3),
            Number(values, 5),
            0,
            0,
            1
        );

    private static bool Boolean(JsValue[] values, int index) =>
        index < values.Length && TypeConverter.ToBoolean(values[index]);

    private static float[] Numbers(JsValue list) => list is JsArray array ? [.. array.Select(Number)] : [];

    /// <summary>
    /// The radii for "roundRect", clockwise from the upper left corner. As in CSS, fewer than four values apply to
    /// several corners.
    /// </summary>
    private static float[] Corners(JsValue[] values) =>
        values.Length < 5
            ? [0, 0, 0, 0]
            : Numbers(values[4]) switch
            {
                [] => [.. Enumerable.Repeat(Number(values[4]), 4)],
                [var all] => [all, all, all, all],
                [var main, var other] => [main, other, main, other],
                [var first, var sides, var last] => [first, sides, last, sides],
                var four => four[..4],
            };

    private static JavaScriptException CreateTypeError(ObjectInstance self, string message) =>
        new(self.Engine.Intrinsics.TypeError, message);

    private ObjectInstance Wrap(CanvasGradient gradient) =>
        new JsWrapper<CanvasGradient>(engine, gradient) { Prototype = gradients };

    [GeneratedRegex(@"(?:(?<weight>[0-9]{3}|bold)\s+)?(?<size>[0-9]+(\.[0-9]+)?)px")]
    private static partial Regex FontParts();
}
