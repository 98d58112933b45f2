namespace Lexora.Configs;

/// <summary>Assigns colors to the categories of a level. The same level always has the same colors.</summary>
public sealed class ColorConfig : AbstractConfig
{
    /// <summary>Color schemes. Each level uses one of them.</summary>
    public List<CategoryColorGroup> categoryColorGroups = [new()];

    /// <summary>Colors of the markers on color levels.</summary>
    public CategoryColorGroup markerColorGroup = new();

    public List<ColorSettingInfo> colorSettings =
    [
        .. Enum.GetValues<ColorSetting>()
            .Select(static setting => new ColorSettingInfo
            {
                colorSetting = setting,
                color = ColorInfo.Flat(setting < ColorSetting.WordTextColor ? SKColors.White : SKColors.Black),
            }),
    ];

    private readonly Dictionary<int, CategoryColorInfo> _availableCategoryColors = [];
    private readonly Dictionary<int, CategoryColorInfo> _availablePicCategoryColors = [];

    public override string? MissingRequirement =>
        categoryColorGroups.Append(markerColorGroup).All(static scheme => scheme.categoryColorInfo.Count > 0)
        && categoryColorGroups.Count > 0
        && Enum.GetValues<ColorSetting>().All(setting => GetColorSettingInfo(setting) != null)
            ? null
            : "colors";

    public int availableCategoryColorsCount => _availableCategoryColors.Count;

    public string availableCategoryColors => string.Join(", ", _availableCategoryColors.Keys);

    /// <summary>
    /// Selects and shuffles a color scheme, with the level number as the seed. Color levels use the marker colors
    /// without shuffling them.
    /// </summary>
    public void Initialize(GameType gameType, int levelNumber, LevelType levelType)
    {
        if (levelType == LevelType.Color)
        {
            Use(markerColorGroup.categoryColorInfo, markerColorGroup.picCategoryColorInfo);
            return;
        }

        LevelRandom.Seed(levelNumber);
        var scheme = categoryColorGroups[LevelRandom.Next(categoryColorGroups.Count)];
        var colors = scheme.categoryColorInfo.ToList();
        for (var index = 0; index < colors.Count; index++)
        {
            LevelRandom.Seed(levelNumber + index);
            var selected = index + LevelRandom.Next(colors.Count - index);
            var color = colors[selected];
            colors.RemoveAt(selected);
            colors.Insert(index, color);
        }

        Use(colors, scheme.picCategoryColorInfo);
    }

    public CategoryColorInfo? GetCategoryColorInfo(string category, int categoryIndex, bool isPicCategory)
    {
        if (_availableCategoryColors.Count == 0)
        {
            Log.Error($"[ColorConfig] No available category colors found for {category.ToUpperInvariant()}");
            return null;
        }

        // Reuse colors if the level has more categories than there are colors.
        var colors = isPicCategory ? _availablePicCategoryColors : _availableCategoryColors;
        return colors.GetValueOrDefault(categoryIndex % Math.Max(1, colors.Count));
    }

    /// <param name="colorIndex">Index of the marker's color, starting at 1.</param>
    public CategoryColorInfo GetMarkerColorInfo(int colorIndex)
    {
        var colors = markerColorGroup.categoryColorInfo;
        return colors[(colorIndex - 1) % colors.Count].info;
    }

    public void ClearCategoryColorInfo()
    {
        _availableCategoryColors.Clear();
        _availablePicCategoryColors.Clear();
    }

    public ColorSettingInfo? GetColorSettingInfo(ColorSetting colorSetting) =>
        colorSettings.Find(info => info.colorSetting == colorSetting);

    public ColorInfo GetColorInfo(ColorSetting colorSetting) => GetColorSettingInfo(colorSetting)!.color;

    /// <summary>
    /// Applies the color scheme with this index without shuffling it. Negative indexes count back from the end.
    /// </summary>
    public bool DebugApplyTestGroup(int testGroupIndex)
    {
        var count = categoryColorGroups.Count;
        if (count == 0)
        {
            Log.Warning("[ColorConfig] DebugApplyTestGroup failed: no category color groups configured.");
            return false;
        }
        var group = (count + testGroupIndex % count) % count;
        Use(categoryColorGroups[group].categoryColorInfo, categoryColorGroups[group].picCategoryColorInfo);
        Log.Info($"[ColorConfig] DebugApplyTestGroup applied group {group}.");
        return true;
    }

    private void Use(List<CategoryColorInfoSO> colors, List<CategoryColorInfoSO> pictureColors)
    {
        Fill(_availableCategoryColors, colors, "CategoryColorInfo");
        Fill(_availablePicCategoryColors, pictureColors, "PicCategoryColorInfo");
    }

    private static void Fill(
        Dictionary<int, CategoryColorInfo> colorsByIndex,
        List<CategoryColorInfoSO> colors,
        string kind
    )
    {
        colorsByIndex.Clear();
        for (var index = 0; index < colors.Count; index++)
        {
            var color = colors[index].info;
            colorsByIndex[index] = color;
            color.categoryIndex = index;
            Log.Detail(
                $"[ColorConfig] {kind} {index}: Tile={color.tile}, Category={color.category}, "
                    + $"Color={color.color.Colors.Count} color types"
            );
        }
    }
}
