namespace Lexora.FTUE;

/// <summary>The lessons of the game, numbered as analytics counts them.</summary>
public enum FTUEStep
{
    Intro = 1,
    CategoryComplete,
    Merge,
    ContinueLevel,
    Hint,
    ExtraCategory,
    HardMode,
    ColorLevel,
    EnergySystem,
    DailyChallenge,
    GluedTiles,
    Screwdriver,
    SeasonEventUnlocked,
    SeasonEventWidget,
    SeasonEventHowToPlay,
    SeasonEventPlayLevel1,
}
