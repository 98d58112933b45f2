/*
 * Replaces Authenticate to control the outcome of signing in, and has the service's events write
 * to the inherited list Received, whose order is then compared.
 */
namespace Lexora.Game.Tests.SignIn;

public sealed class GPGSServiceTests : StageTest
{
    [Fact]
    public void Sign_in_does_not_block_the_game_and_reports_its_result()
    {
        var results = new Queue<Services.SignInResult>([
            new(SignInStatus.Success, "7", "Ada"),
            new(SignInStatus.Canceled),
        ]);
        // The tasks are already completed, so the results can be compared right after Initialize,
        // without waiting.
        var service = new GPGSService { Authenticate = () => Task.FromResult(results.Dequeue()) };
        service.OnInitialized += () => Received.Add("initialized");
        service.OnSignInCompleted += isSignedIn =>
            Received.Add($"{isSignedIn} {service.IsSignedIn} {service.UserId} {service.DisplayName}");

        service.Initialize();
        service.Initialize();
        // After the canceled attempt IsSignedIn is false, but the id and name of the first one
        // remain.
        Assert.Equal(["initialized", "True True 7 Ada", "initialized", "False False 7 Ada"], Received);
    }

    [Fact]
    public void Exception_during_sign_in_is_reported_once_as_a_failure()
    {
        var service = new GPGSService { Authenticate = static () => throw new InvalidOperationException("broken") };
        service.OnFailedToInitialize += () => Received.Add("failed");
        service.Initialize();
        Assert.Equal(["failed"], Received);
        Assert.Single(TakeErrors());
    }
}
