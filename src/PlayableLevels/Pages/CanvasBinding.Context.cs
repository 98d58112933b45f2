using System.Text.RegularExpressions;
using Jint.Native;
using Jint.Native.Object;
using Jint.Runtime;
using SkiaSharp;

namespace PlayableLevel.Pages;

/// <content>The context: what it does, and how it is set.</content>
internal sealed partial class CanvasBinding
{
    private static readonly Dictionary<string, SKBlendMode> Blends = new()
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

    private static readonly Dictionary<string, SKTextAlign> Aligns = new()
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
            ["fillStyle"] = Ink(static (state, ink) => state.Fill = ink),
            ["strokeStyle"] = Ink(static (state, ink) => state.Stroke = ink),
            ["globalAlpha"] = Part(
                static state => state.Alpha,
                static (state, alpha) => state.Alpha = Math.Clamp(alpha, 0, 1)
            ),
            ["globalCompositeOperation"] = OneOf(
                Blends,
                static state => state.Blend,
                static (state, blend) => state.Blend = blend
            ),
            ["imageSmoothingEnabled"] = (
                static context => context.State.IsImageSmoothingEnabled,
                static (context, on) => context.State.IsImageSmoothingEnabled = TypeConverter.ToBoolean(on)
            ),
            ["lineWidth"] = Part(static state => state.LineWidth, static (state, width) => state.LineWidth = width),
            ["lineCap"] = OneOf(Caps, static state => state.Cap, static (state, cap) => state.Cap = cap),
            ["lineJoin"] = OneOf(Joins, static state => state.Join, static (state, join) => state.Join = join),
            ["miterLimit"] = Part(static state => state.MiterLimit, static (state, miter) => state.MiterLimit = miter),
            ["lineDashOffset"] = Part(
                static state => state.DashOffset,
                static (state, offset) => state.DashOffset = offset
            ),
            ["shadowColor"] = (
                static context => $"{context.State.ShadowColor}",
                static (context, color) => context.State.ShadowColor = CssColor.Parse($"{color}")
            ),
            ["shadowBlur"] = Part(
                static state => state.ShadowBlur,
                static (state, blur) => state.ShadowBlur = Math.Max(0, blur)
            ),
            ["shadowOffsetX"] = Part(
                static state => state.ShadowOffset.X,
                static (state, x) => state.ShadowOffset = new(x, state.ShadowOffset.Y)
            ),
            ["shadowOffsetY"] = Part(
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
            ["textAlign"] = OneOf(Aligns, static state => state.Align, static (state, align) => state.Align = align),
            ["textBaseline"] = OneOf(
                Baselines,
                static state => state.Baseline,
                static (state, baseline) => state.Baseline = baseline
            ),
        };

    private Dictionary<string, Func<CanvasContextObject, JsValue[], JsValue>> Methods =>
        new()
        {
            ["save"] = Do(0, static (drawing, _) => drawing.Save()),
            ["restore"] = Do(0, static (drawing, _) => drawing.Restore()),
            ["translate"] = Do(2, static (drawing, way) =>
                drawing.Transform(SKMatrix.CreateTranslation(Number(way, 0), Number(way, 1)))
            ),
            ["scale"] = Do(2, static (drawing, scale) =>
                drawing.Transform(SKMatrix.CreateScale(Number(scale, 0), Number(scale, 1)))
            ),
            ["rotate"] = Do(1, static (drawing, angle) => drawing.Transform(SKMatrix.CreateRotation(Number(angle, 0)))),
            ["transform"] = Do(6, static (drawing, matrix) => drawing.Transform(Matrix(matrix))),
            ["setTransform"] = static (context, matrix) =>
                (matrix.Length == 0 ? ResetTransform : Transform)(context, matrix),
            ["resetTransform"] = ResetTransform,
            ["beginPath"] = Do(0, static (drawing, _) => drawing.BeginPath()),
            ["closePath"] = Do(0, static (drawing, _) => drawing.ClosePath()),
            ["moveTo"] = Do(2, static (drawing, to) => drawing.MoveTo(Number(to, 0), Number(to, 1))),
            ["lineTo"] = Do(2, static (drawing, to) => drawing.LineTo(Number(to, 0), Number(to, 1))),
            ["quadraticCurveTo"] = Do(4, static (drawing, to) =>
                drawing.QuadTo(Number(to, 0), Number(to, 1), Number(to, 2), Number(to, 3))
            ),
            ["bezierCurveTo"] = Do(6, static (drawing, to) =>
                drawing.CubicTo(
                    Number(to, 0),
                    Number(to, 1),
                    Number(to, 2),
                    Number(to, 3),
                    Number(to, 4),
                    Number(to, 5)
                )
            ),
            ["arcTo"] = Do(5, static (drawing, to) =>
                drawing.ArcTo(Number(to, 0), Number(to, 1), Number(to, 2), Number(to, 3), Number(to, 4))
            ),
            ["arc"] = Do(5, static (drawing, arc) =>
                drawing.Arc(
                    Number(arc, 0),
                    Number(arc, 1),
                    Number(arc, 2),
                    Number(arc, 2),
                    0,
                    Number(arc, 3),
                    Number(arc, 4),
                    IsOn(arc, 5)
                )
            ),
            ["ellipse"] = Do(7, static (drawing, arc) =>
                drawing.Arc(
                    Number(arc, 0),
                    Number(arc, 1),
                    Number(arc, 2),
                    Number(arc, 3),
                    Number(arc, 4),
                    Number(arc, 5),
                    Number(arc, 6),
                    IsOn(arc, 7)
                )
            ),
            ["rect"] = Do(4, static (drawing, box) => drawing.Rect(Box(box))),
            ["roundRect"] = Do(4, static (drawing, box) => drawing.RoundRect(Box(box), Corners(box))),
            ["fill"] = Shape(static (drawing, shape) => drawing.Fill(shape)),
            ["stroke"] = Shape(static (drawing, shape) => drawing.Stroke(shape)),
            ["clip"] = Shape(static (drawing, shape) => drawing.Clip(shape)),
            ["fillRect"] = Do(4, static (drawing, box) => drawing.FillRect(Box(box))),
            ["strokeRect"] = Do(4, static (drawing, box) => drawing.StrokeRect(Box(box))),
            ["clearRect"] = Do(4, static (drawing, box) => drawing.ClearRect(Box(box))),
            ["setLineDash"] = Need(1, static (context, dash) =>
            {
                // A list with an odd count goes round twice, and one that makes no sense changes nothing.
                var parts = Numbers(dash[0]);
                if (parts.All(static part => part >= 0 && float.IsFinite(part)))
                {
                    context.State.Dash = parts.Length % 2 == 0 ? parts : [.. parts, .. parts];
                }

                return JsValue.Undefined;
            }),
            ["fillText"] = Need(3, static (context, text) => Write(text, context.Drawing.FillText)),
            ["strokeText"] = Need(3, static (context, text) => Write(text, context.Drawing.StrokeText)),
            ["measureText"] = Need(1, (context, text) =>
            {
                var line = Text(text, 0);
                var place = context.Drawing.GetTextBounds(line);
                var measured = new JsObject(engine);
                measured.FastSetDataProperty("width", context.Drawing.MeasureText(line));
                measured.FastSetDataProperty("actualBoundingBoxLeft", -place.Left);
                measured.FastSetDataProperty("actualBoundingBoxRight", place.Right);
                measured.FastSetDataProperty("actualBoundingBoxAscent", -place.Top);
                measured.FastSetDataProperty("actualBoundingBoxDescent", place.Bottom);
                return measured;
            }),
            ["drawImage"] = Need(3, static (context, values) =>
            {
                DrawImage(context, values);
                return JsValue.Undefined;
            }),
            ["createLinearGradient"] = Need(4, (_, line) =>
                Gradient(
                    CanvasGradient.Linear(new(Number(line, 0), Number(line, 1)), new(Number(line, 2), Number(line, 3)))
                )
            ),
            ["createRadialGradient"] = Need(6, (_, circles) =>
                Gradient(
                    CanvasGradient.Radial(
                        new(Number(circles, 3), Number(circles, 4)),
                        Number(circles, 2),
                        Number(circles, 5)
                    )
                )
            ),
        };

    private static Func<CanvasContextObject, JsValue[], JsValue> Transform { get; } =
        Do(6, static (drawing, matrix) => drawing.SetTransform(Matrix(matrix)));

    private static Func<CanvasContextObject, JsValue[], JsValue> ResetTransform { get; } =
        Do(0, static (drawing, _) => drawing.SetTransform(SKMatrix.Identity));

    /// <summary>Who gives a method too little is told so.</summary>
    private static Func<CanvasContextObject, JsValue[], JsValue> Need(
        int count,
        Func<CanvasContextObject, JsValue[], JsValue> call
    ) =>
        (context, values) =>
            values.Length >= count
                ? call(context, values)
                : throw CreateTypeError(context, $"{count} arguments required, but only {values.Length} present");

    private static Func<CanvasContextObject, JsValue[], JsValue> Do(
        int numbers,
        Action<CanvasContext, JsValue[]> act
    ) => Need(numbers, (context, values) =>
        {
            if (AreFinite(values, numbers))
            {
                act(context.Drawing, values);
            }

            return JsValue.Undefined;
        });

    /// <summary>Does something with a shape that is given, or else with the path.</summary>
    private static Func<CanvasContextObject, JsValue[], JsValue> Shape(Action<CanvasContext, SKPath> act) =>
        (context, values) =>
        {
            if (values is [JsWrapper<SKPath> given, ..])
            {
                act(context.Drawing, given.Value);
                return JsValue.Undefined;
            }

            using var path = context.Drawing.Path;
            path.FillType =
                values is [.., var rule] && $"{rule}" == "evenodd" ? SKPathFillType.EvenOdd : SKPathFillType.Winding;
            act(context.Drawing, path);
            return JsValue.Undefined;
        };

    private static (Func<CanvasContextObject, JsValue>, Action<CanvasContextObject, JsValue>) Part(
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

    /// <summary>A name that isn't known changes nothing.</summary>
    private static (Func<CanvasContextObject, JsValue>, Action<CanvasContextObject, JsValue>) OneOf<T>(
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

    private static (Func<CanvasContextObject, JsValue>, Action<CanvasContextObject, JsValue>) Ink(
        Action<CanvasState, CanvasBrush> set
    ) =>
        (
            static _ => JsValue.Undefined,
            (context, ink) =>
                set(
                    context.State,
                    ink is JsWrapper<CanvasGradient> gradient
                        ? CanvasBrush.Of(gradient.Value)
                        : CanvasBrush.Of(CssColor.Parse($"{ink}"))
                )
        );

    /// <summary>The face follows the letters, so only weight and size are taken from a text such as "800 54px Dosis".</summary>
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
        // An image whose file has no picture draws nothing.
        var source = values[0] as ObjectInstance ?? throw CreateTypeError(context, "There is no image");
        if ((source as CanvasElement ?? source.Get("picture") as CanvasElement)?.Surface is not { } sheet)
        {
            return;
        }

        var whole = SKRect.Create(sheet.Width, sheet.Height);
        var (part, box) = values.Length switch
        {
            >= 9 => (Box(values, 1), Box(values, 5)),
            >= 5 => (whole, Box(values, 1)),
            _ => (whole, SKRect.Create(Number(values, 1), Number(values, 2), sheet.Width, sheet.Height)),
        };
        context.Drawing.DrawImage(sheet, part, box);
    }

    private static JsValue Write(JsValue[] text, Action<string, float, float, float> write)
    {
        write(Text(text, 0), Number(text, 1), Number(text, 2), Number(text, 3, NoMaxWidth));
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

    private static bool IsOn(JsValue[] values, int place) =>
        place < values.Length && TypeConverter.ToBoolean(values[place]);

    private static float[] Numbers(JsValue list) => list is JsArray array ? [.. array.Select(Number)] : [];

    private static float[] Corners(JsValue[] box) =>
        box.Length < 5
            ? [0, 0, 0, 0]
            : Numbers(box[4]) switch
            {
                [] => [.. Enumerable.Repeat(Number(box[4]), 4)],
                [var all] => [all, all, all, all],
                [var even, var invalid] => [even, invalid, even, invalid],
                [var first, var sides, var last] => [first, sides, last, sides],
                var four => four[..4],
            };

    private static JavaScriptException CreateTypeError(ObjectInstance self, string message) =>
        new(self.Engine.Intrinsics.TypeError, message);

    private ObjectInstance Gradient(CanvasGradient gradient) =>
        new JsWrapper<CanvasGradient>(engine, gradient) { Prototype = gradients };

    [GeneratedRegex(@"(?:(?<weight>[0-9]{3}|bold)\s+)?(?<size>[0-9]+(\.[0-9]+)?)px")]
    private static partial Regex FontParts();
}
