namespace Lexora.Configs;

/// <summary>
/// Where settings and levels come from. As shipped the game itself answers, from content/backend; with the names of other hosts it
/// asks those over the web.
/// </summary>
public sealed class ContentHostSettings : AbstractConfig
{
    /// <summary>No name of the web ever ends like this.</summary>
    public const string Here = "content.localhost";

    public string host = Here;

    /// <summary>The host of everything that players don't see yet.</summary>
    public string devHost = Here;

    /// <summary>The game's name on the host.</summary>
    public string appId = LinkScheme.Name;

    /// <summary>The game's own host is off.</summary>
    public bool isOff;

    /// <summary>Seconds until it answers.</summary>
    public float delay;

    /// <summary>Its answers break off in the middle.</summary>
    public bool isSpoiled;

    public ContentHostSettings() => _IsRemote = false;

    /// <summary>Whether the game can do without a network.</summary>
    public bool IsHere => host == Here;
}
