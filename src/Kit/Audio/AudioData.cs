namespace Lexora.Configs;

/// <summary>A piece of music or an effect and the name by which the game plays it.</summary>
public sealed class AudioData
{
    public string Name = "";
    public string Path = "";

    /// <summary>From 0 to 1.</summary>
    public float Volume = 1;
}
