namespace Lexora.Scenes;

/// <summary>The first picture of the game. The services are made only behind it, in the boot scene, which goes on with the same picture.</summary>
public static class FirstScene
{
    public static Scene Build(string link = "") => new("First")
    {
        BootScene.BuildBackground(),
        SplashAnimation.Build(),
        new Opener(link),
    };

    private sealed class Opener(string link) : Component
    {
        protected override void OnStarted() => OpenBoot().Forget();

        private async Task OpenBoot()
        {
            await Frame.End();
            Object.Stage?.Open(BootScene.Build(link));
        }
    }
}
