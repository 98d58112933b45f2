namespace Lexora.Framework.Tests;

public class LogServiceTests : StageTest
{
    [Fact]
    public void A_silenced_log_still_reaches_the_crash_reporter()
    {
        LogService.CrashReporter = new Reporter(Told);
        LogService.Enabled = false;
        LogService.LogWarning("careful");
        LogService.LogError("broken");
        LogService.Enabled = true;
        LogService.LogError("loud");
        LogService.CrashReporter = null;

        Assert.Equal(["line careful", "error broken", "error loud"], Told);
        Assert.Equal(["loud"], TakeErrors());
    }

    [Fact]
    public void An_error_leaves_a_file_with_what_came_before_it()
    {
        var path = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
        using (var reporter = new LocalCrashReporter(path))
        {
            LogService.CrashReporter = reporter;
            reporter.SetUserId("player");
            reporter.SetCustomKey("segment", "default -> generous");
            LogService.Log("before");
            Log.Info("in the engine");
            LogService.LogError("broken");
            LogService.CrashReporter = null;
            SpinWait.SpinUntil(() => File.Exists(path), TimeSpan.FromSeconds(10));
        }

        var report = File.ReadLines(path).Select(line => line[(line.IndexOf('Z') + 1)..].Trim());
        Assert.Equal(["segment: default -> generous", "user_id: player", "before", "in the engine", "broken"], report);
        Assert.Equal(["broken"], TakeErrors());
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
