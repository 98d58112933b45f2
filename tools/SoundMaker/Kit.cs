namespace Lexora.SoundMaker;

/// <summary>The instruments and rooms (reverb settings) that the sound recipes refer to by name.</summary>
/// <param name="Font">The recorded notes. Null if the sound font isn't installed.</param>
public sealed record Kit(
    Dictionary<string, Instrument> Instruments,
    Dictionary<string, Room> Rooms,
    SoundFontFile? Font
)
{
    /// <summary>Finds an instrument, or its synthesized substitute if the recorded notes are missing.</summary>
    public Instrument Find(string name) =>
        Font == null && Instruments[name].Substitute is { } substitute ? Instruments[substitute] : Instruments[name];
}
