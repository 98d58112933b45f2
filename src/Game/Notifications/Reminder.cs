using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Text;

namespace Lexora.Services;

/// <summary>
/// The notice that is planned for a time at which the game may be closed. The system then starts the program with <see cref="Argument"/>,
/// which only shows it and waits for the answer.
/// </summary>
/// <param name="Icon">A picture file.</param>
/// <param name="Link">With it a press opens the game.</param>
public sealed record Reminder(string Title, string Text, string Icon, string Link)
{
    public const string Argument = "--remind";

    private const string LinkStart = "://reminder?id=";

    private static string Path => System.IO.Path.Combine(Files.DataFolder, "reminder.txt");

    /// <summary>What was planned last.</summary>
    public static Reminder? Saved =>
        Files.Read(Path, static bytes =>
            Encoding.UTF8.GetString(bytes).Split('\n') is [var title, var text, var icon, var link]
                ? new Reminder(title, text, icon, link)
                : throw new FormatException("It has too few lines.")
        );

    public static string BuildLink(int id) => $"{URLBuilder.appId}{LinkStart}{id}";

    /// <summary>The id of the reminder that a link comes from; none for any other link.</summary>
    public static int? ParseId(string link) =>
        link.Split(LinkStart) is [_, var text]
        && int.TryParse(text, CultureInfo.InvariantCulture, out var id)
        && link == BuildLink(id)
            ? id
            : null;

    public void Save() =>
        Files.Write(
            Path,
            Encoding.UTF8.GetBytes(
                string.Join('\n', new[] { Title, Text, Icon, Link }.Select(static line => line.ReplaceLineEndings(" ")))
            )
        );

    /// <summary>Shows it until it is pressed or closed, or taken back by a signal. A press opens the game.</summary>
    /// <returns>The code with which the program ends: 1 when nobody shows notices yet.</returns>
    public static async Task<int> Show()
    {
        if (Saved is not { } reminder)
        {
            return 0;
        }

        var (notices, end) = (Desktop.Notifications, new TaskCompletionSource<string?>());
        uint? shown = null;
        notices.Pressed += (notice, right) => End(notice, right);
        notices.Closed += notice => End(notice, null);
        using var takenBack = PosixSignalRegistration.Create(PosixSignal.SIGTERM, signal =>
        {
            signal.Cancel = true;
            end.TrySetResult(null);
        });
        shown = await notices.Show(reminder.Title, reminder.Text, reminder.Icon);
        if (shown == null)
        {
            return 1;
        }

        if (await end.Task is { } given)
        {
            var game = new ProcessStartInfo(
                Desktop.LaunchCommand[0],
                [.. Desktop.LaunchCommand.Skip(1), reminder.Link]
            );
            game.Environment[SingleInstance.Right] = given;
            Process.Start(game);
        }

        await notices.Withdraw(shown.Value);
        return 0;

        void End(uint notice, string? right)
        {
            if (notice == shown)
            {
                end.TrySetResult(right);
            }
        }
    }
}
