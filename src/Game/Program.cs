using System.Diagnostics;
using Lexora.Bridge;
using PlayableLevel.Pages;

// Run a mini-game instead if this process was started for one.
PageWorker.RunIfRequested(args);

// Options:
//   --log             writes the log to the console
//   --log-calls       writes all calls to the backend to the console
//   --workshop        opens a small demo of the engine instead of the game
//   --draw memory     draws with the CPU ("--draw card": with the GPU)
//   --language ar     selects a language permanently
Log.Enabled = args.Contains("--log");
CallLog.Listener = args.Contains("--log-calls") ? Console.WriteLine : null;
if (OperatingSystem.IsLinux())
{
    Desktop.Notifications = new DBusNotifications();
    Desktop.Alarm = new SystemdTimer(Reminder.Argument);
}

if (args.Contains(Reminder.Argument))
{
    return Reminder.Show().GetAwaiter().GetResult();
}

if (OperatingSystem.IsWindows())
{
    LinkScheme.Register();
}

LogService.CrashReporter = new LocalCrashReporter(Path.Combine(Files.DataFolder, "last-error.txt"));
var (files, isHandedOver) = SingleInstance.ClaimOrForward(Link());
using (files)
{
    if (!isHandedOver)
    {
        Play(isFirst: files != null);
        Desktop.Alarm.Finish();
    }
}

// Restart only after the lock on the data folder has been released.
if (Desktop.IsRestarting)
{
    Process.Start(Desktop.LaunchCommand[0], [.. Desktop.LaunchCommand.Skip(1), .. args]);
}

return Environment.ExitCode;

void Play(bool isFirst)
{
    // While the window opens, load the stored values and draw the icon on other threads. Drawing the icon also loads
    // the fonts for the first frame.
    var values = isFirst ? Task.Run(LoadValues) : null;
    var icon = Task.Run(AppIcon.Paint);
    using var compiled = isFirst ? new JitProfile(Files.DataFolder, AppContext.BaseDirectory) : null;
    RenderBackend? backend = Enum.TryParse(OptionValue("--draw"), ignoreCase: true, out RenderBackend requested)
        ? requested
        : null;
    using var window = Window.Open("Lexora", LinkScheme.Name, backend, values);
    if (window == null)
    {
        return;
    }

    window.ShowIcon(icon.GetAwaiter().GetResult());
    using (var stage = new Stage())
    {
        stage.Open(
            !isFirst ? AlreadyOpenScene.Build()
            : args.Contains("--workshop") ? WorkshopScene.Build()
            : FirstScene.Build(Link())
        );
        using var copy = isFirst ? new SingleInstance(stage.NotifyReopened) : null;
        window.Run(stage);
    }

    KeyValueStore.Current.Finish();
    Files.Flush();
}

KeyValueStore LoadValues()
{
    if (OptionValue("--language") is { } language)
    {
        Locally.SaveDeviceLanguageCode(language);
    }

    return KeyValueStore.Current;
}

string? OptionValue(string name) =>
    Array.IndexOf(args, name) is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : null;

string Link() => args.FirstOrDefault(static text => text.Contains("://", StringComparison.Ordinal)) ?? "";
