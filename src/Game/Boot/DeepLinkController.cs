namespace Lexora.DeepLink;

/// <summary>What the link asks for with which the game was opened. No link reaches the game yet.</summary>
public sealed class DeepLinkController : SceneSingleton<DeepLinkController>
{
    public string DeepLink { get; init; } = "";

    public IReadOnlyDictionary<string, string> DebugModeArguments { get; set; } = new Dictionary<string, string>();

    /// <summary>How signing in is to fail, for tests.</summary>
    public static string GetForcedAuthMode() => Instance.GetDebugModeArgument("force_auth");

    /// <summary>The backend that is asked for in place of the usual one.</summary>
    public static string GetSkyloomEnvironment() => Instance.GetDebugModeArgument("skyloom");

    /// <summary>Empty when the link says nothing of it.</summary>
    public string GetDebugModeArgument(string key) => DebugModeArguments.GetValueOrDefault(key, "");
}
