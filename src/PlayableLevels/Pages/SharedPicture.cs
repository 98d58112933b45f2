using System.IO.MemoryMappedFiles;
using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>What a page looks like, in memory that its process and the game share.</summary>
internal sealed class SharedPicture : IDisposable
{
    /// <summary>What a page draws at most; in a larger window its picture is stretched.</summary>
    public const int MostPixels = 2_600_000;

    private const int Size = MostPixels * sizeof(int);

    /// <summary>Where Linux has files that no disk ever sees.</summary>
    private const string Memory = "/dev/shm";

    private readonly MemoryMappedFile file;
    private readonly MemoryMappedViewAccessor view;

    private SharedPicture(FileStream stream)
    {
        Path = stream.Name;
        file = MemoryMappedFile.CreateFromFile(stream, null, Size, MemoryMappedFileAccess.ReadWrite, HandleInheritability.None, leaveOpen: false);
        view = file.CreateViewAccessor(0, Size);
    }

    public string Path { get; }

    private nint Pixels => view.SafeMemoryMappedViewHandle.DangerousGetHandle();

    /// <summary>Makes room for a picture. The room is taken at once: who touches a part that the system can't give would be ended.</summary>
    public static SharedPicture Create()
    {
        var options = new FileStreamOptions
        {
            Mode = FileMode.CreateNew,
            Access = FileAccess.ReadWrite,
            Share = FileShare.ReadWrite | FileShare.Delete,
            Options = FileOptions.DeleteOnClose,
            PreallocationSize = Size,
        };
        if (!OperatingSystem.IsWindows())
        {
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }

        return new(new(System.IO.Path.Combine(Directory.Exists(Memory) ? Memory : System.IO.Path.GetTempPath(), $"lexora-{Guid.NewGuid():N}"), options));
    }

    /// <summary>Opens what the game has made. Then its name goes, so that nothing is left when both are killed. Windows does so by itself.</summary>
    public static SharedPicture Open(string path)
    {
        var opened = new SharedPicture(new(path, FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite | FileShare.Delete));
        if (!OperatingSystem.IsWindows())
        {
            File.Delete(path);
        }

        return opened;
    }

    /// <returns>The size in which it is kept: a larger one is made smaller.</returns>
    public SKSizeI Write(SKImage image)
    {
        var scale = Math.Min(1, MathF.Sqrt((float)MostPixels / image.Width / image.Height));
        var info = InfoOf(Math.Max(1, (int)(image.Width * scale)), Math.Max(1, (int)(image.Height * scale)));
        using var room = new SKPixmap(info, Pixels);
        return image.ScalePixels(room, new SKSamplingOptions(SKFilterMode.Linear)) ? info.Size : SKSizeI.Empty;
    }

    /// <exception cref="IOException">There is no picture of this size.</exception>
    public SKImage Read(int width, int height) => width > 0 && height > 0 && (long)width * height <= MostPixels
        ? SKImage.FromPixelCopy(InfoOf(width, height), Pixels)
        : throw new IOException($"A picture can't have {width} x {height} pixels");

    public void Dispose()
    {
        view.Dispose();
        file.Dispose();
    }

    private static SKImageInfo InfoOf(int width, int height) => new(width, height, SKColorType.Bgra8888, SKAlphaType.Premul);
}
