namespace Vex.Save;

/// <summary>Keeps a save record on the device, and beside it the one before, in case the newest can't be read.</summary>
public sealed class LocalStoreService(string key) : ISaveService
{
    private readonly string formerKey = key + ".former";

    /// <summary>Never raised: nothing arrives here by itself.</summary>
    public Action<string, string>? OnSaveSync { get; set; }

    public Action? OnSaveSyncFailed { get; set; }

    public bool CanProcessSaves => true;

    public string GetSave() => Load(key) is { Length: > 0 } newest ? newest : Load(formerKey);

    public void SetSave(string jsonData)
    {
        if (jsonData.Length == 0)
        {
            Log.Warning($"[LocalStoreService] Cannot save empty data for key: {key}");
            return;
        }
        var values = KeyValueStore.Current;
        values.Set(formerKey, values.GetText(key));
        values.Set(key, StringEncrypt.Encrypt(jsonData));
        if (values.Flush())
        {
            Log.Info($"[LocalStoreService] Successfully saved data for key: {key}");
            return;
        }
        Log.Error($"[LocalStoreService] Failed to save data for key {key}: the values can't be written");
        OnSaveSyncFailed?.Invoke();
    }

    private static string Load(string key)
    {
        try
        {
            var stored = KeyValueStore.Current.GetText(key);
            if (stored.Length == 0)
            {
                Log.Info($"[LocalStoreService] No data found for key: {key}");
                return "";
            }
            var text = StringEncrypt.Decrypt(stored);
            if (text.Length == 0)
            {
                Log.Warning($"[LocalStoreService] Failed to decrypt data for key: {key}");
                return "";
            }
            using var record = JsonDocument.Parse(text);
            if (record.RootElement.ValueKind != JsonValueKind.Object)
            {
                throw new JsonException("It is no record");
            }

            Log.Info($"[LocalStoreService] Successfully loaded data for key: {key}");
            return text;
        }
        catch (Exception exception)
        {
            Log.Error($"[LocalStoreService] Failed to load save data for key {key}: {exception.Message}");
            return "";
        }
    }
}
