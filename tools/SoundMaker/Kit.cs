namespace Lexora.SoundMaker;

/// <summary>The instruments and rooms (reverb settings) that the sound recipes refer to by name.</summary>
public sealed record Kit(Dictionary<string, Instrument> Instruments, Dictionary<string, Room> Rooms);
