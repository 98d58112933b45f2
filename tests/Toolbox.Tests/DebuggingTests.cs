/*
 * Checks the frame rate label, and the delayed scene change of GoToScene with game time stopped.
 */
namespace Lexora.Toolbox.Tests;

public class DebuggingTests : StageTest
{
    [Fact]
    public void FPSDisplay_shows_the_frame_rate()
    {
        Stage.Root.Add(new SceneObject { new FPSDisplay() });
        Run(2);

        Assert.Equal("(60 fps)", Assert.Single(Stage.FindAll<Label>()).Text);
    }

    [Fact]
    public void GoToScene_opens_a_scene_by_name_even_while_game_time_is_paused()
    {
        var goToScene = new GoToScene(new Dictionary<string, Func<Scene>> { ["Lobby"] = () => new Scene("Lobby") });
        Stage.Open(new Scene("Test") { goToScene });
        Clock.Scale = 0;
        goToScene.OpenScene("Lobby");

        // The scene is still the old one after 0.2 s and has changed by 0.4 s, so the delay
        // ignores Clock.Scale.
        Run(0.2);
        Assert.Equal("Test", Stage.SceneName);

        Run(0.2);
        Assert.Equal("Lobby", Stage.SceneName);
    }
}
