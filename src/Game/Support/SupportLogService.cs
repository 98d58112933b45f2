using System.Runtime.CompilerServices;
using System.Text;

namespace Lexora.Services;

/// <summary>
/// Logs the player's moves in the current level, so that support can see where a player is stuck. The log file contains
/// one attempt at one level. The daily challenge has its own log file.
/// </summary>
public sealed partial class SupportLogService
    : SceneSingleton<SupportLogService>,
        IEventObserver<LevelStartedEvent>,
        IEventObserver<LevelCompletedEvent>,
        IEventObserver<TilesSwappedEvent>,
        IEventObserver<WordPaintChangedEvent>
{
    private const string LevelStarted = "OnNotify(LevelStartedEvent)";

    private static GameType CurrentGameType => GameManager.Instance.CurrentGameType;

    public static string SupportFolder => Path.Combine(Files.DataFolder, "support");

    public static string GetLogFilePath(GameType gameType) =>
        Path.Combine(SupportFolder, GameMode.Of(gameType).LogFileName);

    /// <summary>Path of the current game mode's log file, or null if there is none.</summary>
    public static string? GetActiveLogFilePath() =>
        GetLogFilePath(CurrentGameType) is var path && File.Exists(path) ? path : null;

    public void LogSwap(string word1, string word2) => Append($"{word1} -> {word2}");

    public void LogPaint(int markerIndex, string word, bool isAdded, bool isHinted) =>
        Append($"{(isAdded ? "+" : "-")}{markerIndex} {word}{(isHinted ? " (h)" : "")}");

    public void OnNotify(LevelStartedEvent started)
    {
        var path = GetLogFilePath(started.gameType);
        if (started.isContinued)
        {
            Write(
                File.AppendAllText,
                path,
                "[Resumed]",
                LevelStarted,
                $"LevelStartedEvent (resumed): gameType={started.gameType}, "
                    + $"levelIndex={started.level}. Appended [Resumed] marker to {path}."
            );
        }
        else
        {
            var header = BuildHeader(started);
            Write(
                File.WriteAllText,
                path,
                header,
                LevelStarted,
                $"LevelStartedEvent (fresh): truncated {path} and wrote header. header='{header}'."
            );
        }
    }

    public void OnNotify(LevelCompletedEvent completed)
    {
        var path = GetLogFilePath(completed.gameType);
        Log.Info(
            $"[SupportLogService] LevelCompletedEvent: gameType={completed.gameType}. Deleted log file at {path} (existed={File.Exists(path)})."
        );
        Change(() => File.Delete(path), "OnNotify(LevelCompletedEvent)");
    }

    public void OnNotify(TilesSwappedEvent swapped) => LogSwap(swapped.word1.WordText, swapped.word2.WordText);

    public void OnNotify(WordPaintChangedEvent changed) =>
        LogPaint(changed.markerIndex, changed.wordText, changed.isAdded, changed.isHinted);

    private static string BuildHeader(LevelStartedEvent started)
    {
        var level = LevelManager.Instance.GetCurrentLevel(started.gameType);
        if (level == null)
        {
            Log.Warning(
                $"[SupportLogService] BuildHeader: GetCurrentLevel({started.gameType}) returned null. levelId will be 0 in header."
            );
        }

        return $"levelIndex={started.level} levelId={level?.levelId ?? 0} gameType={started.gameType} seq={started.sequence}"
            + (LevelManager.IsCurrentColorLevel() ? " colorLevel=true" : "");
    }

    private static void Append(string line, [CallerMemberName] string source = "") =>
        Write(
            File.AppendAllText,
            GetLogFilePath(CurrentGameType),
            line,
            source,
            $"{source}: gameType={CurrentGameType}, line='{line}'."
        );

    /// <param name="source">Name of the calling method, for the log.</param>
    /// <param name="done">Log message after the line is written.</param>
    private static void Write(
        Action<string, string, Encoding> write,
        string path,
        string line,
        string source,
        string done
    ) =>
        Change(
            () =>
            {
                Directory.CreateDirectory(SupportFolder);
                write(path, line + Environment.NewLine, new UTF8Encoding());
                Log.Detail($"[SupportLogService] {done}");
            },
            source
        );

    /// <summary>Changes a log file in the background, after all earlier changes.</summary>
    private static void Change(Action change, string source) =>
        Files
            .Enqueue(() =>
            {
                try
                {
                    change();
                }
                catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
                {
                    Log.Error($"[SupportLogService] {source} failed: {exception.WithStackTrace()}");
                }
            })
            .Forget();
}
