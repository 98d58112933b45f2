using System.Runtime.InteropServices;

namespace Lexora.Engine;

/// <summary>Memory that the game no longer needs. It is given back while the game rests, since that takes a moment.</summary>
public static partial class MemoryCleanup
{
    private const long AllocationThreshold = 16_000_000;

    /// <summary>The art of events and offers is larger, and the picture of a usual window smaller.</summary>
    private const int Large = 4 << 20;

    /// <summary>The numbers by which the system's library knows its settings.</summary>
    private const int MmapThreshold = -3;
    private const int TrimThreshold = -1;

    private static long allocated;

    /// <summary>Whether so much was made since the last time that it is worth the moment.</summary>
    public static bool IsDue => GC.GetTotalAllocatedBytes() - allocated > AllocationThreshold;

    /// <summary>
    /// Lets large things have their own room, which the system has back as soon as they go. By itself its library would soon keep that
    /// room, and for each thread anew, so that a long game took ever more.
    /// </summary>
    public static void ConfigureHeap()
    {
        if (OperatingSystem.IsLinux())
        {
            SetHeap(MmapThreshold, Large);
            SetHeap(TrimThreshold, 4 * Large);
        }
    }

    public static void ReleaseUnused()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        if (OperatingSystem.IsLinux())
        {
            // Of smaller things the library has kept the room for the next ones.
            TrimHeap(0);
        }

        allocated = GC.GetTotalAllocatedBytes();
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int TrimHeap(nuint spare);

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetHeap(int setting, int value);
}
