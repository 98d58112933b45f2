using Vex.Logs;

namespace Lexora.Framework.Tests;

public class LogServiceTests : StageTest
{
    [Fact]
    public void A_silenced_log_still_reaches_the_crash_reporter()
    {
        var reporter = new Reporter(Told);
        var former = LogService.CrashReporter;
        LogService.CrashReporter = reporter;
        LogService.Enabled = false;
        try
        {
            LogService.LogWarning("careful");
            LogService.LogError("broken");
            LogService.Enabled = true;
            LogService.LogError("loud");
        }
        finally
        {
            LogService.Enabled = true;
            LogService.CrashReporter = former;
        }

        Assert.Equal(["line careful", "error broken", "error loud"], Told);
        Assert.Equal(["loud"], TakeErrors());
    }

    [Fact]
    public void An_error_leaves_a_file_with_what_came_before_it()
    {
        var path = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
        var reporter = new LocalCrashReporter(path);
        for (var i = 1; i <= 200; i++)
        {
            reporter.Log($"line {i}.");
        }

        reporter.RecordException(new InvalidOperationException("broken"));
        SpinWait.SpinUntil(() => File.Exists(path), TimeSpan.FromSeconds(10));
        var report = File.ReadAllLines(path);
        File.Delete(path);
        Assert.Equal(200, report.Length);
        Assert.EndsWith("line 2.", report[0]);
        Assert.EndsWith("InvalidOperationException: broken", report[^1]);
    }

    private sealed class Reporter(List<string> told) : ICrashReporter
    {
        public void Log(string line) => told.Add($"line {line}");

        public void RecordException(Exception exception) => told.Add($"error {exception.Message}");
    }
}
