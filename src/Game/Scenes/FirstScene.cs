namespace Lexora.Scenes;

/// <summary>
/// Shows the splash screen as early as possible. After the first frame, it opens <see cref="BootScene"/>, which looks
/// the same and creates the services.
/// </summary>
public static class FirstScene
{
    public static Scene Build(string link = "") =>
        new("First") { BootScene.BuildBackground(), SplashAnimation.Build(), new Opener(link) };

    private sealed class Opener(string link) : Component
    {
        protected override void OnEnabled() =>
            Subscribe(OnLinkOpened, on => Object.Stage!.Reopened += on, off => Object.Stage!.Reopened -= off);

        protected override void OnStarted() => OpenBoot().Forget();

        /// <summary>
        /// Called if the player starts a second instance during this scene. Passes its link on to the boot scene.
        /// </summary>
        private void OnLinkOpened(string other) => link = other.Length > 0 ? other : link;

        private async Task OpenBoot()
        {
            await Frame.End();
            Object.Stage?.Open(BootScene.Build(link));
        }
    }
}
