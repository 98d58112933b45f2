using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using System.Text;

namespace Skyloom.Memory;

/// <summary>Keeps objects alive for native callers, which refer to them by a number until they free them.</summary>
public static class Interop
{
    private static readonly ConcurrentDictionary<nint, GCHandle> HandleMap = new();

    /// <summary>Pins an object and returns the address of its data; 0 if it is already pinned.</summary>
    public static nint AsPinnedDataAddress(object value)
    {
        var handle = GCHandle.Alloc(value, GCHandleType.Pinned);
        return AddHandle(handle.AddrOfPinnedObject(), handle);
    }

    public static nint AsHandlePointer(object value) => AddHandle(GCHandle.Alloc(value));

    public static nint AsHandlePointerPinned(object value) => AddHandle(GCHandle.Alloc(value, GCHandleType.Pinned));

    /// <summary>Returns the address of the text in UTF-8, terminated by a zero.</summary>
    public static nint AsUtf8EncodedPinnedString(string value) =>
        AsPinnedDataAddress(Encoding.UTF8.GetBytes(value + '\0'));

    public static T? Get<T>(nint key)
        where T : class => HandleMap.TryGetValue(key, out var handle) ? handle.Target as T : null;

    public static void FreeHandleMemory(nint key)
    {
        if (HandleMap.TryRemove(key, out var handle))
        {
            handle.Free();
        }
    }

    public static string PtrToStringUtf8(nint address) => Marshal.PtrToStringUTF8(address) ?? "";

    private static nint AddHandle(GCHandle handle) => AddHandle(GCHandle.ToIntPtr(handle), handle);

    private static nint AddHandle(nint key, GCHandle handle)
    {
        if (HandleMap.TryAdd(key, handle))
        {
            return key;
        }

        SkyloomEngineLogging.Error("Failed to pin memory. This is critical error resulting in no operation.");
        handle.Free();
        return 0;
    }
}
