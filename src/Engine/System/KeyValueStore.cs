using System.Globalization;
using System.Text;

namespace Lexora.Engine;

/// <summary>Small values by key that outlive the game's run. Any text comes back unit for unit.</summary>
public sealed class KeyValueStore
{
    private const string LastLine = "#end ";

    private readonly string path;
    private readonly Dictionary<string, string> values;
    private bool isChanged;
    private bool hasFailed;

    public KeyValueStore(string path)
    {
        this.path = path;
        values = Files.Read(path, Parse) ?? [];
    }

    /// <summary>The game's own store. Tests put another one in its place.</summary>
    public static KeyValueStore Current
    {
        get => field ??= new(Path.Combine(Files.DataFolder, "values.txt"));
        set;
    }

    public bool Has(string key) => values.ContainsKey(key);

    public string GetText(string key, string fallback = "") => values.GetValueOrDefault(key, fallback);

    public int GetInt(string key, int fallback = 0) =>
        int.TryParse(GetText(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : fallback;

    public float GetFloat(string key, float fallback = 0) =>
        float.TryParse(GetText(key), NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : fallback;

    public void Set(string key, string value)
    {
        if (!values.TryGetValue(key, out var old) || old != value)
        {
            values[key] = value;
            isChanged = true;
        }
    }

    public void Set(string key, int value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public void Set(string key, float value) => Set(key, value.ToString("R", CultureInfo.InvariantCulture));

    public void Delete(string key) => isChanged |= values.Remove(key);

    public void DeleteAll()
    {
        isChanged |= values.Count > 0;
        values.Clear();
    }

    /// <summary>Writes what has changed; false when that failed, and the next flush tries again.</summary>
    public bool Flush()
    {
        if (!isChanged)
        {
            return true;
        }

        var text = new StringBuilder();
        foreach (var (key, value) in values)
        {
            Escape(text, key).Append('\t');
            Escape(text, value).Append('\n');
        }

        text.Append(LastLine).Append(values.Count.ToString(CultureInfo.InvariantCulture)).Append('\n');
        try
        {
            Files.Write(path, Encoding.UTF8.GetBytes(text.ToString()));
            isChanged = hasFailed = false;
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            if (!hasFailed)
            {
                Log.Error($"[KeyValueStore] {Path.GetFileName(path)} can't be written: {exception.Message}");
            }

            hasFailed = true;
            return false;
        }
    }

    private static Dictionary<string, string> Parse(byte[] bytes)
    {
        // An editor may have changed the ends of the lines; in a value they are escaped.
        var lines = Encoding.UTF8.GetString(bytes).Replace("\r\n", "\n").Split('\n');
        if (lines.Length < 2 || lines[^2] != LastLine + (lines.Length - 2).ToString(CultureInfo.InvariantCulture))
        {
            throw new FormatException("the end is missing");
        }

        return lines[..^2].Select(static line => line.Split('\t')).ToDictionary(static parts => Unescape(parts[0]), static parts => Unescape(parts[1]));
    }

    /// <summary>Writes what would break the lines, and surrogates (which may stand alone), as their code.</summary>
    private static StringBuilder Escape(StringBuilder text, string value)
    {
        foreach (var unit in value)
        {
            if (unit is '\\' or < ' ' || char.IsSurrogate(unit))
            {
                text.Append('\\').Append(((int)unit).ToString("x4", CultureInfo.InvariantCulture));
            }
            else
            {
                text.Append(unit);
            }
        }

        return text;
    }

    private static string Unescape(string line)
    {
        if (!line.Contains('\\'))
        {
            return line;
        }

        var text = new StringBuilder(line.Length);
        for (var i = 0; i < line.Length; i++)
        {
            if (line[i] != '\\')
            {
                text.Append(line[i]);
                continue;
            }

            text.Append((char)ushort.Parse(line.AsSpan(i + 1, 4), NumberStyles.HexNumber, CultureInfo.InvariantCulture));
            i += 4;
        }

        return text.ToString();
    }
}
