using System.IO.MemoryMappedFiles;
using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>The picture of a page, in memory that is shared between the page's process and the game.</summary>
internal sealed class SharedPicture : IDisposable
{
    /// <summary>Max number of pixels in a picture. Larger windows show it scaled up.</summary>
    public const int MaxPixels = 2_600_000;

    private const int Size = MaxPixels * sizeof(int);

    /// <summary>The folder for shared memory on Linux. It doesn't exist on other systems.</summary>
    private const string SharedMemoryFolder = "/dev/shm";

    private const string Prefix = "lexora-";

    private readonly MemoryMappedFile file;
    private readonly MemoryMappedViewAccessor view;
    private readonly string path;

    private SharedPicture(FileStream stream)
    {
        path = stream.Name;
        file = MemoryMappedFile.CreateFromFile(
            stream,
            null,
            Size,
            MemoryMappedFileAccess.ReadWrite,
            HandleInheritability.None,
            leaveOpen: false
        );
        view = file.CreateViewAccessor(0, Size);
    }

    /// <summary>The name by which the page's process opens the picture.</summary>
    public string Name => Path.GetFileName(path)[Prefix.Length..];

    private nint Pixels => view.SafeMemoryMappedViewHandle.DangerousGetHandle();

    /// <summary>
    /// Allocates memory for a picture. Uses a temporary file if shared memory is full or unavailable.
    /// </summary>
    /// <exception cref="IOException">The disk is full as well.</exception>
    public static SharedPicture Create(string folder = SharedMemoryFolder)
    {
        try
        {
            return CreateIn(folder);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return CreateIn(Path.GetTempPath());
        }
    }

    /// <summary>
    /// Opens a picture that the game has created. Deletes its file immediately, so that the file doesn't remain if both
    /// processes are killed. The memory stays usable. On Windows, the system deletes the file later.
    /// </summary>
    /// <exception cref="IOException">There is no picture of this name, or the game has ended.</exception>
    public static SharedPicture Open(string name)
    {
        var id = Guid.TryParseExact(name, "N", out var parsed)
            ? parsed
            : throw new FileNotFoundException("Invalid name of a shared picture");
        var path = GetPath(id, SharedMemoryFolder);
        if (!File.Exists(path))
        {
            path = GetPath(id, Path.GetTempPath());
        }

        var opened = new SharedPicture(
            new(path, FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite | FileShare.Delete)
        );
        if (!OperatingSystem.IsWindows())
        {
            File.Delete(path);
        }

        return opened;
    }

    /// <returns>The stored size. Images above <see cref="MaxPixels"/> are scaled down.</returns>
    public SKSizeI Write(SKImage image)
    {
        var scale = Math.Min(1, MathF.Sqrt((float)MaxPixels / image.Width / image.Height));
        var info = CreateImageInfo(Math.Max(1, (int)(image.Width * scale)), Math.Max(1, (int)(image.Height * scale)));
        using var target = new SKPixmap(info, Pixels);
        return image.ScalePixels(target, new SKSamplingOptions(SKFilterMode.Linear)) ? info.Size : SKSizeI.Empty;
    }

    /// <exception cref="IOException">The size is invalid.</exception>
    public SKImage Read(int width, int height) =>
        width > 0 && height > 0 && (long)width * height <= MaxPixels
            ? SKImage.FromPixelCopy(CreateImageInfo(width, height), Pixels)
            : throw new IOException($"Invalid picture size: {width} x {height} pixels");

    public void Dispose()
    {
        view.Dispose();
        file.Dispose();
    }

    /// <summary>
    /// Allocates the whole file immediately. Otherwise the system kills the process when it writes to a part for which
    /// there is no space left.
    /// </summary>
    private static SharedPicture CreateIn(string folder)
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

        return new(new(GetPath(Guid.NewGuid(), folder), options));
    }

    private static string GetPath(Guid id, string folder) => Path.Combine(folder, $"{Prefix}{id:N}");

    private static SKImageInfo CreateImageInfo(int width, int height) =>
        new(width, height, SKColorType.Bgra8888, SKAlphaType.Premul);
}
