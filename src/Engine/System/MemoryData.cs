/*
 * Takes a fresh snapshot of the machine's memory on each call of Read. Linux reports kilobytes as
 * text, while Windows and macOS report bytes through native calls; the results are converted to
 * units of 1,048,576 bytes. If a native call fails or the system is another one, both figures are
 * -1, never just one of them.
 */
using System.Globalization;
using System.Runtime.InteropServices;

namespace Lexora.Engine;

/// <summary>Available and total memory of the machine in megabytes; -1 if unknown.</summary>
public readonly partial record struct MemoryData(float FreeMemory, float TotalMemory)
{
    private const float Megabyte = 1 << 20;

    public static MemoryData Read()
    {
        if (OperatingSystem.IsLinux())
        {
            var figures = File.ReadAllLines("/proc/meminfo");
            return new(Megabytes("MemAvailable:"), Megabytes("MemTotal:"));

            // For "MemTotal: 8192000 kB", the range leaves the number with its spaces, which the
            // parser accepts, and the result is 8000.
            float Megabytes(string name) =>
                float.Parse(
                    figures.First(line => line.StartsWith(name, StringComparison.Ordinal))[name.Length..^"kB".Length],
                    CultureInfo.InvariantCulture
                ) / 1024;
        }

        if (OperatingSystem.IsWindows())
        {
            // Windows rejects the structure unless its size is filled in before the call.
            var status = new WindowsStatus { Length = (uint)Marshal.SizeOf<WindowsStatus>() };
            return ReadWindows(ref status)
                ? new(status.FreeBytes / Megabyte, status.TotalBytes / Megabyte)
                : new(-1, -1);
        }

        if (OperatingSystem.IsMacOS())
        {
            // macOS reports available memory as a percentage.
            var bytes = ReadMac("hw.memsize");
            var percent = ReadMac("kern.memorystatus_level");
            // For 17,179,869,184 bytes and 50 percent, this gives 8192 available of 16384.
            return bytes > 0 && percent >= 0 ? new(bytes / Megabyte * percent / 100, bytes / Megabyte) : new(-1, -1);
        }

        return new(-1, -1);
    }

    private static long ReadMac(string name)
    {
        // Initialize all 64 bits, because macOS writes only 32 bits of some values.
        var value = 0L;
        var size = (nuint)sizeof(long);
        return ReadMac(name, ref value, ref size, 0, 0) == 0 ? value : -1;
    }

    [LibraryImport("kernel32", EntryPoint = "GlobalMemoryStatusEx")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool ReadWindows(ref WindowsStatus status);

    [LibraryImport("libc", EntryPoint = "sysctlbyname", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int ReadMac(string name, ref long value, ref nuint size, nint newValue, nuint newSize);

    /// <summary>
    /// Windows fills the whole structure, so the order and types of the fields must stay, even of
    /// those that aren't read: two of 4 bytes and seven of 8 make 64.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct WindowsStatus
    {
        public uint Length;
        public uint LoadPercent;
        public ulong TotalBytes;
        public ulong FreeBytes;
        public ulong TotalPageFile;
        public ulong FreePageFile;
        public ulong TotalVirtual;
        public ulong FreeVirtual;
        public ulong FreeExtendedVirtual;
    }
}
