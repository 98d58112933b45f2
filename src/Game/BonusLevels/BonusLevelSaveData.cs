/*
 * Holds the saved state of bonus levels: the used IDs, a flag, and one slot for the level in
 * progress. The slot counts as filled while its ID isn't empty, so its fields are written
 * together. The methods change memory only; the consumption store calls them and then saves. Merge
 * takes over what another copy of the state has and this one lacks.
 */
namespace Lexora.BonusLevels.Save;

/// <summary>The bonus levels that the player has used up, and the one that is in progress ("in flight").</summary>
public sealed class BonusLevelSaveData
{
    public List<string> consumedIds = [];
    public bool hasEverBeenAvailable;
    public string inFlightBonusLevelId = "";
    public string inFlightBonusLevelName = "";
    public string inFlightBonusLevelType = "";

    [DateText]
    [Unused]
    public string inFlightStartedAtUtc = "";
    public int inFlightMainLevel;
    public float inFlightPlaytimeSeconds;

    /// <summary>
    /// A used level proves that one was available, so a filled list counts even if the flag isn't
    /// set.
    /// </summary>
    public bool HasEverBeenAvailable => hasEverBeenAvailable || consumedIds is { Count: > 0 };

    public bool HasInFlight => !string.IsNullOrEmpty(inFlightBonusLevelId);

    /// <summary>
    /// Start time (UTC) of the level in progress, or <see cref="DateTime.MinValue"/> if there is none.
    /// </summary>
    public DateTime InFlightStartedAtUtc
    {
        get =>
            DateTime.TryParse(
                inFlightStartedAtUtc,
                CultureInfo.InvariantCulture,
                DateTimeStyles.AdjustToUniversal,
                out var started
            )
                ? started
                : DateTime.MinValue;
        set =>
            inFlightStartedAtUtc = value == DateTime.MinValue ? "" : value.ToString("O", CultureInfo.InvariantCulture);
    }

    public bool IsConsumed(string? id) => !string.IsNullOrEmpty(id) && consumedIds?.Contains(id) == true;

    public bool MarkConsumed(string? id)
    {
        // Refuse an ID that is already listed, so that a single removal makes the level available
        // again.
        if (string.IsNullOrEmpty(id) || IsConsumed(id))
        {
            return false;
        }

        (consumedIds ??= []).Add(id);
        return true;
    }

    public void SetInFlight(string? id, string? name, string? type, int mainLevel, DateTime startedAtUtc)
    {
        inFlightBonusLevelId = id ?? "";
        inFlightBonusLevelName = name ?? "";
        inFlightBonusLevelType = type ?? "";
        inFlightMainLevel = mainLevel;
        // Start again from zero, because AddInFlightPlaytime only adds to this value.
        inFlightPlaytimeSeconds = 0;
        InFlightStartedAtUtc = startedAtUtc;
    }

    public void ClearInFlight() => SetInFlight(null, null, null, 0, DateTime.MinValue);

    public bool Merge(BonusLevelSaveData? other)
    {
        if (other == null)
        {
            return false;
        }

        // Compare the flags before the next statement merges them, or a newly set flag wouldn't
        // count as a change.
        var changed =
            FieldMerge.AddMissing(consumedIds, other.consumedIds)
            | (other.hasEverBeenAvailable && !hasEverBeenAvailable);
        hasEverBeenAvailable |= other.hasEverBeenAvailable;
        // A level in progress here wins over the other one. Otherwise the whole slot is copied, so
        // that the ID and playtime belong to the same level.
        if (inFlightBonusLevelId.Length > 0 || other.inFlightBonusLevelId.Length == 0)
        {
            return changed;
        }

        inFlightBonusLevelId = other.inFlightBonusLevelId;
        inFlightBonusLevelName = other.inFlightBonusLevelName;
        inFlightBonusLevelType = other.inFlightBonusLevelType;
        inFlightStartedAtUtc = other.inFlightStartedAtUtc;
        inFlightMainLevel = other.inFlightMainLevel;
        inFlightPlaytimeSeconds = other.inFlightPlaytimeSeconds;
        return true;
    }
}
