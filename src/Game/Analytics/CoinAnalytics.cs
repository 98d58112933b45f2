/*
 * Reports coins that the player receives or spends, together with the level at that moment. The
 * send methods pass a factory to AnalyticsHelpers.Send, which calls it only if the settings
 * contain the event. The factory creates a record with the amount and reason, and Describe returns
 * a copy with the level values filled in. The event classes then put the common parameters first
 * and their own after them.
 */
namespace Lexora.Analytics;

/// <summary>Sends events about coins, with the current level.</summary>
public static class CoinAnalyticsHelper
{
    /// <summary>
    /// Replaces the difficulty and grid size when there is no current level; the level number and
    /// ID become 0 instead.
    /// </summary>
    private const string Unknown = "unknown";

    public static void SendCurrencyReceived(int amount, string receiveReason, string? sourceId) =>
        AnalyticsHelpers.Send<CurrencyReceivedAnalyticsEvent, CurrencyReceivedEventData>(() =>
            Describe(
                new CurrencyReceivedEventData
                {
                    amount = amount,
                    receiveReason = receiveReason,
                    sourceId = sourceId,
                }
            )
        );

    /// <summary>Reports the purchase of goods for coins, unless they were free.</summary>
    public static void SendCurrencyUsed(int amount, string reason)
    {
        // An amount of 0 or less sends nothing, while SendCurrencyReceived has no such check and
        // reports a 0 as well.
        if (amount > 0)
        {
            AnalyticsHelpers.Send<CurrencyUsedAnalyticsEvent, CurrencyUsedEventData>(() =>
                Describe(new CurrencyUsedEventData { amount = amount, reason = reason })
            );
        }
    }

    /// <summary>
    /// The with expression copies the record's actual type, so the amount, reason and source set by
    /// the caller survive, while level values are overwritten.
    /// </summary>
    private static T Describe<T>(T data)
        where T : CurrencyEventData
    {
        var levels = LevelManager.Instance;
        // Number, ID, difficulty and size describe the main game's current level, whatever is
        // being played; the level type follows the loaded level and the current game type.
        var level = levels.GetCurrentLevel(GameType.MainGame);
        return data with
        {
            level = level?.levelNumber ?? 0,
            levelId = EventParameters.ToInvariantString(level?.levelId ?? 0),

            // The level can be missing, because pending purchases can be delivered at startup, before a level is
            // loaded.
            levelType = levels
                .GetAnalyticsLevelType(levels.CurrentLoadedLevel?.type, GameManager.Instance.CurrentGameType)
                .ToAnalyticsString(),
            levelDifficulty = level == null ? Unknown : level.levelDifficulty,
            gridSize = level?.GetSize() ?? Unknown,
        };
    }
}

/// <summary>Parameters that all events about coins have in common.</summary>
public abstract record CurrencyEventData
{
    public string currencyName { get; init; } = "coins";
    public int level { get; init; }
    public string levelId { get; init; } = "";
    public string levelType { get; init; } = "";
    public string? levelDifficulty { get; init; }
    public string gridSize { get; init; } = "";
    public int amount { get; init; }

    /// <summary>
    /// A parameter added here is sent for both received and spent coins.
    /// </summary>
    internal EventParameters Parameters =>
        new()
        {
            { "currency_name", currencyName },
            { "level", level },
            { "level_id", levelId },
            { "level_type", levelType },
            { "level_difficulty", levelDifficulty },
            { "grid_size", gridSize },
            { "amount", amount },
        };
}

public sealed record CurrencyReceivedEventData : CurrencyEventData
{
    public string receiveReason { get; init; } = "";
    /// <summary>
    /// Null leaves the source_id parameter out.
    /// </summary>
    public string? sourceId { get; init; }
}

/// <summary>The player received coins.</summary>
public sealed class CurrencyReceivedAnalyticsEvent()
    : AnalyticsEvent<CurrencyReceivedEventData>(data =>
        new()
        {
            data.Parameters,
            { "receive_reason", data.receiveReason },
            EventParameters.Optional("source_id", data.sourceId),
        }
    );

public sealed record CurrencyUsedEventData : CurrencyEventData
{
    public string reason { get; init; } = "";
}

/// <summary>The player spent coins.</summary>
public sealed class CurrencyUsedAnalyticsEvent()
    : AnalyticsEvent<CurrencyUsedEventData>(data => new() { data.Parameters, { "reason", data.reason } });
