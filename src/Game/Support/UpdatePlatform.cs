namespace Lexora.Configs;

/// <summary>The platforms on which an update is announced.</summary>
[Flags]
public enum UpdatePlatform
{
    None,
    Android,
    iOS,
    Both,
}
