namespace Lexora.Analytics;

/// <summary>Tells analytics of the player's coins, with the level at that time.</summary>
public static class CoinAnalyticsHelper
{
    private const string Unknown = "unknown";

    public static void SendCurrencyReceived(int amount, string receiveReason, string? sourceId) =>
        AnalyticsHelpers.Send<CurrencyReceivedAnalyticsEvent, CurrencyReceivedEventData>(() =>
            Describe(new CurrencyReceivedEventData { amount = amount, receiveReason = receiveReason, sourceId = sourceId }));

    public static void SendCurrencyUsed(int amount, string reason) =>
        AnalyticsHelpers.Send<CurrencyUsedAnalyticsEvent, CurrencyUsedEventData>(() =>
            Describe(new CurrencyUsedEventData { amount = amount, reason = reason }));

    private static T Describe<T>(T data)
        where T : CurrencyEventData
    {
        var level = LevelManager.Instance.GetCurrentLevel(GameType.MainGame);
        data.level = level?.levelNumber ?? 0;
        data.levelId = EventParameters.TextOf(level?.levelId ?? 0);
        data.levelType = LevelManager.Instance.GetCurrentAnalyticsLevelType().ToAnalyticsString();
        data.levelDifficulty = level == null ? Unknown : level.levelDifficulty;
        data.gridSize = level?.GetSize() ?? Unknown;
        return data;
    }
}

/// <summary>What analytics learns of coins that come or go.</summary>
public abstract record CurrencyEventData
{
    public string currencyName { get; init; } = "coins";
    public int level { get; set; }
    public string levelId { get; set; } = "";
    public string levelType { get; set; } = "";
    public string? levelDifficulty { get; set; }
    public string gridSize { get; set; } = "";
    public int amount { get; init; }

    internal EventParameters Parameters => new()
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
    public string? sourceId { get; init; }
}

/// <summary>The player has received coins.</summary>
public sealed class CurrencyReceivedAnalyticsEvent() : AnalyticsEvent<CurrencyReceivedEventData>(data =>
{
    var parameters = data.Parameters;
    parameters.Add("receive_reason", data.receiveReason);
    parameters.AddOptional("source_id", data.sourceId);
    return parameters;
});

public sealed record CurrencyUsedEventData : CurrencyEventData
{
    public string reason { get; init; } = "";
}

/// <summary>The player has spent coins.</summary>
public sealed class CurrencyUsedAnalyticsEvent() : AnalyticsEvent<CurrencyUsedEventData>(data =>
{
    var parameters = data.Parameters;
    parameters.Add("reason", data.reason);
    return parameters;
});
