namespace Lexora.BonusLevels.Configs;

/// <summary>Where a creative segment has its bonus levels.</summary>
public sealed class CreativeSegmentationData
{
    public string Id = "";

    /// <summary>Below the address of the settings, without extension.</summary>
    public string BonusLevelCollectionUrl = "";
}

/// <summary>The bonus levels of each creative segment.</summary>
public sealed class CreativeSegmentsCollection : AbstractConfig
{
    public List<CreativeSegmentationData> _segmentations = [];

    public CreativeSegmentationData? GetBonusLevelSegmentation(string creativeSegmentId) =>
        _segmentations.Find(segmentation => segmentation.Id == creativeSegmentId);

    /// <summary>From afar comes the list alone.</summary>
    public override void ApplyJson(string json) =>
        ApplyJson<List<CreativeSegmentationData>>(json, segmentations => _segmentations = segmentations);
}
