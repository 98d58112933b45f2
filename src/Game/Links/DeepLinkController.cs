namespace Lexora.DeepLink;

/// <summary>
/// Reads the deep link that opened the game or brought it to the front. Developer links (<c>debugTools</c>) change how
/// the game runs. Offer links open an offer. Anyone can create a link, so arguments that could do harm only work on
/// developer machines.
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

    /// <summary>Arguments that only work on developer machines, with a check for valid values.</summary>
    private static readonly Dictionary<string, Func<string, bool>> DeveloperArguments = new()
    {
        [DebugPanelArgumentKey] = static _ => true,
        [ConfigsArgumentKey] = static value => value is "prod" or "dev",
        [SkyloomArgumentKey] = static value => value is "prod" or "dev",
        [ForceAuthArgumentKey] = SkyloomService.IsForcedAuth,
    };

    private static readonly Dictionary<string, string> NoArguments = [];

    private Dictionary<string, string>? _argumentsCache;
    private bool _consumed;

    /// <summary>The URI scheme of the game's links.</summary>
    public string appIdentifier
    {
        get => field ??= URLBuilder.appId;
        init;
    }

    /// <summary>The link that opened the game or last brought it to the front, or empty.</summary>
    public string DeepLink { get; set; } = "";

    /// <summary>The failure of the backend sign-in that the developer link simulates, or empty.</summary>
    public static string GetForcedAuthMode() => Instance.GetDebugModeArgument(ForceAuthArgumentKey);

    /// <summary>The player segment that the developer link selects, or empty.</summary>
    [Unused]
    public static string GetSegmentName() => Instance.GetDebugModeArgument(SegmentArgumentKey);

    /// <summary>
    /// The environment of the remote settings that the developer link selects, or empty for the default.
    /// </summary>
    public static string GetEnvironment() => Instance.GetDebugModeArgument(ConfigsArgumentKey);

    /// <summary>The backend environment that the developer link selects, or empty for the default.</summary>
    public static string GetSkyloomEnvironment() => Instance.GetDebugModeArgument(SkyloomArgumentKey);

    public static bool HasKey(string key) => Instance.GetDebugModeArguments().ContainsKey(key);

    public static bool GetDebugPanel() => Instance.GetDebugModeArgument(DebugPanelArgumentKey) == "enabled";

    /// <summary>
    /// The arguments of the developer link that started the game. Links that are opened later don't change them.
    /// </summary>
    public IReadOnlyDictionary<string, string> GetDebugModeArguments() =>
        _argumentsCache ?? (HasPrefix(DebugTools) ? _argumentsCache = ReadArguments() : NoArguments);

    /// <summary>Returns an argument of the developer link, or an empty string.</summary>
    public string GetDebugModeArgument(string key) => GetDebugModeArguments().GetValueOrDefault(key, "");

    /// <summary>
    /// Returns an argument of the developer link as another type, or the type's default if it is missing or invalid.
    /// </summary>
    [Unused]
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

    /// <summary>Whether the link opens an offer.</summary>
    public bool HasDeepLink() => HasPrefix(Offers);

    /// <summary>Whether the offer link has an argument with this value.</summary>
    public bool HasArgument(string key, string expectedValue) =>
        HasDeepLink()
        && ReadArguments().GetValueOrDefault(key) is { Length: > 0 } value
        && value.Equals(expectedValue, StringComparison.OrdinalIgnoreCase);

    /// <summary>Like <see cref="HasArgument"/>, but false after the link has opened its offer.</summary>
    public bool HasUnusedArgument(string key, string expectedValue) => !_consumed && HasArgument(key, expectedValue);

    /// <summary>
    /// Like <see cref="HasArgument"/>, but returns true only once per link, so that a link opens its offer only once.
    /// </summary>
    public bool ConsumeArgumentOnce(string key, string expectedValue) =>
        HasUnusedArgument(key, expectedValue) && (_consumed = true);

    protected override void OnEnabled() =>
        Subscribe(OnLinkOpened, on => Object.Stage!.Reopened += on, off => Object.Stage!.Reopened -= off);

    private static bool IsArgumentAllowed(string key, string value) =>
        !DeveloperArguments.TryGetValue(key, out var isValid)
        || (LocalBackendSettings.IsDeveloperMachine && isValid(value));

    /// <summary>
    /// Replaces the link when another one is opened. Developer arguments keep the values from the start of the game.
    /// </summary>
    private void OnLinkOpened(string link)
    {
        if (link.Length > 0)
        {
            _ = GetDebugModeArguments();
            _argumentsCache ??= NoArguments;
            DeepLink = link;
            _consumed = false;
            Log.Info("[DeepLink] The game was opened again, with a link");
        }
    }

    private bool HasPrefix(string kind) => DeepLink.StartsWith(appIdentifier + kind, StringComparison.Ordinal);

    /// <summary>Parses the arguments of the link. If a name occurs twice, the first value is used.</summary>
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
                Log.Warning(
                    $"[DeepLink] Ignored the link's argument \"{key}\": it needs a developer machine and a valid value."
                );
                arguments.Remove(key);
            }
        }

        return arguments;
    }
}
