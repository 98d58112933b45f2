using System.Text;

namespace Vex.Save;

/// <summary>Stores a save record on the device, together with the previous one as a backup.</summary>
public sealed class LocalStoreService(string key) : ISaveService
{
    private readonly string previousKey = key + ".former";

    /// <summary>Never raised, because only the game itself changes this store.</summary>
    public Action<string, string>? OnSaveSync { get; set; }

    public Action? OnSaveSyncFailed { get; set; }

    public bool CanProcessSaves => true;

    /// <summary>Whether parts of the save that was read last were lost because of damage.</summary>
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

        var firstValid = copies.FindIndex(IsValidRecord);
        HasDataLoss = values.HasLostData || firstValid != 0;
        return firstValid >= 0 ? copies[firstValid] : JsonRecord.Recover(copies);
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
            Log.Detail($"[LocalStoreService] Successfully saved data for key: {key}");
            return;
        }
        Log.Error($"[LocalStoreService] Failed to save data for key {key}: the file can't be written");
        OnSaveSyncFailed?.Invoke();
    }

    /// <summary>Stores a copy of a save under the given name, unless that name already exists.</summary>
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

    /// <summary>Whether the text is valid JSON with a valid save version. A missing version is valid too.</summary>
    private bool IsValidRecord(string text)
    {
        if (text.Length == 0)
        {
            Log.Warning($"[LocalStoreService] Failed to decrypt data for key: {key}");
            return false;
        }
        try
        {
            using var record = JsonDocument.Parse(Encoding.UTF8.GetBytes(text));
            if (
                record.RootElement.TryGetProperty(nameof(SaveConfig.saveVersion), out var version)
                && version.ValueKind == JsonValueKind.Number
                && version.GetDouble() <= 0
            )
            {
                throw new JsonException("The save version is invalid.");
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
