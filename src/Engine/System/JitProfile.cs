using System.Runtime;
using System.Security.Cryptography;

namespace Lexora.Engine;

/// <summary>
/// Records which methods were compiled at runtime, so that the next start compiles them early on another thread. The
/// runtime trusts this file completely, so it is only used if its hash is unchanged. The first start of a new build
/// uses the profile that is shipped with the program, if there is one. Native builds need no profile.
/// </summary>
public sealed class JitProfile : IDisposable
{
    public const string Name = "compiled-last-time";

    private readonly string path;
    private readonly string hashPath;
    private readonly bool isRecording;

    /// <param name="folder">Folder of the player's files.</param>
    /// <param name="programFolder">Folder of the program.</param>
    public JitProfile(string folder, string programFolder)
    {
        path = Path.Combine(folder, Name);
        hashPath = $"{path}.seal";
        isRecording = Try(() =>
        {
            var shipped = new FileInfo(Path.Combine(programFolder, Name));
            if (
                File.GetLastWriteTimeUtc(path) <= shipped.LastWriteTimeUtc
                || !File.Exists(hashPath)
                || !File.ReadAllBytes(hashPath).SequenceEqual(ComputeHash())
            )
            {
                File.Delete(path);
                if (shipped.Exists)
                {
                    shipped.CopyTo(path);
                }
            }

            ProfileOptimization.SetProfileRoot(folder);
            ProfileOptimization.StartProfile(Name);
        });
    }

    /// <summary>Saves the profile. If the game is killed instead, the recording of this run is lost.</summary>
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
            Log.Info($"[JitProfile] The profile can't be used: {exception.Message}");
            return false;
        }
    }
}
