using System.Security.Cryptography;
using System.Text;

namespace Lexora.Configs;

/// <summary>A save record: its public fields are what is saved, under their names.</summary>
public abstract class SaveConfig
{
    /// <summary>The key under which the record is stored.</summary>
    public string ConfigID = "";

    /// <summary>A record of version 0 is no record.</summary>
    public int saveVersion = 1;

    [DateText]
    public string saveTime = "";

    public event Action<SaveConfig>? OnChanged;

    /// <summary>Whether the last applied text held something that couldn't be read.</summary>
    public bool HasInvalidData { get; private set; }

    /// <summary>Overwrites what the text names. One odd value in it must not cost the player all others.</summary>
    public virtual void ApplyJson(string json)
    {
        if (string.IsNullOrEmpty(json))
        {
            return;
        }

        var faults = JsonRecord.Fill(this, json);
        HasInvalidData = faults.Count > 0;
        foreach (var fault in faults)
        {
            Log.Error($"[{GetType().Name}] can't read {fault}");
        }

        OnChanged?.Invoke(this);
    }

    public virtual string GetJson() => JsonRecord.Write(this);

    /// <summary>Takes in another record; true when the player's level rose by it.</summary>
    public abstract bool MergeFrom(SaveConfig? otherConfig, bool cloudHasProgress);

    /// <summary>Raises an older copy to this record's version.</summary>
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

    /// <summary>The same for the same record on every machine.</summary>
    public virtual string GetDataHash() =>
        BitConverter.ToInt32(SHA256.HashData(Encoding.UTF8.GetBytes(GetJson()))).ToString(CultureInfo.InvariantCulture);
}
