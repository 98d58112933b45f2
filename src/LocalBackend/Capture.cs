using Google.Protobuf.WellKnownTypes;

namespace Lexora.LocalBackend;

/// <summary>Logs analytics events and user properties to a file of limited size.</summary>
internal sealed class Capture : PlatformUnit
{
    private const long MaxLogSize = 1 << 20;

    private static readonly string[] Operations = ["set", "setOnce", "setPermanently", "unset", "add"];

    private readonly string path;

    public Capture(LocalPlatform platform, string folder)
        : base(platform, "tallybay.Capture")
    {
        path = Path.Combine(folder, "events.log");
        AddMethod("captureRawAsync", Sig.StringBytesAndByteArrayCallback, arguments =>
        {
            Write("event", (string)arguments[0]!, Value.ForStruct(Parse<Struct>(arguments[1])));
            return [];
        });
        Add("setUserProperty", Sig.IntStringAndBytes, arguments =>
            Execute("setUserProperty", () =>
                Write(Operations[(int)arguments[0]!], (string)arguments[1]!, Parse<Value>(arguments[2]))
            )
        );
    }

    /// <summary>Adds a line to the log. A full log file is kept as a backup, and a new one is started.</summary>
    public void Write(string kind, string name, Value value)
    {
        if (File.Exists(path) && new FileInfo(path).Length > MaxLogSize)
        {
            File.Move(path, Path.ChangeExtension(path, "former.log"), overwrite: true);
        }

        var line = new Struct
        {
            Fields =
            {
                ["time"] = Value.ForString($"{Platform.Now:o}"),
                [kind] = Value.ForString(name),
                ["value"] = value,
            },
        };
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.AppendAllText(path, $"{line}\n");
    }
}
