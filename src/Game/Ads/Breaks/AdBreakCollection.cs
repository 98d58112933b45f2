namespace Lexora.Configs;

/// <summary>Time between two ad breaks, by level and level type.</summary>
public sealed class AdBreakCollection : AbstractConfig
{
    public List<AdBreakTimeoutRange> adsTimeouts = [];

    public List<AdBreakTimeoutRange> AdsTimeouts => adsTimeouts;

    protected override bool IsAllOrNothing => true;

    public override void ApplyJson(string json) =>
        ApplyJson<List<AdBreakTimeoutRange>>(json, ranges =>
            adsTimeouts = [.. ranges.OrderBy(range => range.FromLevel)]
        );
}
