/*
 * Checks that showing and withdrawing a notice do not throw when the address of the session bus is
 * unusable, and that both calls together log one line.
 */
namespace Lexora.Engine.Tests;

public sealed class NoticeTests : StageTest
{
    [Theory]
    [InlineData("unix:path=/nowhere/bus")]
    [InlineData("nonsense")]
    [InlineData("")]
    public void Where_nobody_shows_notices_the_log_tells_so(string bus)
    {
        const string Variable = "DBUS_SESSION_BUS_ADDRESS";
        var before = Environment.GetEnvironmentVariable(Variable);
        Environment.SetEnvironmentVariable(Variable, bus);
        Log.Written += (_, line) => Told.Add(line);
        try
        {
            Assert.Null(Task.Run(static () => Desktop.Notices.Show("A title", "A text", "")).Result);
            Task.Run(static () => Desktop.Notices.Withdraw(1)).Wait();
        }
        finally
        {
            // The variable belongs to the whole process, so it is restored even when an assertion
            // fails.
            Environment.SetEnvironmentVariable(Variable, before);
        }

        Assert.StartsWith("[Notices] No notice can be shown on this desktop", Assert.Single(Told), StringComparison.Ordinal);
    }
}
