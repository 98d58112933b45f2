using Lexora.Engine;
using Lexora.Scenes;
using Vex.Logs;

// --log writes down what the game does, --workshop opens the workshop in its place.
Log.Enabled = args.Contains("--log");
LogService.CrashReporter = new LocalCrashReporter(Path.Combine(Files.DataFolder, "last-error.txt"));
using var window = new Window("Lexora");
using var stage = new Stage();
stage.Open(args.Contains("--workshop") ? WorkshopScene.Build() : BootScene.Build());
window.Run(stage);
