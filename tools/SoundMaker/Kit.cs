namespace Lexora.SoundMaker;

/// <summary>Instruments and rooms that all recipes can use.</summary>
public sealed record Kit(Dictionary<string, Instrument> Instruments, Dictionary<string, Room> Rooms);
