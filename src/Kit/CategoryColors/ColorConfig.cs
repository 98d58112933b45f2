namespace Lexora.Configs;

/// <summary>Gives every category of a level its colours, the same ones whenever the level is played.</summary>
public sealed class ColorConfig : AbstractConfig
{
    /// <summary>The schemes, one of which is drawn for each level.</summary>
    public List<CategoryColorGroup> categoryColorGroups = [new()];

    /// <summary>The scheme of colour levels; its entries are the colours of their markers.</summary>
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

    /// <summary>Chooses and shuffles a scheme by the level's number; colour levels keep theirs in order.</summary>
    public void Initialize(GameType gameType, int levelNumber, LevelType levelType)
    {
        if (levelType == LevelType.Color)
        {
            Use(markerColorGroup.categoryColorInfo, markerColorGroup.picCategoryColorInfo);
            return;
        }

        LevelRandom.Seed(levelNumber);
        var scheme = categoryColorGroups[LevelRandom.Next(categoryColorGroups.Count)];
        var looks = scheme.categoryColorInfo.ToList();
        for (var place = 0; place < looks.Count; place++)
        {
            LevelRandom.Seed(levelNumber + place);
            var drawn = place + LevelRandom.Next(looks.Count - place);
            var look = looks[drawn];
            looks.RemoveAt(drawn);
            looks.Insert(place, look);
        }

        Use(looks, scheme.picCategoryColorInfo);
    }

    public CategoryColorInfo? GetCategoryColorInfo(string category, int categoryIndex, bool isPicCategory)
    {
        if (_availableCategoryColors.Count == 0)
        {
            Log.Error($"[ColorConfig] No available category colors found for {category.ToUpperInvariant()}");
            return null;
        }

        // A level may have more categories than there are colours.
        var looks = isPicCategory ? _availablePicCategoryColors : _availableCategoryColors;
        return looks.GetValueOrDefault(categoryIndex % Math.Max(1, looks.Count));
    }

    /// <param name="colorIndex">Counted from 1.</param>
    public CategoryColorInfo GetMarkerColorInfo(int colorIndex)
    {
        var looks = markerColorGroup.categoryColorInfo;
        return looks[(colorIndex - 1) % looks.Count].info;
    }

    public void ClearCategoryColorInfo()
    {
        _availableCategoryColors.Clear();
        _availablePicCategoryColors.Clear();
    }

    public ColorSettingInfo? GetColorSettingInfo(ColorSetting colorSetting) =>
        colorSettings.Find(info => info.colorSetting == colorSetting);

    public ColorInfo GetColorInfo(ColorSetting colorSetting) => GetColorSettingInfo(colorSetting)!.color;

    /// <summary>Shows one scheme in its written order; negative numbers count from the last.</summary>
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

    private void Use(List<CategoryColorInfoSO> looks, List<CategoryColorInfoSO> pictureLooks)
    {
        Fill(_availableCategoryColors, looks, "CategoryColorInfo");
        Fill(_availablePicCategoryColors, pictureLooks, "PicCategoryColorInfo");
    }

    private static void Fill(Dictionary<int, CategoryColorInfo> colors, List<CategoryColorInfoSO> looks, string kind)
    {
        colors.Clear();
        for (var place = 0; place < looks.Count; place++)
        {
            var look = colors[place] = looks[place].info;
            look.categoryIndex = place;
            Log.Info(
                $"[ColorConfig] {kind} {place}: Tile={look.tile}, Category={look.category}, "
                    + $"Color={look.color.Colors.Count} color types"
            );
        }
    }
}
