namespace Vex.Core.Data;

/// <summary>Stores small values. Each change except <see cref="DeleteAll"/> is written to disk immediately.</summary>
public abstract class VexPrefs
{
    private const char Separator = ',';

    private static KeyValueStore Store => KeyValueStore.Current;

    public static void SetInt(string key, int value) => Save(() => Store.Set(key, value));

    public static int GetInt(string key) => Store.GetInt(key);

    public static void SetFloat(string key, float value) => Save(() => Store.Set(key, value));

    public static float GetFloat(string key) => Store.GetFloat(key);

    public static void SetString(string key, string value) => Save(() => Store.Set(key, value));

    public static string GetString(string key) => Store.GetText(key);

    public static void SetBool(string key, bool value) => SetInt(key, value ? 1 : 0);

    public static bool GetBool(string key) => GetInt(key) != 0;

    /// <summary>
    /// Saves the elements as a single text, separated by commas. The elements must not contain commas.
    /// </summary>
    public static void SaveStringArray(string key, string[] array) => SetString(key, string.Join(Separator, array));

    public static string[] LoadStringArray(string key) => HasKey(key) ? GetString(key).Split(Separator) : [];

    public static bool HasKey(string key) => Store.Has(key);

    public static void DeleteKey(string key) => Save(() => Store.Delete(key));

    /// <summary>Deletes all values. The deletion is only written to disk with the next change.</summary>
    public static void DeleteAll() => Store.DeleteAll();

    private static void Save(Action change)
    {
        change();
        Store.Flush();
    }
}
