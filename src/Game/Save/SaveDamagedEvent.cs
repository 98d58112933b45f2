namespace Lexora.Configs;

/// <summary>Sent when parts of a damaged save were lost.</summary>
public readonly record struct SaveDamagedEvent;
