/*
 * Holds the keys under which texts specific to this game are looked up, so that callers such as
 * PlayButtonView use a constant instead of a string literal. The constants contain no wording
 * themselves; Locally.GetLocal finds the text for a key in the language tables.
 */
namespace Lexora.Localization;

/// <summary>The names of the texts that only this game has, beside those of <see cref="OrreryFramework.Locally.LocallyKeys"/>.</summary>
public static class LexoraKeys
{
    /// <summary>
    /// Each value equals the constant's own name, so HINT is the string "HINT". Renaming a constant
    /// therefore changes the key, and the tables have to follow, or the lookup ends in "... not
    /// found!".
    /// </summary>
    public const string
        SEASON_EVENT_LEVEL_NO = nameof(SEASON_EVENT_LEVEL_NO),
        SEASON_EVENT_POPUP_DESC = nameof(SEASON_EVENT_POPUP_DESC),
        SEASON_EVENT_UNLOCKED_TITLE = nameof(SEASON_EVENT_UNLOCKED_TITLE),
        SEASON_EVENT_UNLOCKED_DESC = nameof(SEASON_EVENT_UNLOCKED_DESC),
        SEASON_EVENT_HOW_TO_PLAY_TITLE = nameof(SEASON_EVENT_HOW_TO_PLAY_TITLE),
        SEASON_EVENT_HOW_TO_PLAY_DESC = nameof(SEASON_EVENT_HOW_TO_PLAY_DESC),
        SEASON_EVENT_FAILED_TITLE = nameof(SEASON_EVENT_FAILED_TITLE),
        SEASON_EVENT_FAILED_DESC = nameof(SEASON_EVENT_FAILED_DESC),
        SEASON_EVENT_COMPLETED_TITLE = nameof(SEASON_EVENT_COMPLETED_TITLE),
        SEASON_EVENT_FINISHED = nameof(SEASON_EVENT_FINISHED),
        X_REWARD = nameof(X_REWARD),
        HINT = nameof(HINT),
        BONUS = nameof(BONUS),
        NEW = nameof(NEW),
        HOME = nameof(HOME),
        WATCH = nameof(WATCH),
        FREE_COINS = nameof(FREE_COINS),
        GLUED_TILES = nameof(GLUED_TILES),
        GLUED_TILES_DESC = nameof(GLUED_TILES_DESC),
        SCREWDRIVERS = nameof(SCREWDRIVERS),
        SCREWDRIVERS_DESC = nameof(SCREWDRIVERS_DESC),
        MOVE_COST = nameof(MOVE_COST),
        NO_MAIL = nameof(NO_MAIL),
        ATTACH_LOG = nameof(ATTACH_LOG),
        START_AGAIN = nameof(START_AGAIN),
        RATE_TITLE = nameof(RATE_TITLE),
        SEND = nameof(SEND),
        LATER = nameof(LATER),
        SAVE_FAILED = nameof(SAVE_FAILED),
        SAVE_DAMAGED = nameof(SAVE_DAMAGED),
        ALREADY_OPEN = nameof(ALREADY_OPEN);
}
