/*
 * Tests what a crash reporter gets from the log. One test records the calls in memory, the other
 * lets `LocalCrashReporter` write a report and reads it back. Both switch off the static log for a
 * while and have to restore it and remove the reporter.
 */
namespace Lexora.Framework.Tests;

public class LogServiceTests : StageTest
{
    [Fact]
    public void Crash_reporter_receives_messages_even_while_the_log_is_disabled()
    {
        LogService.CrashReporter = new Reporter(Received);
        LogService.Enabled = false;
        LogService.LogWarning("careful");
        LogService.LogError("broken");
        LogService.Enabled = true;
        LogService.LogError("loud");
        LogService.CrashReporter = null;

        Assert.Equal(["line careful", "error broken", "error loud"], Received);
        // "broken" reached the reporter but not the log, which was disabled at that time.
        Assert.Equal(["loud"], TakeErrors());
    }

    [Fact]
    public void Error_report_contains_the_preceding_log_lines_except_frequent_ones_even_while_the_log_is_disabled()
    {
        // The file must not exist yet, because its appearance is the sign that the report was
        // written.
        var path = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
        using (var reporter = new LocalCrashReporter(path))
        {
            LogService.CrashReporter = reporter;
            reporter.SetUserId("player-7");
            reporter.SetCustomKey("segment", "default -> generous");
            Log.Enabled = LogService.Enabled = false;
            Log.Secrets = ["token-7", "player-7"];
            LogService.Log("before token-7");
            Log.Info("in the engine, token-7");
            Log.Detail("frequent");
            Log.Info(Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), "file"));
            LogService.LogError("broken token-7");
            // The report may be written in the background, so wait for it, but no longer than ten
            // seconds.
            SpinWait.SpinUntil(() => File.Exists(path), TimeSpan.FromSeconds(10));
            Log.Secrets = [];
            Log.Enabled = LogService.Enabled = true;
            LogService.CrashReporter = null;
        }

        // Drops the beginning up to the first "Z". Without one, `IndexOf` gives -1 and the whole
        // line is kept.
        var report = File.ReadLines(path).Select(line => line[(line.IndexOf('Z') + 1)..].Trim());
        Assert.Equal(
            [
                "segment: default -> generous",
                "user_id: ***",
                "before ***",
                "in the engine, ***",
                Path.Combine("~", "file"),
                "broken ***",
            ],
            report
        );
        File.Delete(path);
    }

    private sealed class Reporter(List<string> received) : ICrashReporter
    {
        public void Log(string line) => received.Add($"line {line}");

        public void SetUserId(string userId) => received.Add($"player {userId}");

        public void SetCustomKey(string key, string value) => received.Add($"{key}: {value}");

        public void RecordException(Exception exception) => received.Add($"error {exception.Message}");
    }
}
