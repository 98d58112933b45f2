// --log writes down what the game does, --workshop opens the workshop in its place. "--language ar" is as good as a choice
// in the game: it stays.
Log.Enabled = args.Contains("--log");
LogService.CrashReporter = new LocalCrashReporter(Path.Combine(Files.DataFolder, "last-error.txt"));
if (Array.IndexOf(args, "--language") is >= 0 and var at && at + 1 < args.Length)
{
    Locally.SaveDeviceLanguageCode(args[at + 1]);
}

using var files = Files.Claim();
using var window = new Window("Lexora");
using var stage = new Stage();
stage.Open(files == null ? AlreadyOpenScene.Build() : args.Contains("--workshop") ? WorkshopScene.Build() : BootScene.Build());
window.Run(stage);
