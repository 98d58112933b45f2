namespace Lexora.Game.Tests.Support;

public sealed class SupportMailTests : StageTest, IDisposable, IDesktop
{
    private const string Link = "mailto:help@lexora.example?subject=1%20%2B%201%20%26%20you&body=Hello";

    private readonly OwnFiles files = new();
    private readonly IDesktop desktop = Desktop.Current;
    private readonly string log;
    private string can = "";

    public SupportMailTests()
    {
        Desktop.Current = this;
        log = SupportLogService.GetLogFilePath(GameType.MainGame);
        Stage.Root.Add(new SceneObject("Support") { new SupportLogService() });
        Run();
    }

    [Theory]
    [InlineData("attach, mail, folder", true, SupportMailResult.Opened, "mail with level.log")]
    [InlineData("mail, folder", true, SupportMailResult.OpenedWithLogFolder, "mail with level.log, mail, folder")]
    [InlineData("mail", true, SupportMailResult.Opened, "mail with level.log, mail, folder")]
    [InlineData("mail, folder", false, SupportMailResult.Opened, "mail")]
    [InlineData("", true, SupportMailResult.NotOpened, "mail with level.log, mail")]
    public void The_trace_goes_with_the_mail_as_well_as_the_desktop_can(
        string can,
        bool isThereATrace,
        SupportMailResult outcome,
        string tried
    )
    {
        this.can = can;
        if (isThereATrace)
        {
            SupportLogService.Instance.LogSwap("APPLE", "PEAR");
            Files.Flush();
        }

        Assert.Equal(outcome, Send("help@lexora.example"));
        Assert.Equal(tried, string.Join(", ", Told));
    }

    [Theory]
    [InlineData("")]
    [InlineData("help@lexora.example?bcc=spy@elsewhere.example")]
    [InlineData("help@lexora.example,spy@elsewhere.example")]
    [InlineData("Help <help@lexora.example>")]
    public void A_mail_goes_to_one_plain_address_or_nowhere(string address)
    {
        can = "attach, mail, folder";
        SupportLogService.Instance.LogSwap("APPLE", "PEAR");
        Assert.Equal(SupportMailResult.NotOpened, Send(address));
        Assert.Empty(Told);
    }

    [Fact]
    public void A_picture_of_the_screen_can_be_saved()
    {
        var picture = SupportLogService.Instance.TakeScreenshot();
        Run();
        Run();
        using var read = SKBitmap.Decode(picture.Result);
        Assert.Equal((1080, 1920), (read.Width, read.Height));
    }

    public new void Dispose()
    {
        base.Dispose();
        Desktop.Current = desktop;
        files.Dispose();
    }

    void IDesktop.CopyText(string text) { }

    bool IDesktop.Open(Uri address)
    {
        Assert.Equal(SupportLogService.SupportFolder, address.LocalPath);
        Told.Add("folder");
        return can.Contains("folder");
    }

    Task<bool> IDesktop.OpenMail(Uri mail, IReadOnlyList<string> attachments)
    {
        Assert.Equal(Link, mail.AbsoluteUri);
        Assert.All(attachments, path => Assert.Equal(log, path));
        Told.Add(attachments.Count == 0 ? "mail" : $"mail with {Path.GetFileName(log)}");
        return Task.FromResult(can.Contains(attachments.Count == 0 ? "mail" : "attach"));
    }

    void IDesktop.Quit() { }

    private SupportMailResult Send(string address)
    {
        var sent = SupportLogService.Instance.SendContactSupportEmail(address, "1 + 1 & you", "Hello");
        Run();
        return sent.Result;
    }
}
