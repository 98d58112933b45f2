/*
 * Determines a name for the machine and keeps it for the life of the process. The first access to
 * Model runs Read, which asks the registry, the macOS kernel or a Linux system file. A missing,
 * blank or placeholder answer is replaced by the description of the operating system, so callers
 * needn't handle null.
 */
using System.Runtime.InteropServices;
using Microsoft.Win32;

namespace Lexora.Engine;

/// <summary>Information about the player's machine.</summary>
public static class Machine
{
    private const string LinuxModel = "/sys/devices/virtual/dmi/id/product_name";
    private const string WindowsBios = @"HKEY_LOCAL_MACHINE\HARDWARE\DESCRIPTION\System\BIOS";

    /// <summary>Placeholders that manufacturers leave instead of a model name.</summary>
    private static readonly string[] Placeholders =
    [
        "System Product Name",
        "Default string",
        "O.E.M.",
        "OEM",
        "Not Specified",
    ];

    /// <summary>
    /// Placeholders match anywhere in the name and by exact case, so "To Be Filled By O.E.M." is
    /// rejected because it contains "O.E.M.".
    /// </summary>
    private static readonly Lazy<string> KnownModel = new(static () =>
        Read()?.Trim() is { Length: > 0 } name && !Array.Exists(Placeholders, name.Contains)
            ? name
            : RuntimeInformation.OSDescription
    );

    /// <summary>Model name of the machine, or its operating system if it has no name.</summary>
    public static string Model => KnownModel.Value;

    private static string? Read()
    {
        try
        {
            return OperatingSystem.IsWindows() ? Registry.GetValue(WindowsBios, "SystemProductName", null) as string
                : OperatingSystem.IsMacOS() ? ReadFromKernel("hw.model")
                : File.ReadAllText(LinuxModel);
        }
        catch (Exception exception)
            when (exception is IOException or UnauthorizedAccessException or System.Security.SecurityException)
        {
            return null;
        }
    }

    private static string? ReadFromKernel(string name)
    {
        var text = new byte[256];
        // The call takes the buffer's capacity from this variable and stores the number of bytes
        // written in it, including the terminating zero that TrimEnd removes.
        var length = (nint)text.Length;
        return SysCtl(name, text, ref length, 0, 0) == 0
            ? System.Text.Encoding.UTF8.GetString(text, 0, (int)length).TrimEnd('\0')
            : null;
    }

    [DllImport("libc", EntryPoint = "sysctlbyname")]
    private static extern int SysCtl(
        [MarshalAs(UnmanagedType.LPUTF8Str)] string name,
        byte[] value,
        ref nint length,
        nint newValue,
        nint newLength
    );
}
