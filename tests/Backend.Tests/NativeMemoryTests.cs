/*
 * Checks how managed arrays and strings are shared with native code by address, and how data at
 * native addresses is copied back. Interop returns the pinned address, which also serves as the
 * key to look up and free the handle.
 */
using System.Runtime.InteropServices;
using Google.Protobuf.WellKnownTypes;
using Skyloom.Memory;
using Skyloom.Proto;

namespace Lexora.Backend.Tests;

public sealed class NativeMemoryTests : BackendTest
{
    [Fact]
    public void Managed_object_stays_accessible_to_native_code_until_its_handle_is_freed()
    {
        // A protobuf message of one field: 8 is the tag of field 1 as a varint and 5 its value, so
        // Timestamp.Seconds is 5.
        var bytes = new byte[] { 8, 5 };
        var key = Interop.AsPinnedDataAddress(bytes);

        Assert.Equal(5, MemoryConversion.DecodeFromBytes(Timestamp.Parser, key, 2).Seconds);
        // Pinning an array that is already pinned yields address 0 and an error line.
        Assert.Equal(0, Interop.AsPinnedDataAddress(bytes));
        Assert.Equal(
            "Error Failed to pin memory. This is critical error resulting in no operation.",
            Assert.Single(Lines)
        );
        Assert.Same(bytes, Interop.Get<byte[]>(key));
        Interop.FreeHandleMemory(key);
        // Freeing the same key again must have no effect.
        Interop.FreeHandleMemory(key);
        Assert.Null(Interop.Get<byte[]>(key));
    }

    [Fact]
    public void Arrays_of_native_callers_are_copied_to_managed_memory()
    {
        var text = Interop.AsUtf8EncodedPinnedString("gruß");
        // The array holds raw string addresses, so it must be pinned itself. Its 0 entry is read
        // as an empty string.
        var texts = GCHandle.Alloc(new[] { text, 0, text }, GCHandleType.Pinned);
        var numbers = Interop.AsPinnedDataAddress(new long[] { -1, 2 });

        Assert.Equal(["gruß", "", "gruß"], MemoryConversion.ReadUtf8StringArray(texts.AddrOfPinnedObject(), 3));
        Assert.Equal([-1, 2], MemoryConversion.ReadInt64Array(numbers, 2));
        Assert.Empty(MemoryConversion.ReadInt64Array(0, 2));
        // The length does not fit a managed array and must be rejected before memory is read.
        Assert.Throws<OverflowException>(() => MemoryConversion.DecodeFromBytes(numbers, nuint.MaxValue));

        texts.Free();
        Interop.FreeHandleMemory(text);
        Interop.FreeHandleMemory(numbers);
    }
}
