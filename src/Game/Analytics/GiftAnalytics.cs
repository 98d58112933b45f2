namespace Lexora.Analytics;

/// <summary>Names under which the rewards of the progress bar are reported to analytics.</summary>
public static class ProgressBarAnalyticsHelper
{
    public static string GetTargetType(ProgressBarGiftKind kind) =>
        kind switch
        {
            ProgressBarGiftKind.Reward => "Hints",
            ProgressBarGiftKind.Category => "New category",
            _ => "New mechanic",
        };

    public static string GetTargetName(ProgressBarRewardData? reward) => reward?.displayTitleKey ?? "";
}

public record ProgressBarShownEventData(string targetType, string targetName, int level, int stepsToTarget)
{
    internal EventParameters Parameters =>
        new()
        {
            { "target_type", targetType },
            { "target_name", targetName },
            { "level", level },
            { "steps_to_target", stepsToTarget },
        };
}

/// <summary>The progress bar showed its next gift for the first time.</summary>
public sealed class ProgressBarShownAnalyticsEvent()
    : AnalyticsEvent<ProgressBarShownEventData>(data => data.Parameters);

public sealed record ProgressBarTargetUnlockedEventData(
    string targetType,
    string targetName,
    int level,
    int stepsToTarget,
    int? hint
) : ProgressBarShownEventData(targetType, targetName, level, stepsToTarget);

/// <summary>The player reached the next gift on the progress bar.</summary>
public sealed class ProgressBarTargetUnlockedAnalyticsEvent()
    : AnalyticsEvent<ProgressBarTargetUnlockedEventData>(data =>
        new() { data.Parameters, ReturnGiftPopupShownAnalyticsEvent.Hints("hint", data.hint) }
    );

public sealed record ReturnGiftPopupShownEventData(
    int day,
    string reason,
    int? availableHint,
    int availableTimeLimitedNoAds
);

/// <summary>The popup with gifts for a returning player was shown.</summary>
public sealed class ReturnGiftPopupShownAnalyticsEvent()
    : AnalyticsEvent<ReturnGiftPopupShownEventData>(data =>
        new()
        {
            { "day", data.day },
            { "reason", data.reason },
            { "available_time_limited_noads", data.availableTimeLimitedNoAds },
            Hints("available_hint", data.availableHint),
        }
    )
{
    /// <summary>Returns the number of hints or coins as a parameter, or no parameter if there are none.</summary>
    internal static EventParameters Hints(string key, int? hints) =>
        EventParameters.Optional(key, hints > 0 ? hints : null);
}

public sealed record ReturnGiftRewardCollectedEventData(int day, int? hint, int timeLimitedNoAds);

/// <summary>The player collected a gift for returning.</summary>
public sealed class ReturnGiftRewardCollectedAnalyticsEvent()
    : AnalyticsEvent<ReturnGiftRewardCollectedEventData>(data =>
        new()
        {
            { "day", data.day },
            { "time_limited_noads", data.timeLimitedNoAds },
            ReturnGiftPopupShownAnalyticsEvent.Hints("hint", data.hint),
        }
    );

public sealed record LevelMilestoneRewardCollectedEventData(int level, int? nextMilestone, int hints, int coins);

/// <summary>The player collected the gift of a milestone level.</summary>
public sealed class LevelMilestoneRewardCollectedAnalyticsEvent()
    : AnalyticsEvent<LevelMilestoneRewardCollectedEventData>(data =>
        new()
        {
            { "level", data.level },
            EventParameters.Optional("next_milestone", data.nextMilestone),
            ReturnGiftPopupShownAnalyticsEvent.Hints("hint", data.hints),
            ReturnGiftPopupShownAnalyticsEvent.Hints("coins", data.coins),
        }
    );
