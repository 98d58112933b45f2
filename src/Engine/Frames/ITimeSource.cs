namespace Lexora.Engine;

/// <summary>The source of all time in the game. Tests use a manual clock instead.</summary>
public interface ITimeSource
{
    /// <summary>Seconds since a fixed point in time. Never decreases.</summary>
    double Seconds { get; }

    DateTime UtcNow { get; }
}
