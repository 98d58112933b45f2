namespace Lexora.Analytics;

/// <summary>An event for a count that has come to one of the values in the settings. "{n}" in its name becomes the count.</summary>
/// <param name="notListed">What the log says of any other count, with places for the count and for the list.</param>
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
