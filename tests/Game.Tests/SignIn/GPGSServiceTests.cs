namespace Lexora.Game.Tests.SignIn;

public sealed class GPGSServiceTests : StageTest
{
    [Fact]
    public void The_game_goes_on_before_the_platform_has_answered_and_whatever_it_answers()
    {
        var answers = new Queue<Services.SignInResult>([
            new(SignInStatus.Success, "7", "Ada"),
            new(SignInStatus.Canceled),
        ]);
        var service = new GPGSService { Authenticate = () => Task.FromResult(answers.Dequeue()) };
        service.OnInitialized += () => Told.Add("goes on");
        service.OnSignInCompleted += isSignedIn =>
            Told.Add($"{isSignedIn} {service.IsSignedIn} {service.UserId} {service.DisplayName}");

        service.Initialize();
        service.Initialize();
        Assert.Equal(["goes on", "True True 7 Ada", "goes on", "False False 7 Ada"], Told);
    }

    [Fact]
    public void A_platform_that_breaks_is_told_of_once()
    {
        var service = new GPGSService { Authenticate = static () => throw new InvalidOperationException("broken") };
        service.OnFailedToInitialize += () => Told.Add("failed");
        service.Initialize();
        Assert.Equal(["failed"], Told);
        Assert.Single(TakeErrors());
    }
}
