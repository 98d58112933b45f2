namespace Lexora.Configs;

/// <summary>Settings of all music tracks and sound effects.</summary>
public sealed class AudioConfigs : AbstractConfig
{
    public List<AudioData> Musics = [];
    public List<AudioData> SFX = [];
}
