namespace Lexora.WelcomeBack;

/// <summary>Settings for when return gifts start, and how often the player receives one.</summary>
public sealed class WelcomeBackSettings : AbstractConfig
{
    /// <summary>If greater than 0, the lobby opens the popup automatically when a gift is available.</summary>
    public int rewardAutoCollect = 1;

    /// <summary>Seconds of absence after which the player receives return gifts.</summary>
    public int returnAfterLastLoginSec = 1296000;

    /// <summary>Seconds between two gifts.</summary>
    public int dailyRewardNewDayTime = 86400;

    /// <summary>Seconds between two gifts, never negative.</summary>
    public int DailyRewardNewDayTime => Math.Max(0, dailyRewardNewDayTime);

    public bool IsRewardAutoCollect => rewardAutoCollect > 0;
}
