namespace OrreryGames.Utils;

/// <summary>Moves boxes along the curve of one or more jumps.</summary>
public static class JumpExtensions
{
    private const float MinLength = 0.00001f;

    /// <summary>
    /// Moves a box to a point of the canvas with one jump. Not affected by stopping the box's other tweens.
    /// </summary>
    public static Tween DOVectorJump(this Box box, Vector2 endPoint, Vector2 upVector, float jumpHeight, float duration)
    {
        var start = box.CanvasPosition;
        return Tween.Run(null, duration, t =>
            box.Position = box.PositionAt(
                To2D(CalcJumpVector(new(start, 0), new(endPoint, 0), t, new(upVector, 0), jumpHeight))
            )
        );
    }

    /// <summary>Moves a box with several equal jumps.</summary>
    public static Tween DoLocalVectorJump(
        this Box box,
        Vector2 endPoint,
        Vector2 jumpDirection,
        float jumpHeight,
        int numberOfJumps,
        float duration
    )
    {
        var start = box.Position;
        return Tween.Run(box, duration, t =>
            box.Position = To2D(
                CalcLocalJumpVector(
                    new(start, 0),
                    new(endPoint, 0),
                    t,
                    new(jumpDirection, 0),
                    jumpHeight,
                    numberOfJumps
                )
            )
        );
    }

    /// <summary>Moves a box with a custom height curve.</summary>
    public static Tween DoLocalVectorJump(
        this Box box,
        Vector2 endPoint,
        Vector2 jumpDirection,
        Ease heightCurve,
        float jumpHeight,
        float duration,
        Ease? moveEase = null,
        Ease? jumpEase = null
    )
    {
        var start = box.Position;
        return Tween.Run(box, duration, t =>
            box.Position = To2D(
                CalcLocalJumpVector(
                    new(start, 0),
                    new(endPoint, 0),
                    t,
                    new(jumpDirection, 0),
                    heightCurve,
                    jumpHeight,
                    moveEase,
                    jumpEase
                )
            )
        );
    }

    /// <summary>
    /// Returns the position at time t (0 to 1) of a single jump. jumpHeight is the height above the straight line.
    /// </summary>
    public static Vector3 CalcJumpVector(Vector3 from, Vector3 to, float t, Vector3 upVector, float jumpHeight)
    {
        var up = upVector.Length() <= MinLength ? Vector3.Zero : Vector3.Normalize(upVector);
        return from + (to - from) * t + up * (4 * t - 4 * t * t) * jumpHeight;
    }

    /// <summary>Returns the position at time t (0 to 1) of several equal jumps.</summary>
    public static Vector3 CalcLocalJumpVector(
        Vector3 from,
        Vector3 to,
        float t,
        Vector3 jumpDirection,
        float jumpHeight,
        int numberOfJumps
    ) =>
        from
        + (to - from) * t
        + jumpDirection * MathF.Sin(t % (1f / numberOfJumps) * numberOfJumps * MathF.PI) * jumpHeight;

    public static Vector3 CalcLocalJumpVector(
        Vector3 from,
        Vector3 to,
        float t,
        Vector3 jumpDirection,
        Ease heightCurve,
        float jumpHeight,
        Ease? moveEase = null,
        Ease? jumpEase = null
    ) =>
        from
        + (to - from) * (moveEase ?? Ease.Linear)[t]
        + jumpDirection * heightCurve[(jumpEase ?? Ease.Linear)[t]] * jumpHeight;

    private static Vector2 To2D(Vector3 point) => new(point.X, point.Y);
}
