using System.Runtime.InteropServices;

namespace Lexora.Engine;

/// <summary>Returns unused memory to the system. This takes some time, so it happens while the game is idle.</summary>
public static partial class MemoryCleanup
{
    private const long AllocationThreshold = 16_000_000;

    /// <summary>
    /// Allocations of at least this many bytes are mapped separately. The pictures of events and offers are larger than
    /// this limit, and the contents of a window in its default size are smaller.
    /// </summary>
    private const int LargeAllocation = 4 << 20;

    /// <summary>Parameter numbers of <c>mallopt</c>.</summary>
    private const int MmapThreshold = -3;
    private const int TrimThreshold = -1;

    private static long allocated;

    /// <summary>Whether enough memory was allocated since the last cleanup to make another one worthwhile.</summary>
    public static bool IsDue => GC.GetTotalAllocatedBytes() - allocated > AllocationThreshold;

    /// <summary>
    /// Maps large allocations separately, so that their memory is returned to the system as soon as it is freed. By
    /// default, the C library would keep it, separately for each thread, and a long game would use more and more
    /// memory.
    /// </summary>
    public static void ConfigureHeap()
    {
        if (OperatingSystem.IsLinux())
        {
            SetHeap(MmapThreshold, LargeAllocation);
            SetHeap(TrimThreshold, 4 * LargeAllocation);
        }
    }

    public static void ReleaseUnused()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        if (OperatingSystem.IsLinux())
        {
            // Also return the free memory of small allocations, which the C library keeps for reuse.
            TrimHeap(0);
        }

        allocated = GC.GetTotalAllocatedBytes();
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int TrimHeap(nuint spare);

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetHeap(int setting, int value);
}
