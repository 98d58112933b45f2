namespace Lexora.Configs;

/// <summary>Platforms on which an update is announced. The names and values are used in remote settings.</summary>
[Flags]
public enum UpdatePlatform
{
    None,
    Android,
    iOS,
    Both,
}
