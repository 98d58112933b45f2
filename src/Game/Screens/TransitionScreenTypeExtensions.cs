/*
 * Maps screens to the names that analytics receives; ScreenTransitionManager sends the result as a
 * user property at each screen switch.
 */
namespace Lexora.Transition;

/// <summary>
/// The explicit names don't depend on the enum's spelling: Update_Hard gives "force_update_popup".
/// A value without its own arm, such as DailyChallenge, is reported under its enum name, so
/// renaming it changes the analytics value.
/// </summary>
public static class TransitionScreenTypeExtensions
{
    /// <summary>The screen's name in analytics events.</summary>
    public static string ToAnalyticsString(this TransitionScreenType type) =>
        type switch
        {
            TransitionScreenType.Loading => "loading",
            TransitionScreenType.Lobby => "lobby",
            TransitionScreenType.Gameplay => "gameplay",
            TransitionScreenType.Settings => "settings",
            TransitionScreenType.PauseMenu => "pause_menu",
            TransitionScreenType.LevelComplete => "level_complete",
            TransitionScreenType.LanguageSelection => "select_language",
            TransitionScreenType.Update_Soft => "soft_update_popup",
            TransitionScreenType.Update_Hard => "force_update_popup",
            TransitionScreenType.WrongLevelPopUp => "force_restart_level_fix",
            TransitionScreenType.BonusLevel => "bonus_level",
            _ => $"{type}",
        };
}
