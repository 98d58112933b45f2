namespace Lexora.Configs;

/// <summary>Sent after parts of a damaged save were lost and have been reset.</summary>
public readonly record struct SaveDamagedEvent;
