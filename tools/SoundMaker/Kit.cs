namespace Lexora.SoundMaker;

/// <summary>What all recipes share.</summary>
public sealed record Kit(Dictionary<string, Instrument> Instruments, Dictionary<string, Room> Rooms);
