using System.Runtime;
using System.Security.Cryptography;

namespace Lexora.Engine;

/// <summary>
/// Keeps in the player's folder what had to be compiled while the game ran. At the next start another thread compiles it before it is
/// needed. The runtime believes every byte of that file, so it gets only one that is as it was left. Whoever starts a build for the first
/// time gets the one that lies beside the program, if there is one. A native program needs none.
/// </summary>
public sealed class JitProfile : IDisposable
{
    public const string Name = "compiled-last-time";

    private readonly string path;
    private readonly string hashPath;
    private readonly bool isRecording;

    /// <param name="folder">The player's.</param>
    /// <param name="programFolder">Where the program lies.</param>
    public JitProfile(string folder, string programFolder)
    {
        path = Path.Combine(folder, Name);
        hashPath = $"{path}.seal";
        isRecording = Try(() =>
        {
            var first = new FileInfo(Path.Combine(programFolder, Name));
            if (
                File.GetLastWriteTimeUtc(path) <= first.LastWriteTimeUtc
                || !File.Exists(hashPath)
                || !File.ReadAllBytes(hashPath).SequenceEqual(ComputeHash())
            )
            {
                File.Delete(path);
                if (first.Exists)
                {
                    first.CopyTo(path);
                }
            }

            ProfileOptimization.SetProfileRoot(folder);
            ProfileOptimization.StartProfile(Name);
        });
    }

    /// <summary>Writes it down. A game that is killed leaves none, and the next one starts as the first did.</summary>
    public void Dispose()
    {
        if (isRecording && JitInfo.GetCompiledMethodCount() > 0)
        {
            ProfileOptimization.StartProfile(null);
            Try(() => File.WriteAllBytes(hashPath, ComputeHash()));
        }
    }

    private byte[] ComputeHash() => SHA256.HashData(File.ReadAllBytes(path));

    private static bool Try(Action work)
    {
        try
        {
            work();
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Info($"[CompiledLastTime] The game starts without it: {exception.Message}");
            return false;
        }
    }
}
