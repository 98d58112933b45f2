using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// The rectangle of an object. Its values count y upwards from the parent; points and rectangles of the canvas count
/// y downwards from the top left corner of the 1080 x 1920 reference.
/// </summary>
public sealed class Box : Component
{
    private Vector2 anchorMin = Vector2.Zero;
    private Vector2 anchorMax = Vector2.One;
    private Vector2 pivot = new(0.5f);
    private Vector2 position;
    private Vector2 size;
    private Vector2 offset;
    private Vector2 scale = Vector2.One;
    private float rotation;
    private bool moved = true;
    private Vector2 actualSize;
    private Matrix3x2 toCanvas;

    public Anchor Anchor
    {
        get => new(anchorMin, anchorMax, pivot);
        set
        {
            anchorMin = value.Min;
            anchorMax = value.Max;
            pivot = value.Pivot;
            Moved();
        }
    }

    public Vector2 Pivot
    {
        get => pivot;
        set => Change(ref pivot, value);
    }

    /// <summary>The pivot's place, seen from the anchor.</summary>
    public Vector2 Position
    {
        get => position;
        set => Change(ref position, value);
    }

    /// <summary>The size; along an axis on which the anchors lie apart, what is added to their distance.</summary>
    public Vector2 Size
    {
        get => size;
        set
        {
            if (size == value)
            {
                return;
            }

            Change(ref size, value);
            if (IsAttached)
            {
                Object.Parent?.InvalidateLayout();
            }
        }
    }

    /// <summary>A passing shift on top of <see cref="Position"/>, left to animators so that they never fight with a move.</summary>
    public Vector2 Offset
    {
        get => offset;
        set => Change(ref offset, value);
    }

    public Vector2 Scale
    {
        get => scale;
        set => Change(ref scale, value);
    }

    /// <summary>Degrees, clockwise as seen on the screen.</summary>
    public float Rotation
    {
        get => rotation;
        set => Change(ref rotation, value);
    }

    public float Width => ActualSize.X;

    public float Height => ActualSize.Y;

    public Vector2 ActualSize
    {
        get
        {
            UpdateTransform();
            return actualSize;
        }
    }

    /// <summary>The rectangle for drawing: around the pivot, y down.</summary>
    public SKRect DrawingRect
    {
        get
        {
            UpdateTransform();
            return SKRect.Create(-pivot.X * actualSize.X, -(1 - pivot.Y) * actualSize.Y, actualSize.X, actualSize.Y);
        }
    }

    /// <summary>Leads from the drawing frame of this box to the canvas.</summary>
    public Matrix3x2 ToCanvasMatrix
    {
        get
        {
            UpdateTransform();
            return toCanvas;
        }
    }

    /// <summary>The upright rectangle around the box on the canvas.</summary>
    public SKRect CanvasRect
    {
        get
        {
            var rect = DrawingRect;
            Span<Vector2> corners =
            [
                new(rect.Left, rect.Top),
                new(rect.Right, rect.Top),
                new(rect.Left, rect.Bottom),
                new(rect.Right, rect.Bottom),
            ];
            var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
            foreach (var corner in corners)
            {
                var point = Vector2.Transform(corner, toCanvas);
                min = Vector2.Min(min, point);
                max = Vector2.Max(max, point);
            }

            return new SKRect(min.X, min.Y, max.X, max.Y);
        }
    }

    public Vector2 CanvasCenter
    {
        get
        {
            var rect = CanvasRect;
            return new(rect.MidX, rect.MidY);
        }
    }

    /// <summary>The point of the canvas on which the pivot lies.</summary>
    public Vector2 CanvasPosition => ToCanvas(Vector2.Zero);

    /// <summary>A box of fixed size at one anchor.</summary>
    public static Box Sized(float width, float height, Anchor? anchor = null, float x = 0, float y = 0) =>
        new()
        {
            Anchor = anchor ?? Anchor.Center,
            Size = new(width, height),
            Position = new(x, y),
        };

    public static Box Square(float side, Anchor? anchor = null, float x = 0, float y = 0) =>
        Sized(side, side, anchor, x, y);

    /// <summary>A box that fills its parent up to these margins.</summary>
    public static Box Stretch(float left = 0, float top = 0, float right = 0, float bottom = 0) =>
        new() { Size = new(-left - right, -top - bottom), Position = new((left - right) / 2, (bottom - top) / 2) };

    /// <summary>The 1080 x 1920 reference in the middle of the window, for roots of a scene.</summary>
    public static Box Canvas() => Sized(Stage.CanvasWidth, Stage.CanvasHeight);

    /// <summary>A box placed as a designer measures it: from the top left corner of its parent, y down.</summary>
    public static Box At(float left, float top, float width, float height) =>
        new()
        {
            Anchor = new(new(0, 1), new(0, 1), new(0.5f)),
            Size = new(width, height),
            Position = new(left + width / 2, -top - height / 2),
        };

    /// <summary>A canvas point in this box's own frame: around its pivot, y up.</summary>
    public Vector2 ToLocal(Vector2 canvasPoint)
    {
        UpdateTransform();
        return Matrix3x2.Invert(toCanvas, out var inverse)
            ? Flip(Vector2.Transform(canvasPoint, inverse))
            : Vector2.Zero;
    }

    /// <summary>A point of this box's own frame (around its pivot, y up) on the canvas.</summary>
    public Vector2 ToCanvas(Vector2 localPoint)
    {
        UpdateTransform();
        return Vector2.Transform(Flip(localPoint), toCanvas);
    }

    /// <summary>Whether a canvas point lies in the box; in one that is scaled to nothing, none does.</summary>
    public bool Contains(Vector2 canvasPoint)
    {
        var rect = DrawingRect;
        var local = Flip(ToLocal(canvasPoint));
        return toCanvas.GetDeterminant() != 0 && rect.Contains(local.X, local.Y);
    }

    /// <summary>The <see cref="Position"/> that puts the pivot on a canvas point.</summary>
    public Vector2 PositionAt(Vector2 canvasPoint)
    {
        if (Object.Parent is not { } parent)
        {
            return canvasPoint;
        }

        return parent.Box.ToLocal(canvasPoint) - AnchorPoint(parent.Box);
    }

    /// <summary>Puts the pivot on a canvas point, unless the parent's sides hold the box.</summary>
    internal void SetCanvasPosition(Vector2 canvasPoint)
    {
        if (anchorMin == anchorMax)
        {
            Position = PositionAt(canvasPoint) - offset;
        }
    }

    /// <summary>Marks this box and all below it as to be measured anew.</summary>
    internal void InvalidateTransform()
    {
        if (moved)
        {
            return;
        }

        moved = true;
        foreach (var child in Object.Children)
        {
            child.InvalidateTransform();
        }
    }

    private static Vector2 Flip(Vector2 point) => point with { Y = -point.Y };

    private void Change<T>(ref T field, T value)
        where T : IEquatable<T>
    {
        if (!field.Equals(value))
        {
            field = value;
            Moved();
        }
    }

    private void Moved()
    {
        if (!IsAttached)
        {
            return;
        }

        InvalidateTransform();
        Object.InvalidateParent();
    }

    private void UpdateTransform()
    {
        if (!moved)
        {
            return;
        }

        moved = false;
        var parent = Object.Parent?.Box;
        if (parent == null)
        {
            actualSize = size;
            toCanvas = LocalMatrix(position + offset);
            return;
        }

        var parentSize = parent.ActualSize;
        actualSize = Vector2.Max(Vector2.Zero, (anchorMax - anchorMin) * parentSize + size);
        toCanvas = LocalMatrix(AnchorPoint(parent) + position + offset) * parent.ToCanvasMatrix;
    }

    /// <summary>Where the anchor lies in the parent's frame. Between anchors that lie apart, the pivot chooses the point.</summary>
    private Vector2 AnchorPoint(Box parent) =>
        (anchorMin + (anchorMax - anchorMin) * pivot - parent.pivot) * parent.ActualSize;

    private Matrix3x2 LocalMatrix(Vector2 place) =>
        Matrix3x2.CreateScale(scale)
        * Matrix3x2.CreateRotation(rotation * MathF.PI / 180)
        * Matrix3x2.CreateTranslation(place.X, -place.Y);
}
