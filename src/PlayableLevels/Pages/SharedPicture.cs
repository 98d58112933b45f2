using System.IO.MemoryMappedFiles;
using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>What a page looks like, in memory that its process and the game share.</summary>
internal sealed class SharedPicture : IDisposable
{
    /// <summary>What a page draws at most; in a larger window its picture is stretched.</summary>
    public const int MaxPixels = 2_600_000;

    private const int Size = MaxPixels * sizeof(int);

    /// <summary>Where Linux has files that no disk ever sees.</summary>
    private const string Memory = "/dev/shm";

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

    /// <summary>By which the page's process finds it.</summary>
    public string Name => Path.GetFileName(path)[Prefix.Length..];

    private nint Pixels => view.SafeMemoryMappedViewHandle.DangerousGetHandle();

    /// <summary>Makes room for a picture, on the disk where the memory for such files is full or locked.</summary>
    /// <exception cref="IOException">There is no room.</exception>
    public static SharedPicture Create(string memory = Memory)
    {
        try
        {
            return CreateIn(memory);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return CreateIn(Path.GetTempPath());
        }
    }

    /// <summary>Opens what the game has made. Then the file's name goes, so that nothing is left when both are killed. Windows does so by itself.</summary>
    /// <exception cref="IOException">The game has made none of this name, or has ended.</exception>
    public static SharedPicture Open(string name)
    {
        var id = Guid.TryParseExact(name, "N", out var parsed)
            ? parsed
            : throw new FileNotFoundException("No picture is called that");
        var path = File.Exists(GetPath(id, Memory)) ? GetPath(id, Memory) : GetPath(id, Path.GetTempPath());
        var opened = new SharedPicture(
            new(path, FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite | FileShare.Delete)
        );
        if (!OperatingSystem.IsWindows())
        {
            File.Delete(path);
        }

        return opened;
    }

    /// <returns>The size in which it is kept: a larger one is made smaller.</returns>
    public SKSizeI Write(SKImage image)
    {
        var scale = Math.Min(1, MathF.Sqrt((float)MaxPixels / image.Width / image.Height));
        var info = CreateImageInfo(Math.Max(1, (int)(image.Width * scale)), Math.Max(1, (int)(image.Height * scale)));
        using var room = new SKPixmap(info, Pixels);
        return image.ScalePixels(room, new SKSamplingOptions(SKFilterMode.Linear)) ? info.Size : SKSizeI.Empty;
    }

    /// <exception cref="IOException">There is no picture of this size.</exception>
    public SKImage Read(int width, int height) =>
        width > 0 && height > 0 && (long)width * height <= MaxPixels
            ? SKImage.FromPixelCopy(CreateImageInfo(width, height), Pixels)
            : throw new IOException($"A picture can't have {width} x {height} pixels");

    public void Dispose()
    {
        view.Dispose();
        file.Dispose();
    }

    /// <summary>The room is taken at once: who touches a part that the system can't give would be ended.</summary>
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
