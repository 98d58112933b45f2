using System.Runtime.CompilerServices;
using PlayableLevel.Pages;

namespace Lexora;

/// <summary>The process of a page is the program that plays it, started anew: here that of the tests, or a tool.</summary>
internal static class PageStarter
{
    [ModuleInitializer]
    internal static void Start() => PageWorker.RunIfRequested(Environment.GetCommandLineArgs()[1..]);
}
