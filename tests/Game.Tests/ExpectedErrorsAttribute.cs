namespace Lexora.Game.Tests;

/// <summary>
/// Names errors that the game logs in a test on purpose, each by a part of its text. All other logged errors fail the
/// test.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ExpectedErrorsAttribute(params string[] texts) : Attribute
{
    public IReadOnlyList<string> Texts => texts;
}
