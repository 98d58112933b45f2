using System.Globalization;
using System.Text;

namespace Lexora.Engine;

/// <summary>Small values by key that are kept between runs. Any text is restored exactly.</summary>
public sealed class KeyValueStore
{
    private readonly SavedFile file;
    private readonly string name;
    private readonly List<Dictionary<string, string>> copies;
    private readonly Dictionary<string, string> values;
    private Task committing = Task.CompletedTask;
    private bool isChanged;
    private volatile bool isCommitted = true;

    public KeyValueStore(string path)
    {
        name = Path.GetFileName(path);
        file = new(path);
        copies = [.. file.Read().Select(Parse).DefaultIfEmpty([])];
        values = copies[0];
    }

    /// <summary>The game's own store. Tests replace it.</summary>
    public static KeyValueStore Current
    {
        get => field ??= new(Path.Combine(Files.DataFolder, "values.txt"));
        set;
    }

    /// <summary>Whether some data is missing because a file was damaged or in use by another program.</summary>
    public bool HasLostData => file.HasLostData;

    /// <summary>Why the last write failed, or null after a successful write.</summary>
    public Exception? WriteError { get; private set; }

    public bool Has(string key) => values.ContainsKey(key);

    public string GetText(string key, string fallback = "") => values.GetValueOrDefault(key, fallback);

    /// <summary>Returns the value and, if the file may be damaged, the values of older copies, newest first.</summary>
    public IEnumerable<string> GetCopies(string key) => copies.Select(copy => copy.GetValueOrDefault(key, ""));

    public int GetInt(string key, int fallback = 0) =>
        int.TryParse(GetText(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value)
            ? value
            : fallback;

    public bool GetBool(string key, bool fallback = false) => GetInt(key, fallback ? 1 : 0) == 1;

    public float GetFloat(string key, float fallback = 0) =>
        float.TryParse(GetText(key), NumberStyles.Float, CultureInfo.InvariantCulture, out var value)
            ? value
            : fallback;

    public void Set(string key, string value)
    {
        if (!values.TryGetValue(key, out var old) || old != value)
        {
            values[key] = value;
            isChanged = true;
        }
    }

    public void Set(string key, int value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public void Set(string key, bool value) => Set(key, value ? 1 : 0);

    public void Set(string key, float value) => Set(key, value.ToString("R", CultureInfo.InvariantCulture));

    public void Delete(string key) => isChanged |= values.Remove(key);

    public void DeleteAll()
    {
        isChanged |= values.Count > 0;
        values.Clear();
        copies.RemoveRange(1, copies.Count - 1);
    }

    /// <summary>
    /// Writes all changes, so that they survive the end of the process. Returns false on failure, and the next flush
    /// retries. Doesn't wait until the data is on the disk. If the disk reports an error later, <paramref
    /// name="refused"/> is called.
    /// </summary>
    public bool Flush(Action? refused = null)
    {
        if (!isChanged)
        {
            return true;
        }

        try
        {
            file.Write([.. values.Select(static entry => $"{Escape(entry.Key)}\t{Escape(entry.Value)}")]);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Fail(exception);
            return false;
        }

        isChanged = false;
        var home = SynchronizationContext.Current ?? new();
        committing = committing.ContinueWith(
            _ =>
                Commit(exception =>
                    home.Post(
                        _ =>
                        {
                            Fail(exception);
                            refused?.Invoke();
                        },
                        null
                    )
                ),
            TaskScheduler.Default
        );
        return true;
    }

    /// <summary>Waits until everything is written to the disk. Returns false if that has failed.</summary>
    public bool Finish()
    {
        committing.Wait();
        return isCommitted;
    }

    private void Commit(Action<Exception> failed)
    {
        try
        {
            file.Commit();
            isCommitted = true;
            WriteError = null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            isCommitted = false;
            failed(exception);
        }
    }

    private void Fail(Exception exception)
    {
        isChanged = true;
        if (WriteError == null)
        {
            Log.Error($"[KeyValueStore] {name} can't be written: {exception.Message}");
        }

        WriteError = exception;
    }

    /// <summary>Parses the lines of a file. Invalid lines of a damaged file are skipped.</summary>
    private static Dictionary<string, string> Parse(string[] lines)
    {
        var values = new Dictionary<string, string>();
        foreach (var parts in lines.Select(static line => line.Split('\t')).Where(static parts => parts.Length == 2))
        {
            values[Unescape(parts[0])] = Unescape(parts[1]);
        }

        return values;
    }

    /// <summary>Escapes line breaks and other control characters, and surrogates, which may be unpaired.</summary>
    private static string Escape(string value)
    {
        var text = new StringBuilder(value.Length);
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

        return text.ToString();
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
            if (
                line[i] == '\\'
                && i + 4 < line.Length
                && ushort.TryParse(
                    line.AsSpan(i + 1, 4),
                    NumberStyles.AllowHexSpecifier,
                    CultureInfo.InvariantCulture,
                    out var unit
                )
            )
            {
                text.Append((char)unit);
                i += 4;
            }
            else
            {
                text.Append(line[i]);
            }
        }

        return text.ToString();
    }
}
