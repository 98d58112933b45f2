using System.Reflection;
using System.Runtime.CompilerServices;
using Xunit.Sdk;
using Xunit.v3;

[assembly: Lexora.Game.Tests.FailOnLoggedErrors]

namespace Lexora.Game.Tests;

/// <summary>
/// Fails a test if a <see cref="TestGame"/> logs an error during it, unless <see cref="ExpectedErrorsAttribute"/> names
/// the error. The check isn't part of disposing the game, because an exception there would hide the test's own failure
/// and skip the rest of its cleanup.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class FailOnLoggedErrorsAttribute : BeforeAfterTestAttribute
{
    private static readonly List<(ITest? Test, string Line)> Errors = [];

    /// <summary>Checks the errors logged so far. Long tests can call this to find out which step causes an error.</summary>
    public static void Check()
    {
        var context = TestContext.Current;
        var expected = ((IXunitTestMethod)context.TestMethod!).Method.GetCustomAttribute<ExpectedErrorsAttribute>();
        lock (Errors)
        {
            // Ignore errors that an earlier test has logged after its own check, while it was cleaning up.
            var unexpected = Errors
                .Where(error => error.Test == null || error.Test == context.Test)
                .Select(static error => error.Line)
                .Where(line => expected?.Texts.Any(line.Contains) != true)
                .Distinct()
                .ToList();
            Errors.Clear();
            Assert.True(unexpected.Count == 0, $"The game logged errors:\n{string.Join('\n', unexpected)}");
        }
    }

    public override void After(MethodInfo methodUnderTest, IXunitTest test) => Check();

    [ModuleInitializer]
    internal static void Start() => TestGame.ErrorLogged += Add;

    private static void Add(string line)
    {
        lock (Errors)
        {
            Errors.Add((TestContext.Current.Test, line));
        }
    }
}
