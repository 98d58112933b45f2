namespace Lexora.GiftProgressBar;

/// <summary>Announces a new feature that the player has reached on the progress bar.</summary>
public sealed class ProgressBarGiftPopup : NewFeaturePopup
{
    private const string LogPrefix = "[ProgressBarGift:Popup]";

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
        if (step.kind == ProgressBarGiftKind.Category && FindCategoryName(key) is { Length: > 0 } name)
        {
            return name;
        }

        if (!Locally.IsKeyExist(key))
        {
            Log.Info($"{LogPrefix} Setting title text by value not found: {key}");
        }

        return key;
    }

    /// <summary>
    /// Returns the localized name of a category, or null if the loaded level doesn't contain this category.
    /// </summary>
    private static string? FindCategoryName(string key)
    {
        if (LevelManager.Instance.CurrentLoadedLevel is not { } level)
        {
            Log.Warning($"{LogPrefix} Cannot resolve category title: no current level loaded.");
            return null;
        }

        if (level.GetCellsByCategory(key).FirstOrDefault() is not { } cell)
        {
            Log.Warning($"{LogPrefix} No cell found for category key '{key}' in current level.");
            return null;
        }

        var name = cell.GetLocalizedCategoryText();
        if (string.IsNullOrEmpty(name))
        {
            Log.Warning($"{LogPrefix} Localized category text is empty for category '{key}'.");
        }

        return name;
    }

    private static SceneObject Group(SceneObject[] items)
    {
        var group = new SceneObject("Things");
        Array.ForEach(items, group.Add);
        return group;
    }
}
