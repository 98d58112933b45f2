namespace Lexora.Services;

/// <summary>A loaded clip and the entry of the settings it came from.</summary>
public readonly record struct AudioClipData(SoundClip clip, AudioData data);
