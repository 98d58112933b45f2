namespace Lexora.Analytics;

/// <summary>
/// An event that is only sent if a count is one of the values in the settings. The count replaces "{n}" in the event's
/// name.
/// </summary>
/// <param name="notListed">
/// Log message for counts that aren't in the settings. Its placeholders are the count and the list of values.
/// </param>
public abstract class MilestoneAnalyticsEvent(string notListed, Func<AppsflyerConfig, List<int>> targetValues)
    : AnalyticsEvent<int>
{
    public override void Raise(int count)
    {
        var targets = targetValues(ConfigController.Instance.GetConfig<AppsflyerConfig>());
        if (targets.Contains(count))
        {
            base.Raise(count);
        }
        else
        {
            Log.Info(string.Format(CultureInfo.InvariantCulture, notListed, count, string.Join(", ", targets)));
        }
    }

    protected override string NameFor(int count) =>
        eventName.Replace("{n}", count.ToString(CultureInfo.InvariantCulture), StringComparison.Ordinal);
}
