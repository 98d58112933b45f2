/*
 * Holds the texts that may go unmentioned for now, grouped by screen. Every_text_is_asked_for in
 * TextsTests reads the table: it splits Keys at spaces, expands entries that end in * and lets the
 * resulting keys pass. It also fails as soon as the code and settings ask for all keys of a row,
 * so a row has to go at that point.
 */
namespace Lexora.Game.Tests.Localisation;

/// <summary>Texts whose screens are still to be built. A screen that shows all of its texts leaves the table.</summary>
internal static class AwaitedTexts
{
    /// <summary>
    /// Part keys by a single space, since two in a row would yield an empty entry. MONTH_* stands
    /// for the known keys that begin with MONTH_, while PLAY stands for itself alone and doesn't
    /// cover PLAY_ON.
    /// </summary>
    public static readonly (string Screen, string Keys)[] Table =
    [
        ("Lobby", "LEVEL_NO RESUME_NO PLAY HARD HARD_LEVEL EMOJI_LEVEL COLOR_LEVELS"),
        ("Language choice", "LANGUAGE_ID LANGUAGE_UI SELECT_LANGUAGE OK"),
        (
            "Settings and pause",
            "SETTINGS MUSIC SOUNDS HAPTICS NOTIFICATIONS PRIVACY_SETTINGS SUPPORT PRIVACY_POLICY PAUSE RESTART HOME ARE_YOU_SURE RESTART_DESCRIPTION CONTINUE_PLAYING"
        ),
        ("Won level", "COMPLETED WELL DONE COLLECT X_REWARD TUTORIAL_COMPLETED_* TAP_TO_CONTINUE CONTINUE"),
        (
            "Connection and faults",
            "RECONNECT RECONNECTING CONNECTION_LOST NO_INTERNET_CONNECTION TRY_AGAIN SOMETHING_WRONG OOPS WRONG_LEVEL_*"
        ),
        ("Out of moves", "OUT_OF_ENERGY_* YOU_WILL_LOSE PLAY_ON CHECK_CONNECTION ATTENTION WATCH"),
        (
            "Shop and offers",
            "SHOP_* HINTS_REWARD COINS_REWARD FREE FREE_COINS BEST_* POPULAR_SHOP_TAG WOW_OFFER_SHOP_TAG SPECIAL_DEAL HOLIDAY_OFFER RESTORE_PURCHASE PURCHASE_*"
        ),
        ("No adverts", "NO_ADS_* REMOVE_ADS_* CONTINUE_WITH_ADS_BTN NO_AD_TIME_OVER AD_GRACE_*"),
        (
            "Daily challenge",
            "DAILY_CHALLENGE* START_NEW_LEVEL PLAY_NEW_LEVEL CANCEL CLAIM_PRIZE MONTH_* WEEK_DAY_SHORT_*"
        ),
        ("Season event", "SEASON_EVENT_*"),
        ("Privacy", "DO_NOT_SELL_* PRIVACY_SETTINGS_TITLE"),
    ];
}
