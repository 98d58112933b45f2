namespace Lexora.Engine;

/// <summary>
/// A value that each particle has for itself: drawn by lot between two numbers, or with a <paramref name="Course"/> going
/// from one to the other while it lives.
/// </summary>
public readonly record struct ParticleValue(float From, float To, Ease? Course = null)
{
    public static implicit operator ParticleValue(float value) => new(value, value);

    /// <param name="life">The part of its life that is over.</param>
    /// <param name="lot">What the particle drew, 0 to 1.</param>
    internal float At(float life, float lot) => From + (To - From) * (Course == null ? lot : Course[life]);
}
