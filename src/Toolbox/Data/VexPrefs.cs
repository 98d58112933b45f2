namespace Vex.Core.Data;

/// <summary>Small values that are on the disk as soon as they are set.</summary>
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

    /// <summary>An element with a comma in it comes back as two.</summary>
    public static void SaveStringArray(string key, string[] array) => SetString(key, string.Join(Separator, array));

    public static string[] LoadStringArray(string key) => HasKey(key) ? GetString(key).Split(Separator) : [];

    public static bool HasKey(string key) => Store.Has(key);

    public static void DeleteKey(string key) => Save(() => Store.Delete(key));

    /// <summary>Counts from the next value that is set.</summary>
    public static void DeleteAll() => Store.DeleteAll();

    private static void Save(Action change)
    {
        change();
        Store.Flush();
    }
}
