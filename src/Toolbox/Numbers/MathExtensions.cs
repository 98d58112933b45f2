namespace OrreryGames.Utils;

/// <summary>Creates and detects vectors whose components are all equal.</summary>
public static class MathExtensions
{
    public static Vector3 ToUniformVector3(this float value) => new(value);

    public static bool IsUniform(this Vector3 vector, float tolerance = 0.01f) =>
        MathF.Abs(vector.X - vector.Y) < tolerance
        && MathF.Abs(vector.Y - vector.Z) < tolerance
        && MathF.Abs(vector.Z - vector.X) < tolerance;
}
