namespace Vex.Save;

/// <summary>Keeps a save record on the device, and beside it the one before, in case the newest can't be read.</summary>
public sealed class LocalStoreService(string key) : ISaveService
{
    private readonly string previousKey = key + ".former";

    /// <summary>Never raised: nothing arrives here by itself.</summary>
    public Action<string, string>? OnSaveSync { get; set; }

    public Action? OnSaveSyncFailed { get; set; }

    public bool CanProcessSaves => true;

    /// <summary>Whether damage has cost something of the save that was read last.</summary>
    public bool HasDataLoss { get; private set; }

    public string GetSave()
    {
        var values = KeyValueStore.Current;
        var copies = values
            .GetCopies(key)
            .Zip(values.GetCopies(previousKey), static (newest, previous) => new[] { newest, previous })
            .SelectMany(static copy => copy)
            .Where(static stored => stored.Length > 0)
            .Select(DecryptOrEmpty)
            .ToList();
        if (copies.Count == 0)
        {
            Log.Info($"[LocalStoreService] No data found for key: {key}");
            return "";
        }

        var whole = copies.FindIndex(IsValidRecord);
        HasDataLoss = values.HasLostData || whole != 0;
        return whole >= 0 ? copies[whole] : JsonRecord.Recover(copies);
    }

    public void SetSave(string jsonData)
    {
        if (jsonData.Length == 0)
        {
            Log.Warning($"[LocalStoreService] Cannot save empty data for key: {key}");
            return;
        }
        var values = KeyValueStore.Current;
        values.Set(previousKey, values.GetText(key));
        values.Set(key, StringEncrypt.Encrypt(jsonData));
        if (values.Flush(refused: () => OnSaveSyncFailed?.Invoke()))
        {
            Log.Info($"[LocalStoreService] Successfully saved data for key: {key}");
            return;
        }
        Log.Error($"[LocalStoreService] Failed to save data for key {key}: the values can't be written");
        OnSaveSyncFailed?.Invoke();
    }

    /// <summary>Keeps a save beside the others, under a name of its own, and never again under the same name.</summary>
    public static void BackUp(string name, string jsonData)
    {
        if (!KeyValueStore.Current.Has(name))
        {
            KeyValueStore.Current.Set(name, StringEncrypt.Encrypt(jsonData));
        }
    }

    private string DecryptOrEmpty(string stored)
    {
        try
        {
            return StringEncrypt.Decrypt(stored);
        }
        catch (Exception exception)
        {
            Log.Error($"[LocalStoreService] Failed to load save data for key {key}: {exception.WithStackTrace()}");
            return "";
        }
    }

    /// <summary>Whether the text is a record, and one of a version.</summary>
    private bool IsValidRecord(string text)
    {
        if (text.Length == 0)
        {
            Log.Warning($"[LocalStoreService] Failed to decrypt data for key: {key}");
            return false;
        }
        try
        {
            using var record = JsonDocument.Parse(text);
            if (
                record.RootElement.TryGetProperty(nameof(SaveConfig.saveVersion), out var version)
                && version.ValueKind == JsonValueKind.Number
                && version.GetDouble() <= 0
            )
            {
                throw new JsonException("It is of no version");
            }

            Log.Info($"[LocalStoreService] Successfully loaded data for key: {key}");
            return true;
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException)
        {
            Log.Error($"[LocalStoreService] Failed to load save data for key {key}: {exception.Message}");
            return false;
        }
    }
}
