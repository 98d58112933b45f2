namespace Lexora.Gameplay;

/// <content>Scale, rotation and offset of the tile while it is dragged, glued or merged.</content>
internal sealed partial class TileFace
{
    private const float LiftedScale = 0.08f;
    private const float LiftedTurn = -3;
    private const float MaxLean = 4;

    /// <summary>Horizontal speed, in units per second, that tilts the tile by one degree.</summary>
    private const float SpeedPerDegree = 350;

    /// <summary>Time constant of the tilt in seconds.</summary>
    private const float LeanTime = 0.07f;
    private const float FanTurn = 6;

    /// <summary>Distance by which a tile rises under the mouse pointer, in canvas units.</summary>
    private const float HoverRise = 8;

    /// <summary>Shadow of a tile under the mouse pointer, as a fraction of a dragged tile's shadow.</summary>
    private const float HoverShadow = 0.3f;

    /// <summary>How far a clicked tile slides to show that it can be dragged.</summary>
    private const float DragHintDistance = 44;

    /// <summary>Upper limit for the extent of any shadow, in canvas units.</summary>
    private const float MaxShadowReach = 100;

    private float size = 1;
    private float lift;
    private float lean;
    private float fan;
    private float gold;
    private float hover;
    private Tween? goldTween;
    private Tween? leanTween;
    private Tween? hoverTween;
    private IReadOnlyCollection<GluedDirection> joined = [];
    private Vector2 groupPivot;
    private Vector2 animationOffset;

    public float Size
    {
        get => size;
        set => Pose(ref size, value);
    }

    /// <summary>Progress from lying on the board (0) to being dragged (1).</summary>
    public float Lift
    {
        get => lift;
        set => Pose(ref lift, value);
    }

    /// <summary>
    /// Center of the dragged group, relative to this tile. The tiles of a group rotate and scale around it as one.
    /// </summary>
    public Vector2 GroupPivot
    {
        get => groupPivot;
        set => Pose(ref groupPivot, value);
    }

    /// <summary>The side on which the tile is visible in a stack of merged tiles: 1 for right, -1 for left.</summary>
    public int FanSide { get; set; }

    /// <summary>How far the tile is rotated out of the stack, from 0 to 1.</summary>
    public float Fan
    {
        get => fan;
        set => Pose(ref fan, value);
    }

    private float ShadowLift => Math.Max(lift, HoverShadow * hover);

    /// <summary>Raises the tile a little while the mouse pointer is over it.</summary>
    public void SetHovered(bool isHovered, bool instant = false)
    {
        var from = hover;
        var to = isHovered ? 1 : 0;
        hoverTween?.Kill();
        if (instant)
        {
            Pose(ref hover, to);
        }
        else if (from != to)
        {
            hoverTween = Tween.Run(this, 0.1f, part => Pose(ref hover, from + ((to - from) * part)));
        }
    }

    /// <summary>Slides the tile to the side and back, as if somebody started to drag it.</summary>
    /// <param name="direction">1 for the right, -1 for the left.</param>
    public void PlayDragHint(int direction) =>
        Tween.Run(
            this,
            0.5f,
            part =>
                Pose(
                    ref animationOffset,
                    new(direction * DragHintDistance * MathF.Pow(MathF.Sin(MathF.PI * part), 2), 0)
                ),
            Ease.Linear
        );

    /// <summary>Sets the sides on which the tile is glued to others. Glued tiles have a golden border.</summary>
    public void Join(IReadOnlyCollection<GluedDirection> sides, bool instant)
    {
        joined = sides;
        groupPivot = sides.Count > 0 ? groupPivot : default;
        Pose();
        var from = gold;
        var to = sides.Count > 0 ? 1 : 0;
        goldTween?.Kill();
        if (instant)
        {
            Set(ref gold, to);
        }
        else if (from != to)
        {
            goldTween = Tween.Run(this, 0.25f, part => Set(ref gold, from + (to - from) * part));
        }
    }

    /// <summary>Tilts the tile against a horizontal movement. It swings back when the movement ends.</summary>
    public void LeanAgainst(float movement)
    {
        var seconds = Math.Max(Clock.Delta, 0.001f);
        var goal = Math.Clamp(-movement / seconds / SpeedPerDegree, -MaxLean, MaxLean);
        var from = goal + (lean - goal) * MathF.Exp(-seconds / LeanTime);
        leanTween?.Kill();
        Pose(ref lean, from);
        leanTween = Tween.Run(
            this,
            0.45f,
            part => Pose(ref lean, from * (1 - part) * (1 - part) * MathF.Cos(1.5f * MathF.PI * part)),
            Ease.Linear
        );
    }

    /// <summary>Animates the tile from an offset to its actual position, to smooth a sudden jump.</summary>
    public void AnimateFromOffset(Vector2 offset)
    {
        Pose(ref animationOffset, offset);
        Tween.Run(this, 0.15f, part => Pose(ref animationOffset, (1 - part) * offset), Ease.InOut);
    }

    private void Pose<T>(ref T field, T value)
        where T : IEquatable<T>
    {
        if (!field.Equals(value))
        {
            field = value;
            Pose();
            OnChanged();
        }
    }

    private void Pose()
    {
        var scale = (joined.Count == 0 ? size : 1) * (1 + LiftedScale * lift);
        Box.Scale = new(scale);
        Box.Rotation = fan * FanSide * FanTurn + LiftedTurn * lift + lean;
        Box.Offset =
            animationOffset
            + new Vector2(0, HoverRise * hover)
            + groupPivot
            - scale * Vector2.Transform(groupPivot, Matrix3x2.CreateRotation(-Box.Rotation * MathF.PI / 180));
    }

    private void DrawGold(SKCanvas canvas, SKRect box)
    {
        if (gold > 0)
        {
            var rim = Bodies.Flat(SKColors.Transparent, TileLook.Corner(box)).Glued();
            (rim with { Border = rim.Border with { Color = rim.Border.Color.Fade(gold) } }).Draw(canvas, box);
        }
    }

    /// <summary>
    /// Draws the shadow. While glued tiles are dragged, they share one shadow, and each tile draws its part of it.
    /// </summary>
    private void DrawShadow(SKCanvas canvas, SKRect box)
    {
        var common = box;
        var part = SKRect.Inflate(box, MaxShadowReach, MaxShadowReach);
        var reach = MaxShadowReach * Math.Clamp(ShadowLift, 0, 1);
        foreach (var side in joined)
        {
            switch (side)
            {
                case GluedDirection.Up:
                    common.Top = box.Top - reach;
                    part.Top = box.Top - WordItemGlue.HalfGap;
                    break;
                case GluedDirection.Down:
                    common.Bottom = box.Bottom + reach;
                    part.Bottom = box.Bottom + WordItemGlue.HalfGap;
                    break;
                case GluedDirection.Left:
                    common.Left = box.Left - reach;
                    part.Left = box.Left - WordItemGlue.HalfGap;
                    break;
                case GluedDirection.Right:
                    common.Right = box.Right + reach;
                    part.Right = box.Right + WordItemGlue.HalfGap;
                    break;
            }
        }

        canvas.Save();
        if (Box.Rotation != 0 && joined.Count == 0)
        {
            // Draw the shadow of a single tile without rotation, because this is much faster and the blur hides the
            // difference. The parts of a shared shadow keep the rotation, so that they fit together.
            var matrix = canvas.TotalMatrix;
            var scale = new SKPoint(matrix.ScaleX, matrix.SkewY).Length;
            canvas.SetMatrix(SKMatrix.CreateScaleTranslation(scale, scale, matrix.TransX, matrix.TransY));
        }

        canvas.ClipRect(part);
        new Body { CornerRadius = TileLook.Corner(box), Shadow = Bodies.ShadowAt(ShadowLift) }.Draw(canvas, common);
        canvas.Restore();
    }
}
