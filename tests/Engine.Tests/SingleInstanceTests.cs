namespace Lexora.Engine.Tests;

/// <summary>What a copy of the game does when another one has the player's files.</summary>
public sealed class OpenCopyTests : IDisposable
{
    private const string Link = "com.orrerygames.lexora://offers?target=holiday_offer";

    private readonly string usual = Files.DataFolder;
    private readonly string folder = Files.DataFolder = Directory.CreateTempSubdirectory("lexora").FullName;
    private readonly List<string> followed = [];

    [Fact]
    public void It_hands_over_its_link_and_is_not_needed()
    {
        using var files = Files.Claim();
        using var open = new SingleInstance(
            (link, _) =>
            {
                followed.Add(link);
                return Task.CompletedTask;
            }
        );
        Assert.Equal((null, true), SingleInstance.ClaimOrForward(Link));
        Assert.Equal((null, true), SingleInstance.ClaimOrForward(""));
        Assert.Equal([Link, ""], followed);
    }

    [Fact]
    public void It_opens_when_the_other_one_is_about_to_end()
    {
        var files = Files.Claim();
        var opening = Task.Run(() => SingleInstance.ClaimOrForward(Link));
        Thread.Sleep(200);
        files!.Dispose();
        using var claimed = opening.Result.Files;
        Assert.NotNull(claimed);
    }

    [Fact]
    public void It_is_told_when_the_other_one_never_answers()
    {
        using var files = Files.Claim();
        using var open = new SingleInstance(static (_, _) => new TaskCompletionSource().Task);
        Assert.Equal((null, false), SingleInstance.ClaimOrForward(Link));
    }

    public void Dispose()
    {
        Files.DataFolder = usual;
        Directory.Delete(folder, recursive: true);
    }
}
