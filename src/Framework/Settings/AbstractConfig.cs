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
    public virtual string? MissingRequirement => null;

    /// <summary>Whether a remote text with a slip is refused; else the slip is left out, and all that stands beside it counts.</summary>
    protected virtual bool IsAllOrNothing => false;

    /// <summary>Takes over a remote text. Records whose remote texts have another shape read it their own way.</summary>
    public virtual void ApplyJson(string json) => Overwrite(json);

    public virtual string GetJson() => JsonRecord.Write(this);

    /// <summary>The record as the lines of a table: name, tab, value.</summary>
    public virtual string GetSheetData() => SheetExport.Lines(this);

    /// <summary>Takes over a remote text of another shape: what was read is given to the record, a null changes nothing.</summary>
    protected void ApplyJson<T>(string json, Action<T> store)
        where T : class => Apply(json, "", faults =>
        {
            if (JsonRecord.Read<T>(json, faults) is not { } values || (IsAllOrNothing && faults.Count > 0))
            {
                return false;
            }

            store(values);
            return true;
        });

    /// <summary>Takes over a remote table, which is empty without a text.</summary>
    protected void ApplyTable<T>(string json, Action<List<T>> store)
    {
        if (string.IsNullOrWhiteSpace(json) || json.Trim() == "null")
        {
            store([]);
        }
        else
        {
            ApplyJson(json, store);
        }
    }

    /// <summary>Takes over the record, the bare list that it is about, or either of them wrapped in a JSON text.</summary>
    protected void OverwriteList(string json, string listField)
    {
        if (!string.IsNullOrEmpty(json))
        {
            json = UnwrapJsonString(json.Trim());
            Overwrite(json.StartsWith('[') ? $$"""{"{{listField}}":{{json}}}""" : json);
        }
    }

    protected void Overwrite(string json) => Apply(json, $"= {ConfigID} : ", faults =>
        {
            faults.AddRange(JsonRecord.Fill(this, json));
            return true;
        });

    /// <summary>Lets new values in, but for what can't be right and what the game couldn't be played with.</summary>
    /// <param name="fill">Brings them, and tells whether there are any.</param>
    /// <param name="faults">Learns what was kept out.</param>
    /// <returns>Whether there are new values.</returns>
    internal bool Take(Func<bool> fill, List<string> faults, bool isWhole = false)
    {
        var previous = JsonRecord.Copy(this);
        if (!fill())
        {
            return false;
        }

        SettingsValidator.RevertInvalid(this, previous, faults);
        if (MissingRequirement is { } lack)
        {
            faults.Add($"it would leave the game without {lack}");
        }

        if ((isWhole && faults.Count > 0) || !RestoreRequiredField(previous))
        {
            JsonRecord.Restore(this, previous);
            return false;
        }

        return true;
    }

    /// <summary>Puts back the field without which the game couldn't be played. False where it isn't one alone.</summary>
    private bool RestoreRequiredField(AbstractConfig previous) =>
        MissingRequirement == null
        || JsonRecord
            .GetFillableFields(GetType())!
            .Any(field =>
            {
                var value = field.GetValue(this);
                field.SetValue(this, field.GetValue(previous));
                if (MissingRequirement != null)
                {
                    field.SetValue(this, value);
                }

                return MissingRequirement == null;
            });

    private void Apply(string json, string name, Func<List<string>, bool> fill)
    {
        if (string.IsNullOrEmpty(json))
        {
            return;
        }

        var faults = new List<string>();
        try
        {
            if (Take(() => fill(faults), faults, IsAllOrNothing))
            {
                OnChanged?.Invoke(this);
            }
        }
        catch (Exception exception)
        {
            faults.Add(exception.WithStackTrace());
        }

        if (faults.Count > 0)
        {
            LogService.LogError($"[{GetType().Name}] ApplyJson failed: {name}{string.Join(", ", faults)}");
        }
    }

    private static string UnwrapJsonString(string json)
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
