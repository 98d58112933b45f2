using System.Security.Cryptography;
using System.Text;

namespace Lexora.Configs;

/// <summary>Base class of save records. The public fields are saved under their names.</summary>
public abstract class SaveConfig
{
    /// <summary>The key under which the record is stored.</summary>
    public string ConfigID = "";

    /// <summary>Version of the save format. Must be above 0 in a valid record.</summary>
    public int saveVersion = 1;

    /// <summary>When the record was last written, in UTC.</summary>
    [DateText]
    public string saveTime = "";

    /// <summary>Raised after JSON has been applied to this record.</summary>
    public event Action<SaveConfig>? OnChanged;

    /// <summary>Whether the last applied JSON contained values that couldn't be read.</summary>
    public bool HasInvalidData => UnreadableValues.Count > 0;

    /// <summary>
    /// The values that couldn't be read from the last applied JSON. Each text starts with the path of the field.
    /// </summary>
    protected IReadOnlyList<string> UnreadableValues { get; private set; } = [];

    /// <summary>Paths of the required values that the last applied JSON didn't contain.</summary>
    protected IReadOnlyList<string> MissingValues { get; private set; } = [];

    /// <summary>
    /// Overwrites the fields that the JSON contains. A value that can't be read is logged and doesn't affect any other
    /// field.
    /// </summary>
    public virtual void ApplyJson(string json)
    {
        if (string.IsNullOrEmpty(json))
        {
            return;
        }

        var missing = new List<string>();
        UnreadableValues = JsonRecord.Fill(this, json, missing);
        MissingValues = missing;
        foreach (var value in UnreadableValues)
        {
            Log.Error($"[{GetType().Name}] can't read {value}");
        }

        OnChanged?.Invoke(this);
    }

    public virtual string GetJson() => JsonRecord.Write(this);

    /// <summary>Merges another record into this one. Returns true if that raised the player's level.</summary>
    public abstract bool MergeFrom(SaveConfig? otherConfig, bool cloudHasProgress);

    /// <summary>
    /// Replaces the progress in this record with that of the other one. Both records share the same objects afterwards.
    /// </summary>
    public abstract void TakeFrom(SaveConfig other);

    /// <summary>
    /// Raises the other record's version to that of this record, if it is lower. Returns whether it has changed.
    /// </summary>
    public virtual bool FixSaveVersion(SaveConfig otherConfig)
    {
        if (otherConfig.saveVersion >= saveVersion)
        {
            return false;
        }

        otherConfig.saveVersion = saveVersion;
        return true;
    }

    public virtual void UpdateSaveTime() => saveTime = SavedDate.WriteUtc(Clock.UtcNow);

    public virtual bool ValidateData() => saveVersion > 0;

    public virtual T Clone<T>()
        where T : SaveConfig, new()
    {
        var copy = new T();
        copy.ApplyJson(GetJson());
        return copy;
    }

    public virtual bool IsEqualTo(SaveConfig? other) => other?.GetType() == GetType() && other.GetJson() == GetJson();

    public virtual void DeleteSave() { }

    /// <summary>Returns a hash of the record's JSON that is the same on every machine.</summary>
    public virtual string GetDataHash() =>
        BitConverter.ToInt32(SHA256.HashData(Encoding.UTF8.GetBytes(GetJson()))).ToString(CultureInfo.InvariantCulture);
}
