namespace Lexora.Configs;

/// <summary>Counts of starts, levels, wins in a row and ads that are reported to analytics as milestones.</summary>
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
