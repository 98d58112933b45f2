namespace Lexora.Rewards;

/// <summary>A row of the remote table of milestones. <see cref="isActive"/> is 1 if the milestone is active.</summary>
public sealed class GiftMilestoneRawItem
{
    public int milestoneId;
    public int isActive;
    public int level;
}

/// <summary>A level with a gift.</summary>
public sealed class GiftMilestoneConfig
{
    public int milestoneId;
    public bool isActive = true;
    public int level;

    public bool IsValid => isActive && level > 0 && milestoneId > 0;
}

/// <summary>All levels with a gift.</summary>
public sealed class GiftMilestoneCollection : AbstractConfig
{
    /// <summary>The levels with a gift, sorted by level and then by ID.</summary>
    public List<GiftMilestoneConfig> milestones = [];

    public IReadOnlyList<GiftMilestoneConfig> Milestones => milestones;

    public override void ApplyJson(string json) => ApplyTable<GiftMilestoneRawItem>(json, rows => milestones = [
                .. rows.Select(static row => new GiftMilestoneConfig
                    {
                        milestoneId = row.milestoneId,
                        isActive = row.isActive == 1,
                        level = row.level,
                    })
                    .OrderBy(static milestone => milestone.level)
                    .ThenBy(static milestone => milestone.milestoneId),
            ]);

    public override string GetSheetData() =>
        string.Join(
            '\n',
            milestones
                .OrderBy(static milestone => milestone.milestoneId)
                .Select(static milestone => $"{milestone.milestoneId}\t{milestone.isActive}\t{milestone.level}")
        );
}
