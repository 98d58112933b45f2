namespace Lexora.Configs;

/// <summary>A damaged save has cost the player something, which has begun anew.</summary>
public readonly record struct SaveDamagedEvent;
