using System.Runtime.InteropServices;

namespace Lexora.Engine;

/// <summary>Memory that the game no longer needs. It is given back while the game rests, since that takes a moment.</summary>
internal static partial class Garbage
{
    private const long Much = 16_000_000;

    private static long allocated;

    /// <summary>Whether so much was made since the last time that it is worth the moment.</summary>
    public static bool IsMuch => GC.GetTotalAllocatedBytes() - allocated > Much;

    public static void GiveBack()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        if (OperatingSystem.IsLinux())
        {
            // Where pictures were unpacked, the system's library keeps their room for the next ones.
            TrimHeap(0);
        }

        allocated = GC.GetTotalAllocatedBytes();
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int TrimHeap(nuint spare);
}
