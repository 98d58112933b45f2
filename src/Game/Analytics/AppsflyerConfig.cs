namespace Lexora.Configs;

/// <summary>The counts that are reported as milestones when they are reached.</summary>
public sealed class AppsflyerConfig : AbstractConfig
{
    public List<int> appLaunchN = [];
    public List<int> levelCompleteN = [];
    public List<int> anyLevelOverN = [];
    public List<int> winStreakN = [];
    public List<int> interstitialAdStartedN = [];
    public List<int> rewardedAdEndedN = [];

    [Unused]
    public List<int> hintsCountIndexes = [];
}
