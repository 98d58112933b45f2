/*
 * Passes unconditionally, and so shows only that the test runner finds and runs tests here.
 */
namespace Lexora.Game.Tests;

public class Placeholder
{
    [Fact]
    public void Runs() => Assert.True(true);
}
