using System.Runtime.CompilerServices;
using PlayableLevel.Pages;

namespace Lexora;

/// <summary>Runs a web page instead of the tests if this process was started for that page.</summary>
internal static class PageStarter
{
    [ModuleInitializer]
    internal static void Start() => PageWorker.RunIfRequested(Environment.GetCommandLineArgs()[1..]);
}
