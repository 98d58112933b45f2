namespace Lexora.WelcomeBack;

/// <summary>When return gifts begin, and how fast they follow each other.</summary>
public sealed class WelcomeBackSettings : AbstractConfig
{
    /// <summary>Above 0, the lobby opens the gifts by itself when one is ready.</summary>
    public int rewardAutoCollect = 1;

    /// <summary>How long a player was away who is welcomed back.</summary>
    public int returnAfterLastLoginSec = 1296000;

    /// <summary>Seconds from one gift to the next.</summary>
    public int dailyRewardNewDayTime = 86400;

    /// <summary>Seconds until the next gift, never negative.</summary>
    public int DailyRewardNewDayTime => Math.Max(0, dailyRewardNewDayTime);

    public bool IsRewardAutoCollect => rewardAutoCollect > 0;
}
