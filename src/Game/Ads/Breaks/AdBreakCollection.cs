namespace Lexora.Configs;

/// <summary>How long play goes on between two ad breaks, by level and kind of level.</summary>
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
