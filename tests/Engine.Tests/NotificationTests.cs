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
        Log.LineWritten += Listen;
        try
        {
            var notices = new DBusNotifications();
            Assert.False(Task.Run(notices.AreAvailable).Result);
            Assert.Null(Task.Run(() => notices.Show("A title", "A text", "")).Result);
            Task.Run(() => notices.Withdraw(1)).Wait();
        }
        finally
        {
            Log.LineWritten -= Listen;
            Environment.SetEnvironmentVariable(Variable, before);
        }

        Assert.StartsWith(
            "[Notices] No notice can be shown on this desktop",
            Assert.Single(Told),
            StringComparison.Ordinal
        );

        void Listen(LogLevel level, string line) => Told.Add(line);
    }
}
