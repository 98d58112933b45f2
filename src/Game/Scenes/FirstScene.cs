namespace Lexora.Scenes;

/// <summary>The first picture of the game. The services are made only behind it, in the boot scene, which goes on with the same picture.</summary>
public static class FirstScene
{
    public static Scene Build(string link = "") =>
        new("First") { BootScene.BuildBackground(), SplashAnimation.Build(), new Opener(link) };

    private sealed class Opener(string link) : Component
    {
        protected override void OnEnabled() => Object.Stage!.Reopened += OnLinkOpened;

        protected override void OnStarted() => OpenBoot().Forget();

        protected override void OnDisabled() => Object.Stage!.Reopened -= OnLinkOpened;

        /// <summary>Another copy of the game can be quicker than the services: then its link is the one that opens the game.</summary>
        private void OnLinkOpened(string other) => link = other.Length > 0 ? other : link;

        private async Task OpenBoot()
        {
            await Frame.End();
            Object.Stage?.Open(BootScene.Build(link));
        }
    }
}
