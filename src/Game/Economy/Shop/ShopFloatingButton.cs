namespace Lexora.Shop;

/// <summary>The way into the shop from a level, once the player has come far enough.</summary>
public sealed class ShopFloatingButton : Component, IEventObserver<LevelLoadedEvent>
{
    /// <summary>What is shown and hidden together.</summary>
    private List<SceneObject> targets { get; init; } = [];

    public static SceneObject Build(Box box, Action clicked)
    {
        var button = Button.Build(Box.Square(box.Size.Y), "", clicked, SurfaceStyle.Porcelain, "bag");
        return new("Shop")
        {
            box,
            new ShopFloatingButton { targets = [button] },
            button,
        };
    }

    public void OnNotify(LevelLoadedEvent loaded)
    {
        Refresh();
        targets.ForEach(static target =>
            target.Get<Button>()?.Style = SurfaceStyle.Of(LevelManager.Instance.CurrentMode)
        );
    }

    protected override void OnEnabled() => Refresh();

    private void Refresh()
    {
        var settings = ConfigController.Instance.GetConfig<GameplaySettings>();
        var isOpen =
            settings.ShopEnabled
            && SaveManager.CurrentLevel >= settings.HintUnlockLevel
            && (settings.IsHintEnabled || EconomyManager.Instance.IsFeatureUnlocked());
        targets.ForEach(target => target.Active = isOpen);
    }
}
