/*
 * Runs the shell function install_missing from setup.sh in a real bash process and checks its exit
 * code and printed text. StandIn writes small shell scripts named after system programs into a
 * temporary folder, and Install puts that folder first in PATH, so they are found before the real
 * ones. Within a test, a script is replaced between two runs to turn a failure into a success.
 * xUnit creates a new instance for each case, so cases don't share a folder.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.Versioning;

namespace Lexora.Game.Tests.Boot;

/// <summary>How ./play gets what a new system lacks, with stand-ins for the system's own programs.</summary>
[SupportedOSPlatform("linux")]
public sealed class FirstStartTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("lexora-first-start").FullName;

    [Theory]
    [InlineData("", "E: Could not get lock /var/lib/dpkg/lock-frontend", "Could not get lock")]
    [InlineData(
        "",
        "E: dpkg was interrupted, you must manually run 'dpkg --configure -a'",
        "run 'dpkg --configure -a'"
    )]
    [InlineData("W: Failed to fetch InRelease", "E: Unable to locate package libx11-6", "Failed to fetch InRelease")]
    [InlineData(
        "E: A repository of others is gone",
        "E: Could not get lock /var/lib/dpkg/lock-frontend",
        "Could not get lock"
    )]
    public void An_installation_that_fails_is_named_and_tried_again(string lists, string error, string named)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only here ./play installs anything");
        StandIn("id", "echo 0");
        StandIn("dpkg-query", "");
        // A call whose arguments end in "update" prints the first text and exits with 0; another
        // call prints the second and exits with 100. The expected text comes from the update step
        // in the third case, and from the failing step in the other three.
        StandIn("apt-get", $"""case "$*" in *update) echo "{lists}" ;; *) echo "{error}"; exit 100 ;; esac""");
        var (isInstalled, received) = Install();
        Assert.False(isInstalled);
        Assert.Contains("Some packages can't be installed: ", received);
        Assert.Contains(named, received);

        // An empty script exits with 0. The whole output is compared, so nothing of the failure
        // may show up again.
        StandIn("apt-get", "");
        Assert.Equal((true, "Installing: libx11-6\n"), Install());
    }

    [Fact]
    public void A_password_that_was_mistyped_is_no_refusal()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only here ./play installs anything");
        StandIn("id", "echo 1000");
        StandIn("dpkg-query", "");
        StandIn("apt-get", "");
        // This script fails without running the command it is given, so apt-get isn't reached
        // through it.
        StandIn("sudo", "echo 'sudo: 3 incorrect password attempts' >&2; exit 1");
        Assert.Equal((false, "That isn't the password. The next start asks again.\n"), Install());
        StandIn("sudo", "");
        Assert.Equal((true, "Installing: libx11-6\n"), Install());
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>
    /// The compiler fills in the path of this source file, so setup.sh is found from the source
    /// tree and not from the build output.
    /// </summary>
    private static string Here([CallerFilePath] string path = "") => Path.GetDirectoryName(path)!;

    private void StandIn(string program, string work)
    {
        var path = Path.Combine(folder, program);
        File.WriteAllText(path, $"#!/bin/sh\n{work}\n");
        File.SetUnixFileMode(path, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }

    private (bool IsInstalled, string Told) Install()
    {
        // Bash takes the argument after the command text as $0, so the path needs no escaping. The
        // exit code is that of install_missing, the last command.
        var start = new ProcessStartInfo(
            "bash",
            [
                "-c",
                ". \"$0\"; install_missing libx11-6 2>&1",
                Path.GetFullPath(Path.Combine(Here(), "../../../tools/scripts/setup.sh")),
            ]
        )
        {
            WorkingDirectory = folder,
            RedirectStandardOutput = true,
        };
        start.Environment["PATH"] = $"{folder}:{start.Environment["PATH"]}";
        using var shell = Process.Start(start)!;
        // Reading comes before waiting, because a script that fills the pipe would otherwise block
        // and never exit.
        var received = shell.StandardOutput.ReadToEnd();
        shell.WaitForExit();
        return (shell.ExitCode == 0, received);
    }
}
