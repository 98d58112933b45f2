using System.Diagnostics.CodeAnalysis;

namespace Lexora.SeasonEvent;

/// <summary>
/// Selects the current season event from the settings. The result is cached until <see cref="ClearCache"/>, so that
/// levels won in one event don't count for the next.
/// </summary>
public sealed class RemoteSeasonEventCatalog : ISeasonEventCatalog
{
    /// <summary>
    /// Date format in the settings. Quoted separators are faster to parse, because they don't depend on the culture.
    /// </summary>
    private const string DateFormat = "yyyy'-'MM'-'dd HH:mm:ss";
    private const DateTimeStyles AsUtc = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;

    private SeasonEventDefinition? found;

    private GameplaySettings _gameplaySettings => ConfigController.ConfigNullChecker(ref field);

    private ThematicEventCollection _eventCollection => ConfigController.ConfigNullChecker(ref field);

    private ThematicLevelsCollection _levelsCollection => ConfigController.ConfigNullChecker(ref field);

    public bool IsEnabled => _gameplaySettings.IsThematicEventEnabled;

    /// <summary>
    /// Number of the event's levels in the player's language, or in English if that language has none.
    /// </summary>
    public int TotalLevels =>
        _levelsCollection.GetTotalLevelsForLanguage(LevelsRepositoryService.ResolveLanguage(_levelsCollection));

    public bool TryGetActiveDefinition([NotNullWhen(true)] out SeasonEventDefinition? def) =>
        (def = found ??= Find()) != null;

    /// <summary>Selects the event again on the next access, because the settings may have changed.</summary>
    public void ClearCache() => found = null;

    /// <summary>
    /// Selects the running event, or else the last one that ended (whose end may not have been shown yet), or else the
    /// next one.
    /// </summary>
    public static ThematicEventDto? SelectRow(IReadOnlyList<ThematicEventDto?> rows)
    {
        if (rows.Count == 1)
        {
            return rows[0];
        }

        var now = Clock.UtcNow;
        var dated = rows.Select(static row =>
                (
                    Row: row,
                    IsDated: TryParseUtc(row?.startDateUtc, out var start) & TryParseUtc(row?.endDateUtc, out var end),
                    Start: start,
                    End: end
                )
            )
            .Where(static row => row.IsDated)
            .ToList();
        return dated.Find(row => row.Start <= now && now <= row.End).Row
            ?? dated.Where(row => row.End < now).OrderByDescending(static row => row.End).FirstOrDefault().Row
            ?? dated.Where(row => row.Start > now).OrderBy(static row => row.Start).FirstOrDefault().Row
            ?? rows[0];
    }

    public static bool TryParseUtc(string? value, out DateTime utc) =>
        DateTime.TryParseExact(value?.Trim(), DateFormat, CultureInfo.InvariantCulture, AsUtc, out utc);

    public static void ParseRewards(string? rewardsJson, SeasonEventDefinition def)
    {
        def.Milestones = null;
        if (string.IsNullOrWhiteSpace(rewardsJson))
        {
            return;
        }

        try
        {
            var milestones = new List<SeasonMilestone>();
            var seen = new HashSet<int>();
            foreach (var raw in JsonRecord.Read<List<MilestoneRaw?>>(rewardsJson) ?? [])
            {
                if (raw is not { levels: > 0 })
                {
                    continue;
                }

                if (!seen.Add(raw.levels))
                {
                    Log.Warning(
                        $"[RemoteSeasonEventCatalog] Duplicate milestone levels={raw.levels} — keeping the first."
                    );
                }
                else if (MapRewards(raw.rewards ?? []) is { } rewards)
                {
                    milestones.Add(new(raw.levels, rewards));
                }
            }

            def.Milestones =
                milestones.Count > 0 ? [.. milestones.OrderBy(static milestone => milestone.Levels)] : null;
        }
        catch (JsonException exception)
        {
            Log.Error($"[RemoteSeasonEventCatalog] Failed to parse Rewards JSON: {exception.Message}");
        }
    }

    public static List<SeasonReward>? MapRewards(IEnumerable<RewardItemRaw?> raw)
    {
        var rewards = new List<SeasonReward>();
        foreach (var item in raw.OfType<RewardItemRaw>())
        {
            if (!RewardTable.TryMapItemId(item.itemId, out var kind))
            {
                Log.Warning(
                    $"[RemoteSeasonEventCatalog] Unknown reward itemId '{item.itemId}' (case-sensitive Hint/Coins/NoAds) — skipped."
                );
            }
            else if (item.amount > 0)
            {
                rewards.Add(new(kind, item.amount));
            }
        }

        return rewards.Count > 0 ? rewards : null;
    }

    private SeasonEventDefinition? Find()
    {
        if (_eventCollection.thematicEvents is not { Count: > 0 } rows || SelectRow(rows) is not { } row)
        {
            return null;
        }

        if (!TryParseUtc(row.startDateUtc, out var start) | !TryParseUtc(row.endDateUtc, out var end))
        {
            Log.Error(
                $"[RemoteSeasonEventCatalog] Event id={row.id} has unparseable dates "
                    + $"('{row.startDateUtc}' / '{row.endDateUtc}', expected 'yyyy-MM-dd HH:mm:ss' UTC)."
            );
            return null;
        }

        var def = new SeasonEventDefinition
        {
            EventId = row.id.ToString(CultureInfo.InvariantCulture),
            Name = row.name,
            CatalogKey = row.addressablesKey,
            UnlockLevel = _gameplaySettings.thematicEvent,
            StartUtc = start,
            EndUtc = end,
            Gifts = row.rewards ?? "",
        };
        ParseRewards(row.rewards, def);
        return def;
    }

    /// <summary>
    /// A milestone in the JSON of the settings: a number of won levels and the gifts for reaching it.
    /// </summary>
    public sealed class MilestoneRaw
    {
        public int levels;
        public List<RewardItemRaw?>? rewards;
    }

    public sealed class RewardItemRaw
    {
        public string itemId = "";
        public int amount;
    }
}
