using System.Runtime.CompilerServices;
using PlayableLevel.Pages;

namespace Lexora;

/// <summary>Lets the test process run web pages: a page runs in a second process of the same program.</summary>
internal static class PageStarter
{
    [ModuleInitializer]
    internal static void Start() => PageWorker.RunIfRequested(Environment.GetCommandLineArgs()[1..]);
}
