namespace Lexora.Configs;

/// <summary>All music and effects of the game.</summary>
public sealed class AudioConfigs : AbstractConfig
{
    public List<AudioData> Musics = [];
    public List<AudioData> SFX = [];
}
