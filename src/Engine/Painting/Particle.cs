using System.Numerics;

namespace Lexora.Engine;

/// <summary>One of many: where it is, around the pivot of their box with y up, and how far its life has gone.</summary>
internal sealed class Particle
{
    public Vector2 Place;
    public float Age;
    public bool HasArrived;
    public bool IsExpired;

    public required Vector2 Speed { get; init; }

    public required float Lifetime { get; init; }

    /// <summary>What it drew for all values that differ from one to the next.</summary>
    public required float RandomFactor { get; init; }

    /// <summary>The part of its life that is over.</summary>
    public float Progress => Lifetime > 0 ? Math.Min(1, Age / Lifetime) : 1;
}
