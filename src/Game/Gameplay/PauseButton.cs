namespace Lexora.Gameplay;

/// <summary>The button that pauses a level. It has the colors of the level type.</summary>
public sealed class PauseButton : Component, IEventObserver<LevelLoadedEvent>
{
    public static SceneObject Build(Action clicked)
    {
        var button = Button.Build(Box.At(0, 0, 112, 112), "", clicked, SurfaceStyle.Porcelain, "pause");
        button.Add(new PauseButton());
        button.Add(new BlockedPressFeedback());
        button.Add(new BackButtonTrigger { btn = button.Get<Button>()! });
        return button;
    }

    public void OnNotify(LevelLoadedEvent loaded) =>
        Get<Button>()!.Style = SurfaceStyle.Of(LevelManager.Instance.CurrentMode);
}
