namespace Lexora.GiftProgressBar;

/// <summary>Announces a new feature that the player has reached on the progress bar.</summary>
public sealed class ProgressBarGiftPopup : NewFeaturePopup
{
    private readonly Dictionary<ProgressBarGiftKind, SceneObject> toggleRewardGroups;
    private bool rewardClaimed;

    private ProgressBarGiftPopup() =>
        toggleRewardGroups = new()
        {
            [ProgressBarGiftKind.Category] = new("Category")
            {
                Box.Sized(840, FoundRow.Height),
                new ExampleFoundRow(LexoraKeys.EXAMPLE_ROW_LATER),
            },
            [ProgressBarGiftKind.ColoredLevel] = Group(PaintedTiles()),
            [ProgressBarGiftKind.HardLevel] = Group(NightTiles()),
            [ProgressBarGiftKind.GluedTilesLevel] = Group(GluedTiles()),
            [ProgressBarGiftKind.ScrewdriverLevel] = Group(BoardedTiles()),
        };

    /// <summary>Always true: even after pressing Play, the player expects a level and not this popup.</summary>
    protected override bool OpensAutomatically => true;

    public static SceneObject Build()
    {
        var popUp = new ProgressBarGiftPopup();
        return popUp.WithFeature(Mode.Normal, "", "", [.. popUp.toggleRewardGroups.Values]);
    }

    /// <summary>Shows the feature that the player has reached on the progress bar.</summary>
    public void Initialize(ProgressBarRewardData step)
    {
        rewardClaimed = false;
        foreach (var (kind, group) in toggleRewardGroups)
        {
            group.Active = kind == step.kind;
        }

        // Announce a hard level with an evening landscape. The night landscape only appears in the level itself.
        Object.FindAll<Landscape>().First().Mode =
            step.kind == ProgressBarGiftKind.HardLevel ? Mode.DefaultSeason : Mode.Normal;
        Title.Words = GetTitle(step);
        Text.Words = step.displayDescriptionKey ?? "";
        ProgressBarGiftManager.Instance.TryGrantCurrentReward();
        HapticsManager.Instance.PlaySuccess();
    }

    public override void AppearSound() => AudioService.PlaySFX("progress_bar_gift_popup");

    public override void Close()
    {
        if (!rewardClaimed)
        {
            rewardClaimed = true;
            ProgressBarGiftManager.Instance.OnPresentationComplete();
        }

        base.Close();
    }

    /// <summary>
    /// Returns the popup's title. If it announces a category that the loaded level contains, this is the category's
    /// localized name. Otherwise, it is the title from the settings.
    /// </summary>
    private static string GetTitle(ProgressBarRewardData step)
    {
        var key = step.displayTitleKey ?? "";
        var cell =
            step.kind == ProgressBarGiftKind.Category
                ? LevelManager.Instance.CurrentLoadedLevel?.GetCellsByCategory(key).FirstOrDefault()
                : null;
        return cell?.GetLocalizedCategoryText() is { Length: > 0 } name ? name : key;
    }

    private static SceneObject Group(SceneObject[] items)
    {
        var group = new SceneObject("Things");
        Array.ForEach(items, group.Add);
        return group;
    }
}
