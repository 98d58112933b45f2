namespace Lexora.Configs;

/// <summary>Settings of a music track or sound effect.</summary>
public sealed class AudioData
{
    public string Name = "";
    public string Path = "";

    /// <summary>Volume factor from 0 to 1.</summary>
    public float Volume = 1;
}
