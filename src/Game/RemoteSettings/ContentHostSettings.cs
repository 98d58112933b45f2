namespace Lexora.Configs;

/// <summary>
/// Addresses of the hosts that provide settings and levels. By default the local content host is used, which serves the
/// files in content/backend.
/// </summary>
public sealed class ContentHostSettings : AbstractConfig
{
    /// <summary>Name of the local content host. Real domain names never end in "localhost".</summary>
    public const string Here = "content.localhost";

    public string host = Here;

    /// <summary>Host of unreleased content for developers.</summary>
    public string devHost = Here;

    /// <summary>ID of the game on the host.</summary>
    public string appId = LinkScheme.Name;

    /// <summary>Simulates that the local content host is unreachable.</summary>
    public bool isOff;

    /// <summary>Seconds until the local content host responds.</summary>
    public float delay;

    /// <summary>Simulates a faulty host: responses are truncated.</summary>
    public bool isSpoiled;

    public ContentHostSettings() => _IsRemote = false;

    /// <summary>Whether the local content host is used, so that no network is needed.</summary>
    public bool IsHere => host == Here;
}
