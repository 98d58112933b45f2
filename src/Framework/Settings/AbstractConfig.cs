namespace Vex.RemoteConfigs;

/// <summary>
/// Base class of settings records. The class contains the default values. The shipped files, and then remote variants,
/// override them field by field. Readers keep a reference to the record, so they see changes the next time they read a
/// field.
/// </summary>
public abstract class AbstractConfig
{
    public RemoteConfigPlatform RemoteConfigPlatform = RemoteConfigPlatform.Skyloom;

    /// <summary>
    /// Whether remote variants can change the record. False for credentials and for settings of a single machine.
    /// </summary>
    public bool _IsRemote = true;

    public bool _IsRemoteEditor;
    public string _ConfigID = "";
    public long _LastUpdateTime;

    public event Action<AbstractConfig>? OnChanged;

    /// <summary>ID of the record in the remote settings.</summary>
    public string ConfigID => _ConfigID.Length > 0 ? _ConfigID : GetType().Name;

    public bool IsRemote => _IsRemote;

    /// <summary>Timestamp of the last applied remote variant, which is also its version.</summary>
    public long LastUpdateTime
    {
        get => _LastUpdateTime;
        set => _LastUpdateTime = value;
    }

    /// <summary>
    /// The content that is missing to play the game with the current values, for example "levels". Null if the record
    /// is usable.
    /// </summary>
    public virtual string? MissingRequirement => null;

    /// <summary>
    /// Whether remote values are rejected as a whole if one of them is invalid. By default only the invalid value is
    /// ignored.
    /// </summary>
    protected virtual bool IsAllOrNothing => false;

    /// <summary>
    /// Whether invalid rows of a remote table, such as products without a reward, are left out instead of rejecting the
    /// whole table. Rows that can't be read still follow <see cref="IsAllOrNothing"/>.
    /// </summary>
    protected virtual bool LeavesOutInvalidRows => !IsAllOrNothing;

    /// <summary>
    /// Applies remote values. Override this if the remote JSON has a different structure than the record.
    /// </summary>
    public virtual void ApplyJson(string json) => Overwrite(json);

    public virtual string GetJson() => JsonRecord.Write(this);

    /// <summary>Formats the record for a spreadsheet: one line per field, with name, tab and value.</summary>
    public virtual string GetSheetData() => SheetExport.Lines(this);

    /// <summary>
    /// Deserializes remote JSON and passes the result to <paramref name="store"/>, which writes it into this record.
    /// Does nothing if the JSON is null.
    /// </summary>
    protected void ApplyJson<T>(string json, Action<T> store)
        where T : class => Apply(json, "", errors =>
        {
            if (JsonRecord.Read<T>(json, errors) is not { } values || (IsAllOrNothing && errors.Count > 0))
            {
                return false;
            }

            store(values);
            return true;
        });

    /// <summary>Applies a remote list. An empty text gives an empty list.</summary>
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

    /// <summary>
    /// Applies remote JSON that contains either the whole record or only its list, possibly wrapped in a JSON string.
    /// </summary>
    protected void OverwriteList(string json, string listField)
    {
        if (!string.IsNullOrEmpty(json))
        {
            json = UnwrapJsonString(json.Trim());
            Overwrite(json.StartsWith('[') ? $$"""{"{{listField}}":{{json}}}""" : json);
        }
    }

    protected void Overwrite(string json) => Apply(json, $"= {ConfigID} : ", errors =>
        {
            errors.AddRange(JsonRecord.Fill(this, json));
            return true;
        });

    /// <summary>Fills the record, then reverts new values that are invalid or would make the game unplayable.</summary>
    /// <param name="fill">Fills the record. Returns whether there were new values.</param>
    /// <param name="errors">Receives a message for each rejected value.</param>
    /// <returns>Whether the record has new values.</returns>
    internal bool Take(Func<bool> fill, List<string> errors, bool isAllOrNothing = false)
    {
        var previous = JsonRecord.Copy(this);
        if (!fill())
        {
            return false;
        }

        SettingsValidator.RevertInvalid(this, previous, errors);
        if (MissingRequirement is { } missing)
        {
            errors.Add($"it would leave the game without {missing}");
        }

        if ((isAllOrNothing && errors.Count > 0) || !RestoreRequiredField(previous))
        {
            JsonRecord.Restore(this, previous);
            return false;
        }

        return true;
    }

    /// <summary>
    /// Reverts the field that makes the game unplayable. Returns false if reverting a single field isn't enough.
    /// </summary>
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

    private void Apply(string json, string prefix, Func<List<string>, bool> fill)
    {
        if (string.IsNullOrEmpty(json))
        {
            return;
        }

        var errors = new List<string>();
        try
        {
            if (Take(() => fill(errors), errors, isAllOrNothing: !LeavesOutInvalidRows))
            {
                OnChanged?.Invoke(this);
            }
        }
        catch (Exception exception)
        {
            errors.Add(exception.WithStackTrace());
        }

        if (errors.Count > 0)
        {
            LogService.LogError($"[{GetType().Name}] ApplyJson failed: {prefix}{string.Join(", ", errors)}");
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
            // The text isn't a JSON string. Use it unchanged, because errors in it are reported when the record is
            // read.
        }

        return json;
    }
}
