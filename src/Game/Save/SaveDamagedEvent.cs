namespace Lexora.Configs;

/// <summary>Parts of a damaged save were lost and have been reset.</summary>
public readonly record struct SaveDamagedEvent;
