namespace Lexora.Services;

/// <summary>A loaded clip and its settings.</summary>
public readonly record struct AudioClipData(SoundClip clip, AudioData data);
