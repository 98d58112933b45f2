namespace Lexora.DeepLink;

/// <summary>
/// Reads the link with which the game was opened or last brought to the front: one of the makers' own, which switches things for a try,
/// or one that leads to an offer. Anybody can make a link, so what could do harm counts only on a machine whose owner has made it a developer's.
/// </summary>
public sealed class DeepLinkController : SceneSingleton<DeepLinkController>
{
    public const string SegmentArgumentKey = "segment";
    public const string CreativeSegmentArgumentKey = "creative-segment";
    public const string ConfigsArgumentKey = "configs";
    public const string SkyloomArgumentKey = "skyloom";
    public const string DebugPanelArgumentKey = "debugPanel";
    public const string ForceAuthArgumentKey = "force_auth";

    private const string DebugTools = "://debugTools?";
    private const string Offers = "://offers";

    /// <summary>What only a developer's machine takes from a link, and the values that are known.</summary>
    private static readonly Dictionary<string, Func<string, bool>> Guarded = new()
    {
        [DebugPanelArgumentKey] = static _ => true,
        [ConfigsArgumentKey] = static value => value is "prod" or "dev",
        [SkyloomArgumentKey] = static value => value is "prod" or "dev",
        [ForceAuthArgumentKey] = SkyloomService.IsForcedAuth,
    };

    private static readonly Dictionary<string, string> Nothing = [];

    private Dictionary<string, string>? _argumentsCache;
    private bool _consumed;

    /// <summary>The scheme of the game's links.</summary>
    public string appIdentifier
    {
        get => field ??= URLBuilder.appId;
        init;
    }

    /// <summary>The link with which the game was opened or last brought to the front; empty without one.</summary>
    public string DeepLink { get; set; } = "";

    /// <summary>How signing in is to fail, for tests.</summary>
    public static string GetForcedAuthMode() => Instance.GetDebugModeArgument(ForceAuthArgumentKey);

    /// <summary>The segment that the player is to be in.</summary>
    public static string GetSegmentName() => Instance.GetDebugModeArgument(SegmentArgumentKey);

    /// <summary>The remote settings that are asked for in place of the usual ones.</summary>
    public static string GetEnvironment() => Instance.GetDebugModeArgument(ConfigsArgumentKey);

    /// <summary>The backend that is asked for in place of the usual one.</summary>
    public static string GetSkyloomEnvironment() => Instance.GetDebugModeArgument(SkyloomArgumentKey);

    public static bool HasKey(string key) => Instance.GetDebugModeArguments().ContainsKey(key);

    public static bool GetDebugPanel() => Instance.GetDebugModeArgument(DebugPanelArgumentKey) == "enabled";

    /// <summary>What a link of the makers asks for. The first one counts for the whole run.</summary>
    public IReadOnlyDictionary<string, string> GetDebugModeArguments() =>
        _argumentsCache ?? (HasPrefix(DebugTools) ? _argumentsCache = ReadArguments() : Nothing);

    /// <summary>Empty when the link says nothing of it.</summary>
    public string GetDebugModeArgument(string key) => GetDebugModeArguments().GetValueOrDefault(key, "");

    /// <summary>The same as another kind of value; its default when the link says nothing of it, or nothing that can be read.</summary>
    public T? GetDebugModeArgument<T>(string key)
    {
        try
        {
            return GetDebugModeArguments().TryGetValue(key, out var value)
                ? (T)Convert.ChangeType(value, typeof(T), CultureInfo.InvariantCulture)
                : default;
        }
        catch (Exception exception) when (exception is FormatException or InvalidCastException or OverflowException)
        {
            Log.Error($"Error while parsing debug mode argument {key}: {exception}");
            return default;
        }
    }

    /// <summary>Whether the link leads to an offer.</summary>
    public bool HasDeepLink() => HasPrefix(Offers);

    /// <summary>Whether the link to an offer says this.</summary>
    public bool HasArgument(string key, string expectedValue) =>
        HasDeepLink()
        && ReadArguments().GetValueOrDefault(key) is { Length: > 0 } value
        && value.Equals(expectedValue, StringComparison.OrdinalIgnoreCase);

    /// <summary>The same, once for each link: the offer opens, and then it is done.</summary>
    public bool ConsumeArgumentOnce(string key, string expectedValue) =>
        !_consumed && (_consumed = HasArgument(key, expectedValue));

    protected override void OnEnabled() => Object.Stage!.Reopened += OnLinkOpened;

    protected override void OnDisabled() => Object.Stage!.Reopened -= OnLinkOpened;

    private static bool IsArgumentAllowed(string key, string value) =>
        !Guarded.TryGetValue(key, out var isKnown) || (LocalBackendSettings.IsDeveloperMachine && isKnown(value));

    /// <summary>What the makers switch for a try stays as it was at the start.</summary>
    private void OnLinkOpened(string link)
    {
        if (link.Length > 0)
        {
            _ = GetDebugModeArguments();
            _argumentsCache ??= Nothing;
            (DeepLink, _consumed) = (link, false);
            Log.Info("[DeepLink] The game was opened again, with a link");
        }
    }

    private bool HasPrefix(string kind) => DeepLink.StartsWith(appIdentifier + kind, StringComparison.Ordinal);

    /// <summary>The arguments as they stand. Of two with the same name the first counts.</summary>
    private Dictionary<string, string> ReadArguments()
    {
        var arguments = new Dictionary<string, string>();
        foreach (var piece in DeepLink[(DeepLink.IndexOf('?') + 1)..].Split('&'))
        {
            if (piece.Split('=') is [var key, var value])
            {
                arguments.TryAdd(key, value);
            }
        }

        foreach (var (key, value) in arguments)
        {
            if (!IsArgumentAllowed(key, value))
            {
                Log.Warning($"[DeepLink] \"{key}\" of the link doesn't count here.");
                arguments.Remove(key);
            }
        }

        return arguments;
    }
}
