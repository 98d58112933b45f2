/*
 * Passes whenever the test runner can load this assembly and run it.
 */
namespace Lexora.Framework.Tests;

public class Placeholder
{
    [Fact]
    public void Runs() => Assert.True(true);
}
