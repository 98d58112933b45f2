namespace Lexora.Engine;

/// <summary>
/// A value that differs between particles, chosen at random between two numbers. With a <paramref name="Course"/>, it
/// instead changes from the first number to the second during the particle's life.
/// </summary>
public readonly record struct ParticleValue(float From, float To, Ease? Course = null)
{
    public static implicit operator ParticleValue(float value) => new(value, value);

    /// <param name="progress">The elapsed fraction of the particle's lifetime.</param>
    /// <param name="random">The particle's random factor, 0 to 1.</param>
    internal float At(float progress, float random) =>
        From + (To - From) * (Course == null ? random : Course[progress]);
}
