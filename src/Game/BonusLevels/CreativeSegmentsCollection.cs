namespace Lexora.BonusLevels.Configs;

/// <summary>The bonus level collection of a creative segment, which is a group of players.</summary>
public sealed class CreativeSegmentationData
{
    public string Id = "";

    /// <summary>Path relative to the URL of the settings, without extension.</summary>
    public string BonusLevelCollectionUrl = "";
}

/// <summary>The bonus levels of each creative segment.</summary>
public sealed class CreativeSegmentsCollection : AbstractConfig
{
    public List<CreativeSegmentationData> _segmentations = [];

    public CreativeSegmentationData? GetBonusLevelSegmentation(string creativeSegmentId) =>
        _segmentations.Find(segmentation => segmentation.Id == creativeSegmentId);

    /// <summary>Reads the remote JSON, which is the list of segments without an enclosing object.</summary>
    public override void ApplyJson(string json) =>
        ApplyJson<List<CreativeSegmentationData>>(json, segmentations => _segmentations = segmentations);
}
