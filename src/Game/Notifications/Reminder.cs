using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Text;

namespace Lexora.Services;

/// <summary>
/// The scheduled notification, saved so that it can be shown while the game is closed. The operating system starts the
/// game with <see cref="Argument"/>. The game then only shows the notification and waits for a click.
/// </summary>
/// <param name="Icon">Path of an image file.</param>
/// <param name="Link">The link that opens the game when the notification is clicked.</param>
public sealed record Reminder(string Title, string Text, string Icon, string Link)
{
    public const string Argument = "--remind";

    private const string LinkStart = "://reminder?id=";

    private static string Path => System.IO.Path.Combine(Files.DataFolder, "reminder.txt");

    /// <summary>The notification that was scheduled last, or null.</summary>
    public static Reminder? Saved =>
        Files.Read(Path, static bytes =>
            Encoding.UTF8.GetString(bytes).Split('\n') is [var title, var text, var icon, var link]
                ? new Reminder(title, text, icon, link)
                : throw new FormatException("The reminder file must have four lines.")
        );

    public static string BuildLink(int id) => $"{URLBuilder.appId}{LinkStart}{id}";

    /// <summary>Returns the ID in the link of a reminder, or null for any other link.</summary>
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

    /// <summary>
    /// Shows the saved notification until it is clicked or closed, or the process is terminated. A click starts the
    /// game.
    /// </summary>
    /// <returns>The exit code: 1 if the desktop can't show notifications yet, so that the system tries again.</returns>
    public static async Task<int> Show()
    {
        if (Saved is not { } reminder)
        {
            return 0;
        }

        var notifications = Desktop.Notifications;

        // Completes with the activation token of a click, or null if the notification was closed.
        var end = new TaskCompletionSource<string?>();
        uint? shownId = null;
        notifications.Pressed += (id, activationToken) => End(id, activationToken);
        notifications.Closed += id => End(id, null);
        using var termination = PosixSignalRegistration.Create(PosixSignal.SIGTERM, signal =>
        {
            signal.Cancel = true;
            end.TrySetResult(null);
        });
        shownId = await notifications.Show(reminder.Title, reminder.Text, reminder.Icon);
        if (shownId == null)
        {
            return 1;
        }

        if (await end.Task is { } token)
        {
            var game = new ProcessStartInfo(
                Desktop.LaunchCommand[0],
                [.. Desktop.LaunchCommand.Skip(1), reminder.Link]
            );
            game.Environment[SingleInstance.ActivationTokenVariable] = token;
            Process.Start(game);
        }

        await notifications.Withdraw(shownId.Value);
        return 0;

        void End(uint id, string? activationToken)
        {
            if (id == shownId)
            {
                end.TrySetResult(activationToken);
            }
        }
    }
}
