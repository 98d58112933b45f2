using Lexora.Configs;
using Vex.DesignPatterns;
using Vex.Locally;
using Vex.RemoteConfigs;

namespace Lexora.Managers;

/// <summary>Whether pictures are explained, and for how long.</summary>
public sealed partial class WordIconTooltipManager : SceneSingleton<WordIconTooltipManager>
{
    public static new bool Enabled => Config.Enabled && Config.IsLanguageAvailable(Locally.SelectedLanguage);

    /// <summary>Seconds that an explanation stays.</summary>
    public static float TimeToHide => Config.time;

    private static IconTooltipConfig Config => ConfigController.Instance.GetConfig<IconTooltipConfig>();
}
