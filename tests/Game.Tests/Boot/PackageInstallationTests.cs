/*
 * Checks that install_missing in setup.sh reports a failed installation and succeeds when it is
 * run again. FakeProgram fills a temporary folder with scripts that replace id, dpkg-query,
 * apt-get and sudo, and Install sources setup.sh in bash with that folder at the front of PATH.
 * The fakes must be written before Install is called, since each call starts a new shell that
 * looks them up. Dispose removes the folder with the scripts.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.Versioning;

namespace Lexora.Game.Tests.Boot;

/// <summary>Tests how ./play installs missing packages, with fake versions of the system's programs.</summary>
[SupportedOSPlatform("linux")]
public sealed class PackageInstallationTests : IDisposable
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
    public void Package_installation_can_be_retried_after_a_failure_of_the_package_manager(
        string lists,
        string error,
        string named
    )
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "./play only installs packages on Linux");
        FakeProgram("id", "echo 0");
        FakeProgram("dpkg-query", "");
        // The shell pattern tells the two steps apart: arguments that end in "update" succeed with
        // the first text, and others fail with code 100 and the second. So a case can place its
        // message in either step.
        FakeProgram("apt-get", $"""case "$*" in *update) echo "{lists}" ;; *) echo "{error}"; exit 100 ;; esac""");
        var (isInstalled, received) = Install();
        Assert.False(isInstalled);
        Assert.Contains("Can't install some packages: ", received);
        Assert.Contains(named, received);

        // Overwriting the script makes the package manager succeed, while the other fakes stay as
        // they were.
        FakeProgram("apt-get", "");
        Assert.Equal((true, "Installing: libx11-6\n"), Install());
    }

    [Fact]
    public void Package_installation_can_be_retried_after_a_wrong_sudo_password()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "./play only installs packages on Linux");
        // The fake id reports an ordinary user here, and 0, the number of root, in the other test.
        // That is why this test needs a fake sudo.
        FakeProgram("id", "echo 1000");
        FakeProgram("dpkg-query", "");
        FakeProgram("apt-get", "");
        FakeProgram("sudo", "echo 'sudo: 3 incorrect password attempts' >&2; exit 1");
        Assert.Equal((false, "Wrong password. Start again to retry.\n"), Install());
        FakeProgram("sudo", "");
        Assert.Equal((true, "Installing: libx11-6\n"), Install());
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    private static string Here([CallerFilePath] string path = "") => Path.GetDirectoryName(path)!;

    private void FakeProgram(string program, string work)
    {
        var path = Path.Combine(folder, program);
        File.WriteAllText(path, $"#!/bin/sh\n{work}\n");
        // Without the execute permission, the shell couldn't run the script as a program.
        File.SetUnixFileMode(path, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }

    private (bool IsInstalled, string Output) Install()
    {
        // The redirection 2>&1 merges error messages of install_missing into the output that is
        // read, so the tests can compare both as one text.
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
        // The old PATH stays behind the folder, because the scripts still need real programs such
        // as sh.
        start.Environment["PATH"] = $"{folder}:{start.Environment["PATH"]}";
        using var shell = Process.Start(start)!;
        var received = shell.StandardOutput.ReadToEnd();
        shell.WaitForExit();
        return (shell.ExitCode == 0, received);
    }
}
