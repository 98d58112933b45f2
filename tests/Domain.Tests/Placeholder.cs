/*
 * Passes whenever the test project builds and its runner starts.
 */
namespace Lexora.Domain.Tests;

public class Placeholder
{
    [Fact]
    public void Runs() => Assert.True(true);
}
