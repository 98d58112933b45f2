using System.Diagnostics;
using Lexora.Bridge;
using PlayableLevel.Pages;

// A small game has a process of its own, which is this very program.
PageWorker.RunIfRequested(args);

// --log writes down what the game does, --workshop opens the workshop in its place, "--draw memory" or "--draw card" chooses
// how. "--language ar" is as good as a choice in the game: it stays. --log-calls tells of every call to the backend.
Log.Enabled = args.Contains("--log");
CallLog.Listener = args.Contains("--log-calls") ? Console.WriteLine : null;
if (OperatingSystem.IsLinux())
{
    (Desktop.Notifications, Desktop.Alarm) = (new DBusNotifications(), new SystemdTimer(Reminder.Argument));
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

// A second copy would find the player's folder taken, so the old one lets go of it first.
if (Desktop.IsRestarting)
{
    Process.Start(Desktop.LaunchCommand[0], [.. Desktop.LaunchCommand.Skip(1), .. args]);
}

return Environment.ExitCode;

void Play(bool isFirst)
{
    // While the system opens the window, other threads read what the player has kept, and draw the icon, which has the typefaces ready
    // for the first picture.
    var memory = isFirst ? Task.Run(Remember) : null;
    var icon = Task.Run(AppIcon.Paint);
    using var compiled = isFirst ? new JitProfile(Files.DataFolder, AppContext.BaseDirectory) : null;
    RenderBackend? drawnBy = Enum.TryParse(After("--draw"), ignoreCase: true, out RenderBackend requested)
        ? requested
        : null;
    using var window = Window.Open("Lexora", LinkScheme.Name, drawnBy, memory);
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

KeyValueStore Remember()
{
    if (After("--language") is { } language)
    {
        Locally.SaveDeviceLanguageCode(language);
    }

    return KeyValueStore.Current;
}

string? After(string name) =>
    Array.IndexOf(args, name) is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : null;

string Link() => args.FirstOrDefault(static text => text.Contains("://", StringComparison.Ordinal)) ?? "";
