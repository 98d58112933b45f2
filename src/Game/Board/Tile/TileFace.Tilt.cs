namespace Lexora.Gameplay;

/// <content>How the tile is held: lifted, leaning, fanned out in a stack.</content>
internal sealed partial class TileFace
{
    private const float LiftedScale = 0.08f;
    private const float LiftedTurn = -3;
    private const float MaxLean = 4;

    /// <summary>The pace, in units a second for each degree, and the seconds in which the tile gives way to it.</summary>
    private const float PacePerDegree = 350;
    private const float LeanTime = 0.07f;
    private const float FanTurn = 6;

    /// <summary>How far the tile rises under the mouse pointer, and the part of a carried tile's shadow that it has then.</summary>
    private const float HoverRise = 8;
    private const float HoverShadow = 0.3f;

    /// <summary>How far a clicked tile slides to show that it can be dragged.</summary>
    private const float DragHintDistance = 44;

    /// <summary>Farther than any shadow reaches.</summary>
    private const float MaxShadowReach = 100;

    private float size = 1;
    private float lift;
    private float lean;
    private float fan;
    private float gold;
    private float hover;
    private Tween? gilding;
    private Tween? leaning;
    private Tween? hovering;
    private IReadOnlyCollection<GluedDirection> joined = [];
    private Vector2 groupPivot;
    private Vector2 animationOffset;

    public float Size
    {
        get => size;
        set => Pose(ref size, value);
    }

    /// <summary>From lying in its place (0) to being carried (1).</summary>
    public float Lift
    {
        get => lift;
        set => Pose(ref lift, value);
    }

    /// <summary>The middle of the tiles that are carried together, seen from this one. They turn and grow around it, as one body.</summary>
    public Vector2 GroupPivot
    {
        get => groupPivot;
        set => Pose(ref groupPivot, value);
    }

    /// <summary>The side to which the tile sticks out of a stack: 1 for the right, -1 for the left.</summary>
    public int FanSide { get; set; }

    /// <summary>How far it sticks out.</summary>
    public float Fan
    {
        get => fan;
        set => Pose(ref fan, value);
    }

    private float ShadowLift => Math.Max(lift, HoverShadow * hover);

    /// <summary>Raises the tile a little while the mouse pointer is over it.</summary>
    public void SetHovered(bool isHovered, bool instant = false)
    {
        var (from, to) = (hover, isHovered ? 1 : 0);
        hovering?.Kill();
        if (instant)
        {
            Pose(ref hover, to);
        }
        else if (from != to)
        {
            hovering = Tween.Run(this, 0.1f, part => Pose(ref hover, from + ((to - from) * part)));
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

    /// <summary>Joins the tile to others on these sides, or frees it. A joined tile has a golden rim.</summary>
    public void Join(IReadOnlyCollection<GluedDirection> sides, bool instant)
    {
        joined = sides;
        groupPivot = sides.Count > 0 ? groupPivot : default;
        Pose();
        var (from, to) = (gold, sides.Count > 0 ? 1 : 0);
        gilding?.Kill();
        if (instant)
        {
            Set(ref gold, to);
        }
        else if (from != to)
        {
            gilding = Tween.Run(this, 0.25f, part => Set(ref gold, from + (to - from) * part));
        }
    }

    /// <summary>Leans against a movement, and swings back when it ends.</summary>
    public void LeanAgainst(float movement)
    {
        var seconds = Math.Max(Clock.Delta, 0.001f);
        var goal = Math.Clamp(-movement / seconds / PacePerDegree, -MaxLean, MaxLean);
        var from = goal + (lean - goal) * MathF.Exp(-seconds / LeanTime);
        leaning?.Kill();
        Pose(ref lean, from);
        leaning = Tween.Run(
            this,
            0.45f,
            part => Pose(ref lean, from * (1 - part) * (1 - part) * MathF.Cos(1.5f * MathF.PI * part)),
            Ease.Linear
        );
    }

    /// <summary>Comes after its tile, which is somewhere else all of a sudden.</summary>
    /// <param name="way">From where the tile is to where it was.</param>
    public void AnimateFromOffset(Vector2 way)
    {
        Pose(ref animationOffset, way);
        Tween.Run(this, 0.15f, part => Pose(ref animationOffset, (1 - part) * way), Ease.InOut);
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

    /// <summary>Joined tiles cast one shadow once they are lifted: each draws its part of the common one.</summary>
    private void DrawShadow(SKCanvas canvas, SKRect box)
    {
        var (common, part) = (box, SKRect.Inflate(box, MaxShadowReach, MaxShadowReach));
        var reach = MaxShadowReach * Math.Clamp(ShadowLift, 0, 1);
        foreach (var side in joined)
        {
            switch (side)
            {
                case GluedDirection.Up:
                    (common.Top, part.Top) = (box.Top - reach, box.Top - WordItemGlue.HalfGap);
                    break;
                case GluedDirection.Down:
                    (common.Bottom, part.Bottom) = (box.Bottom + reach, box.Bottom + WordItemGlue.HalfGap);
                    break;
                case GluedDirection.Left:
                    (common.Left, part.Left) = (box.Left - reach, box.Left - WordItemGlue.HalfGap);
                    break;
                case GluedDirection.Right:
                    (common.Right, part.Right) = (box.Right + reach, box.Right + WordItemGlue.HalfGap);
                    break;
            }
        }

        canvas.Save();
        if (Box.Rotation != 0 && joined.Count == 0)
        {
            // Nobody sees a soft shadow lean, and an upright one costs a fraction. Parts of a common one must meet.
            var matrix = canvas.TotalMatrix;
            var scale = new SKPoint(matrix.ScaleX, matrix.SkewY).Length;
            canvas.SetMatrix(SKMatrix.CreateScaleTranslation(scale, scale, matrix.TransX, matrix.TransY));
        }

        canvas.ClipRect(part);
        new Body { CornerRadius = TileLook.Corner(box), Shadow = Bodies.ShadowAt(ShadowLift) }.Draw(canvas, common);
        canvas.Restore();
    }
}
