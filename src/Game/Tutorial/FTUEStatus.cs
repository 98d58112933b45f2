/*
 * Plain data without logic: a new instance has every flag false, which stands for a player who has
 * completed no tutorial, and setting one flag leaves the others as they are.
 */
namespace Lexora.Configs;

/// <summary>Saved flags of the completed tutorials.</summary>
public sealed class FTUEStatus
{
    public bool isIntroCompleted;
    public bool isMergeCompleted;
    public bool isCategoryCompleted;
    public bool isHintCompleted;
    public bool isContinueLevelCompleted;
    public bool isExtraCategoryCompleted;
    public bool isHardModeCompleted;
    public bool isColorLevelSplashShown;
    public bool isColorLevelCompleted;
    public bool isFirstOutOfMovesCompleted;
    public bool isEnergyFTUECompleted;
    public bool isGluedTilesFTUECompleted;
    public bool isScrewdriverFTUECompleted;
}
