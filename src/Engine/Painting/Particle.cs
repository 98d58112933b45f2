using System.Numerics;

namespace Lexora.Engine;

/// <summary>A single particle: its position relative to the pivot of the box, y up, and its age.</summary>
internal sealed class Particle
{
    public Vector2 Place;
    public float Age;
    public bool HasArrived;
    public bool IsExpired;

    public required Vector2 Speed { get; init; }

    public required float Lifetime { get; init; }

    /// <summary>
    /// Random number from 0 to 1 that determines the particle's scale, opacity, drift, orbit and radial speed.
    /// </summary>
    public required float RandomFactor { get; init; }

    /// <summary>The elapsed fraction of the lifetime.</summary>
    public float Progress => Lifetime > 0 ? Math.Min(1, Age / Lifetime) : 1;
}
