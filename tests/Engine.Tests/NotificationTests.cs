/*
 * Checks that DBusNotifications reports itself as unavailable, shows nothing and does not throw
 * when the address of the session bus is unusable.
 */
namespace Lexora.Engine.Tests;

public sealed class NotificationTests : StageTest
{
    [Theory]
    [InlineData("unix:path=/nowhere/bus")]
    [InlineData("nonsense")]
    [InlineData("")]
    public void Missing_notification_service_is_logged(string bus)
    {
        const string Variable = "DBUS_SESSION_BUS_ADDRESS";
        var before = Environment.GetEnvironmentVariable(Variable);
        Environment.SetEnvironmentVariable(Variable, bus);
        Log.LineWritten += Listen;
        try
        {
            var notifications = new DBusNotifications();
            Assert.False(Task.Run(notifications.AreAvailable).Result);
            Assert.Null(Task.Run(() => notifications.Show("A title", "A text", "")).Result);
            Task.Run(() => notifications.Withdraw(1)).Wait();
        }
        finally
        {
            // Without this, lines logged later would still reach the list of this test.
            Log.LineWritten -= Listen;
            Environment.SetEnvironmentVariable(Variable, before);
        }

        // Three calls on the same instance may produce one line together, not one each.
        Assert.StartsWith(
            "[DBusNotifications] This desktop can't show notifications",
            Assert.Single(Received),
            StringComparison.Ordinal
        );

        void Listen(LogLevel level, string line) => Received.Add(line);
    }
}
