namespace Lexora.LocalBackend.Tests;

internal static class Wait
{
    public static async Task Until(Func<bool> condition)
    {
        for (var tries = 0; !condition(); tries++)
        {
            Assert.True(tries < 1000, "Nothing came.");
            await Task.Delay(10);
        }
    }
}
