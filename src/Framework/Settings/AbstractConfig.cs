namespace Vex.RemoteConfigs;

/// <summary>
/// A settings record. Its class gives the defaults, the shipped files and then remote variants overwrite them by field
/// name. Readers keep the record itself and so see a change the next time they read a field.
/// </summary>
public abstract class AbstractConfig
{
    public RemoteConfigPlatform RemoteConfigPlatform = RemoteConfigPlatform.Skyloom;

    /// <summary>Off for credentials and for what is meant for one machine: nothing from afar may change them.</summary>
    public bool _IsRemote = true;

    public bool _IsRemoteEditor;
    public string _ConfigID = "";
    public long _LastUpdateTime;

    public event Action<AbstractConfig>? OnChanged;

    /// <summary>The name under which remote variants find the record.</summary>
    public string ConfigID => _ConfigID.Length > 0 ? _ConfigID : GetType().Name;

    public bool IsRemote => _IsRemote;

    /// <summary>The version of the last remote variant that was applied.</summary>
    public long LastUpdateTime
    {
        get => _LastUpdateTime;
        set => _LastUpdateTime = value;
    }

    /// <summary>What the game would be without, so that it couldn't be played, if these values held; none as a rule.</summary>
    public virtual string? Lack => null;

    /// <summary>Whether a number of the record may be below zero, such as the level of a feature that is off. No amount, price or time may.</summary>
    public virtual bool CanBeBelowZero(string field) => false;

    /// <summary>Takes over a remote text. Records whose remote texts have another shape read it their own way.</summary>
    public virtual void ApplyJson(string json) => Overwrite(json);

    public virtual string GetJson() => JsonRecord.Write(this);

    /// <summary>The record as the lines of a table: name, tab, value.</summary>
    public virtual string GetSheetData() => SheetExport.Lines(this);

    /// <summary>Takes over a remote text of another shape: what was read is given to the record, a null changes nothing.</summary>
    protected void ApplyJson<T>(string json, Action<T> store)
    {
        if (string.IsNullOrEmpty(json))
        {
            return;
        }

        var former = JsonRecord.Copy(this);
        try
        {
            if (JsonRecord.Read<T>(json) is not { } values)
            {
                return;
            }

            store(values);
        }
        catch (Exception exception)
        {
            LogService.LogError($"[{GetType().Name}] ApplyJson failed: {exception.Message}");
            return;
        }

        Overwrite("{}", former);
    }

    /// <summary>Takes over the record, the bare list that it is about, or either of them wrapped in a JSON text.</summary>
    protected void OverwriteList(string json, string listField)
    {
        if (!string.IsNullOrEmpty(json))
        {
            json = Unwrapped(json.Trim());
            Overwrite(json.StartsWith('[') ? $$"""{"{{listField}}":{{json}}}""" : json);
        }
    }

    protected void Overwrite(string json)
    {
        if (!string.IsNullOrEmpty(json))
        {
            Overwrite(json, JsonRecord.Copy(this));
        }
    }

    private void Overwrite(string json, AbstractConfig former)
    {
        try
        {
            if (JsonRecord.Fill(this, json) is { Count: > 0 } faults)
            {
                throw new JsonException(string.Join(", ", faults));
            }

            SettingsCheck.KeepRight(this, () => former);
            OnChanged?.Invoke(this);
        }
        catch (Exception exception)
        {
            LogService.LogError($"[{GetType().Name}] ApplyJson failed: = {ConfigID} : {exception.Message}");
        }
    }

    private static string Unwrapped(string json)
    {
        try
        {
            if (json.StartsWith('"') && JsonRecord.Read<string>(json) is { Length: > 0 } inner)
            {
                return inner.Trim();
            }
        }
        catch (JsonException)
        {
            // Then the text is what it seems to be, and reading the record names what is wrong with it.
        }

        return json;
    }
}
