/*
 * Holds the values that events about a level attempt can report, and turns them into parameters by
 * key. An event class supplies string keys, GetParameters looks each one up through the virtual
 * GetValue, and the results are added in the order of the keys. Derived records override GetValue
 * to add keys or replace values, and pass the rest on to this record. The properties can only be
 * set during initialization, so an instance describes the attempt at one moment.
 */
namespace Lexora.Analytics;

/// <summary>Data about an attempt at a level. Each event uses a part of it.</summary>
public record LevelEventData
{
    /// <summary>The player's main-game level, also in other game modes.</summary>
    public int level { get; init; }

    public int levelLocaleNumber { get; init; }
    public string levelId { get; init; } = "";
    public string levelStartId { get; init; } = "";
    public string levelType { get; init; } = "";
    /// <summary>
    /// Null is passed on as the parameter's value; GetParameters doesn't leave the key out.
    /// </summary>
    public string? levelDifficulty { get; init; }
    public int wordsTotalNumber { get; init; }
    public int categoriesTotalNumber { get; init; }
    public int wordsCompletedNumber { get; init; }
    public int categoriesCompletedNumber { get; init; }
    /// <summary>
    /// GetValue returns this list itself and not a copy, so don't change it while an event is being
    /// built from it. Record equality compares lists by reference, so two records with equal
    /// contents in separate lists are not equal.
    /// </summary>
    public List<string> categoriesCompleted { get; init; } = [];
    public int swipesMade { get; init; }
    public bool isExtraCategory { get; init; }
    /// <summary>
    /// Counted from 1, but the base IsFirstAttempt also treats 0, the default, as a first attempt.
    /// Attempt 2 gives level_start_type "restart".
    /// </summary>
    public int attempt { get; init; }

    /// <summary>Play time in seconds.</summary>
    public int playtime { get; init; }

    public int boosterHintUsed { get; init; }
    public bool is_looped_level { get; init; }
    public string language { get; init; } = "";
    public int tooltipUsedTotal { get; init; }
    public List<string> tooltipNames { get; init; } = [];
    public int colorLevelResetsCount { get; init; }
    /// <summary>
    /// Reported as it is, even when empty, except by LevelOverEventData, which sends "default" for
    /// an empty name.
    /// </summary>
    public string localisedFirstCategory { get; init; } = "";
    public int energyStart { get; init; }
    public int energySpent { get; init; }
    public int addEnergy { get; init; }
    public int energyAdWatched { get; init; }
    public int addEnergyCoins { get; init; }
    public int addEnergyAds { get; init; }
    public int energyCoinsSpent { get; init; }
    public int addEnergyBuysCount { get; init; }
    public string gridSize { get; init; } = "";
    public bool isScrewdriverLevel { get; init; }
    public bool isGluedTilesLevel { get; init; }

    /// <summary>Day of the daily challenge; null in other game modes.</summary>
    public string? dcLevelDay { get; init; }

    /// <summary>Whether this is the first attempt at the level.</summary>
    protected virtual bool IsFirstAttempt => attempt <= 1;

    /// <summary>Returns the parameters with these keys, in the same order.</summary>
    public EventParameters GetParameters(params ReadOnlySpan<string> keys)
    {
        var parameters = new EventParameters();
        foreach (var key in keys)
        {
            // The lookup is virtual, so a derived record's cases are tried first. An unknown key
            // throws here, and then no parameters are returned at all.
            parameters.Add(key, GetValue(key));
        }

        return parameters;
    }

    /// <summary>
    /// Maps the names used in analytics to properties; some differ, such as tooltip_icon_names for
    /// tooltipNames. A new key needs a case here or in a derived record before an event may list
    /// it. The exception makes a misspelled key fail instead of being sent with no value. The daily
    /// challenge day has no case, because LevelAnalyticsEvent adds it separately.
    /// </summary>
    protected virtual object? GetValue(string key) =>
        key switch
        {
            "level" => level,
            "level_id" => levelId,
            "level_start_id" => levelStartId,
            "level_type" => levelType,
            "level_difficulty" => levelDifficulty,
            "words_total_number" => wordsTotalNumber,
            "categories_total_number" => categoriesTotalNumber,
            "words_completed_number" => wordsCompletedNumber,
            "categories_completed_number" => categoriesCompletedNumber,
            "categories_completed" => categoriesCompleted,
            "swipes_made" => swipesMade,
            "is_extra_category" => isExtraCategory,
            "level_start_type" => IsFirstAttempt ? "first" : "restart",
            "attempt" => attempt,
            "playtime" => playtime,
            "booster_hint_used" => boosterHintUsed,
            "is_looped_level" => is_looped_level,
            "language" => language,
            "tooltip_used_total" => tooltipUsedTotal,
            "tooltip_icon_names" => tooltipNames,
            "color_level_resets_count" => colorLevelResetsCount,
            "level_locale_number" => levelLocaleNumber,
            "localized_first_category_name" => localisedFirstCategory,
            "energy_start" => energyStart,
            "energy_spent" => energySpent,
            "add_energy" => addEnergy,
            "energy_ad_watched" => energyAdWatched,
            "add_energy_coins" => addEnergyCoins,
            "add_energy_ads" => addEnergyAds,
            "energy_coins_spent" => energyCoinsSpent,
            "add_energy_buys_count" => addEnergyBuysCount,
            "grid_size" => gridSize,
            "is_screwdriver_level" => isScrewdriverLevel,
            "is_glued_tiles_level" => isGluedTilesLevel,
            _ => throw new ArgumentException($"Unknown level parameter '{key}'", nameof(key)),
        };
}
