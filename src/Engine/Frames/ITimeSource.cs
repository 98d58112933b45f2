namespace Lexora.Engine;

/// <summary>Where all time of the game comes from, so that tests can turn it by hand.</summary>
public interface ITimeSource
{
    /// <summary>Seconds since some fixed moment, never going back.</summary>
    double Seconds { get; }

    DateTime UtcNow { get; }
}
