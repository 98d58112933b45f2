namespace Lexora.Toolbox.Tests;

public class DebuggingTests : StageTest
{
    [Fact]
    public void The_frame_rate_can_be_read()
    {
        Stage.Root.Add(new SceneObject { new FPSDisplay() });
        Run(2);

        Assert.Equal("(60 fps)", Assert.Single(Stage.FindAll<Label>()).Text);
    }

    [Fact]
    public void A_scene_opens_by_its_name_even_while_the_game_stands_still()
    {
        var lobbyButton = new GoToScene(new Dictionary<string, Func<Scene>> { ["Lobby"] = () => new Scene("Lobby") });
        Stage.Open(new Scene("Test") { lobbyButton });
        Clock.Scale = 0;
        lobbyButton.OpenScene("Lobby");

        Run(0.2);
        Assert.Equal("Test", Stage.SceneName);

        Run(0.2);
        Assert.Equal("Lobby", Stage.SceneName);
    }
}
