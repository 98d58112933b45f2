/*
 * Checks how a support email falls back when the desktop lacks a feature, which addresses are
 * refused, and how large a screenshot is. The test class is itself the desktop: the service calls
 * its IDesktop methods, which record each attempt in Received and succeed only if the text in
 * supported names the feature. Send runs the game before it reads the result.
 */
namespace Lexora.Game.Tests.Support;

public sealed class SupportMailTests : StageTest, IDisposable, IDesktop
{
    /// <summary>
    /// The plus sign and ampersand of the subject "1 + 1 &amp; you" must be escaped as %2B and %26,
    /// or the ampersand would start another parameter.
    /// </summary>
    private const string Link = "mailto:help@lexora.example?subject=1%20%2B%201%20%26%20you&body=Hello";

    /// <summary>
    /// Keep this field first. Its constructor runs the static constructor of TestGame, which sets
    /// the default desktop that the next field remembers. Both run before the base constructor, so
    /// the stage starts with the temporary data folder.
    /// </summary>
    private readonly TestFiles files = new();
    private readonly IDesktop desktop = Desktop.Current;
    private readonly string log;

    /// <summary>
    /// Features of the fake desktop: "mail" to open emails, "attach" for their attachments, "folder" to open folders.
    /// </summary>
    private string supported = "";

    public SupportMailTests()
    {
        Desktop.Current = this;
        log = SupportLogService.GetLogFilePath(GameType.MainGame);
        Stage.Root.Add(new SceneObject("Support") { new SupportLogService() });
        Run();
    }

    /// <summary>
    /// In the second case, the mail with the log fails, the plain mail opens and so does the
    /// folder, which gives OpenedWithLogFolder. If the folder fails too, the result is still
    /// Opened. The folder isn't tried without a log or after both mails have failed.
    /// </summary>
    [Theory]
    [InlineData("attach, mail, folder", true, SupportMailResult.Opened, "mail with level.log")]
    [InlineData("mail, folder", true, SupportMailResult.OpenedWithLogFolder, "mail with level.log, mail, folder")]
    [InlineData("mail", true, SupportMailResult.Opened, "mail with level.log, mail, folder")]
    [InlineData("mail, folder", false, SupportMailResult.Opened, "mail")]
    [InlineData("", true, SupportMailResult.NotOpened, "mail with level.log, mail")]
    public void Support_email_attaches_the_log_or_opens_its_folder_if_attachments_are_unsupported(
        string supported,
        bool hasLog,
        SupportMailResult expected,
        string attempts
    )
    {
        this.supported = supported;
        if (hasLog)
        {
            SupportLogService.Instance.LogSwap("APPLE", "PEAR");
            Files.Flush();
        }

        Assert.Equal(expected, Send("help@lexora.example"));
        Assert.Equal(attempts, string.Join(", ", Received));
    }

    [Theory]
    [InlineData("")]
    [InlineData("help@lexora.example?bcc=spy@elsewhere.example")]
    [InlineData("help@lexora.example,spy@elsewhere.example")]
    [InlineData("Help <help@lexora.example>")]
    public void Support_email_is_not_opened_for_an_invalid_address(string address)
    {
        // Support every feature, so that only the address can be the reason for the refusal.
        supported = "attach, mail, folder";
        SupportLogService.Instance.LogSwap("APPLE", "PEAR");
        Assert.Equal(SupportMailResult.NotOpened, Send(address));
        Assert.Empty(Received);
    }

    [Fact]
    public void Screenshot_has_the_size_of_the_canvas()
    {
        var screenshot = SupportLogService.Instance.TakeScreenshot();
        // Run the game before reading Result, which would otherwise block the thread that has to
        // finish the screenshot.
        Run();
        Run();
        using var picture = SKBitmap.Decode(screenshot.Result);
        Assert.Equal((1080, 1920), (picture.Width, picture.Height));
    }

    /// <summary>
    /// Hides the base method. The class lists IDisposable again so that a call through the
    /// interface ends up here.
    /// </summary>
    public new void Dispose()
    {
        try
        {
            base.Dispose();
        }
        finally
        {
            // Restore the desktop and the folders even if closing the stage throws, or later tests
            // would use this fake.
            Desktop.Current = desktop;
            files.Dispose();
        }
    }

    void IDesktop.CopyText(string text) { }

    bool IDesktop.Open(Uri address)
    {
        Assert.Equal(SupportLogService.SupportFolder, address.LocalPath);
        Received.Add("folder");
        return supported.Contains("folder");
    }

    Task<bool> IDesktop.OpenMail(Uri mail, IReadOnlyList<string> attachments)
    {
        Assert.Equal(Link, mail.AbsoluteUri);
        Assert.All(attachments, path => Assert.Equal(log, path));
        Received.Add(attachments.Count == 0 ? "mail" : $"mail with {Path.GetFileName(log)}");
        return Task.FromResult(supported.Contains(attachments.Count == 0 ? "mail" : "attach"));
    }

    void IDesktop.Quit() { }

    private SupportMailResult Send(string address)
    {
        var sent = SupportLogService.Instance.SendContactSupportEmail(address, "1 + 1 & you", "Hello");
        Run();
        return sent.Result;
    }
}
