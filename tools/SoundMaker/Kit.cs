namespace Lexora.SoundMaker;

/// <summary>The instruments and rooms that the recipes refer to by name.</summary>
public sealed record Kit(Dictionary<string, Instrument> Instruments, Dictionary<string, Room> Rooms);
