using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// The rectangle of an object. Its position in the parent is measured with y up. Points and rectangles on the canvas
/// are measured from the top left corner of the 1080 × 1920 reference, with y down.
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
    private float zoom = 1;
    private float rotation;
    private bool isTransformOutdated = true;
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
            OnTransformChanged();
        }
    }

    public Vector2 Pivot
    {
        get => pivot;
        set => Change(ref pivot, value);
    }

    /// <summary>Position of the pivot, relative to the anchor.</summary>
    public Vector2 Position
    {
        get => position;
        set => Change(ref position, value);
    }

    /// <summary>
    /// The size of the box. On an axis whose anchors are apart, this value is added to the distance between the
    /// anchors.
    /// </summary>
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

    /// <summary>
    /// A temporary shift on top of <see cref="Position"/>. It is reserved for animators, so that they don't conflict
    /// with moves.
    /// </summary>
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

    /// <summary>
    /// A temporary enlargement around the center, on top of <see cref="Scale"/>. It is reserved for hover effects, so
    /// that they don't conflict with animators.
    /// </summary>
    public float Zoom
    {
        get => zoom;
        set => Change(ref zoom, value);
    }

    /// <summary>How far the object reacts to the pointer beyond the edges of its box.</summary>
    public Vector2 TouchMargin { get; set; }

    internal Vector2 ZoomedScale => zoom * scale;

    /// <summary>Rotation in degrees, clockwise on the screen.</summary>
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

    /// <summary>The rectangle in drawing coordinates: relative to the pivot, y down.</summary>
    public SKRect DrawingRect
    {
        get
        {
            UpdateTransform();
            return SKRect.Create(-pivot.X * actualSize.X, -(1 - pivot.Y) * actualSize.Y, actualSize.X, actualSize.Y);
        }
    }

    /// <summary>Converts drawing coordinates of this box to the canvas.</summary>
    public Matrix3x2 ToCanvasMatrix
    {
        get
        {
            UpdateTransform();
            return toCanvas;
        }
    }

    /// <summary>The smallest upright rectangle on the canvas that contains the box.</summary>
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
            var min = new Vector2(float.MaxValue);
            var max = new Vector2(float.MinValue);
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

    /// <summary>Position of the pivot on the canvas.</summary>
    public Vector2 CanvasPosition => ToCanvas(Vector2.Zero);

    /// <summary>Creates a box of a fixed size at a single anchor.</summary>
    public static Box Sized(float width, float height, Anchor? anchor = null, float x = 0, float y = 0) =>
        new()
        {
            Anchor = anchor ?? Anchor.Center,
            Size = new(width, height),
            Position = new(x, y),
        };

    public static Box Square(float side, Anchor? anchor = null, float x = 0, float y = 0) =>
        Sized(side, side, anchor, x, y);

    /// <summary>Creates a box that fills its parent up to these margins.</summary>
    public static Box Stretch(float left = 0, float top = 0, float right = 0, float bottom = 0) =>
        new() { Size = new(-left - right, -top - bottom), Position = new((left - right) / 2, (bottom - top) / 2) };

    /// <summary>
    /// Creates a box of the 1080 × 1920 reference size in the center of the window, for the root objects of a scene.
    /// </summary>
    public static Box Canvas() => Sized(Stage.CanvasWidth, Stage.CanvasHeight);

    /// <summary>Creates a box from its distance to the top left corner of its parent, y down.</summary>
    public static Box At(float left, float top, float width, float height) =>
        new()
        {
            Anchor = new(new(0, 1), new(0, 1), new(0.5f)),
            Size = new(width, height),
            Position = new(left + width / 2, -top - height / 2),
        };

    /// <summary>Converts a canvas point to local coordinates: relative to the pivot, y up.</summary>
    public Vector2 ToLocal(Vector2 canvasPoint)
    {
        UpdateTransform();
        return Matrix3x2.Invert(toCanvas, out var inverse)
            ? Flip(Vector2.Transform(canvasPoint, inverse))
            : Vector2.Zero;
    }

    /// <summary>Converts a point in local coordinates (relative to the pivot, y up) to the canvas.</summary>
    public Vector2 ToCanvas(Vector2 localPoint)
    {
        UpdateTransform();
        return Vector2.Transform(Flip(localPoint), toCanvas);
    }

    /// <summary>Whether the box contains a canvas point. A box that is scaled to 0 contains none.</summary>
    public bool Contains(Vector2 canvasPoint) => Contains(canvasPoint, Vector2.Zero);

    /// <summary>Whether the box contains a canvas point after it was enlarged on each side.</summary>
    internal bool Contains(Vector2 canvasPoint, Vector2 margin)
    {
        var rect = DrawingRect;
        rect.Inflate(margin.X, margin.Y);
        var local = Flip(ToLocal(canvasPoint));
        return toCanvas.GetDeterminant() != 0 && rect.Contains(local.X, local.Y);
    }

    /// <summary>Returns the <see cref="Position"/> that places the pivot on a canvas point.</summary>
    public Vector2 PositionAt(Vector2 canvasPoint)
    {
        if (Object.Parent is not { } parent)
        {
            return canvasPoint;
        }

        return parent.Box.ToLocal(canvasPoint) - AnchorPoint(parent.Box);
    }

    /// <summary>Moves the pivot to a canvas point, unless the box is stretched between two anchors.</summary>
    internal void SetCanvasPosition(Vector2 canvasPoint)
    {
        if (anchorMin == anchorMax)
        {
            Position = PositionAt(canvasPoint) - offset;
        }
    }

    /// <summary>Marks the transforms of this box and all boxes below it as outdated.</summary>
    internal void InvalidateTransform()
    {
        if (isTransformOutdated)
        {
            return;
        }

        isTransformOutdated = true;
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
            OnTransformChanged();
        }
    }

    private void OnTransformChanged()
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
        if (!isTransformOutdated)
        {
            return;
        }

        isTransformOutdated = false;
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

    /// <summary>
    /// Position of the anchor in the parent's local coordinates. If the anchors are apart, the pivot selects a point
    /// between them.
    /// </summary>
    private Vector2 AnchorPoint(Box parent) =>
        (anchorMin + (anchorMax - anchorMin) * pivot - parent.pivot) * parent.ActualSize;

    private Matrix3x2 LocalMatrix(Vector2 place) =>
        Matrix3x2.CreateScale(zoom, new Vector2((0.5f - pivot.X) * actualSize.X, (pivot.Y - 0.5f) * actualSize.Y))
        * Matrix3x2.CreateScale(scale)
        * Matrix3x2.CreateRotation(rotation * MathF.PI / 180)
        * Matrix3x2.CreateTranslation(place.X, -place.Y);
}
