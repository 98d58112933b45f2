/*
 * Polls a condition every 10 ms and fails the test after 1000 tries, so after 10 seconds or a
 * little more.
 */
namespace Lexora.LocalBackend.Tests;

internal static class Wait
{
    public static async Task Until(Func<bool> condition)
    {
        for (var tries = 0; !condition(); tries++)
        {
            Assert.True(tries < 1000, "The condition wasn't met in time.");
            await Task.Delay(10);
        }
    }
}
