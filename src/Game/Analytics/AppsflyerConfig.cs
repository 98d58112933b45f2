namespace Lexora.Configs;

/// <summary>
/// The numbers of starts, levels, wins in a row and ads at which a milestone is reported to analytics.
/// </summary>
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
