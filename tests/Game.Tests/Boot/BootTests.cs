namespace Lexora.Game.Tests.Boot;

/// <summary>The start of the game. Whatever its services do, it ends at the board or with a message that leads on.</summary>
public sealed class BootTests : IDisposable
{
    private const string Unreachable = """{ "codes": [2, 2, 0, 2] }""";
    private const string Silent = """{ "silent": true }""";

    /// <summary>Later than the game waits, whose clock flies.</summary>
    private const string Late = """{ "delay": 0.3 }""";

    private readonly OwnFiles files = new();

    [Theory]
    [MemberData(nameof(Troubles))]
    public void Every_start_ends_in_the_game_or_with_a_way_on(string method, string trouble, string? message)
    {
        Fail(method, trouble);
        using var game = new PlayedGame(BootScene.Build());
        if (message == null)
        {
            game.GoToBoard();
            return;
        }

        game.WaitForPopup();
        Assert.Contains(message, game.Texts);
    }

    public static TheoryData<string, string, string?> Troubles() => new()
    {
        { "initAsync", Unreachable, "Connection lost" },
        { "initAsync", Silent, "Connection lost" },
        { "authRawAsync", Unreachable, "Something went wrong" },
        { "authRawAsync", Silent, "Something went wrong" },
        { "collectMetadata", Unreachable, null },
        { "collectMetadata", Silent, null },
        { "requestTimeAsync", Unreachable, null },
        { "requestTimeAsync", Silent, null },
        { "getMyPersonalizationAsync", Unreachable, null },
        { "getMyPersonalizationAsync", Silent, null },
        { "listMyStatesRawAsync", Unreachable, null },
        { "listMyStatesRawAsync", Silent, null },
        { "saveMyStateRawAsync", Unreachable, null },
        { "saveMyStateRawAsync", Silent, null },
        { "*", Late, null },
    };

    [Fact]
    public void A_start_that_failed_goes_on_when_the_player_tries_again()
    {
        Fail("initAsync", Silent);
        using var game = new PlayedGame(BootScene.Build());
        for (var attempt = 0; attempt < 2; attempt++)
        {
            game.WaitForPopup();
            game.Tap("Try again");
            game.Wait(15);
        }

        game.Screen.Stage.FindAll<BackendHost>().Single().Platform.Options = new();
        game.GoToBoard();
    }

    public void Dispose()
    {
        PlayedGame.SetBackend(PlayedGame.PromptBackend);
        files.Dispose();
    }

    private static void Fail(string method, string trouble) =>
        PlayedGame.SetBackend($$"""{ "faults": { "*": { "delay": 0 }, "{{method}}": {{trouble}} } }""");
}
