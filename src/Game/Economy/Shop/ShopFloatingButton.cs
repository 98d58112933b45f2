namespace Lexora.Shop;

/// <summary>The shop button on the board. Appears at the level that unlocks hints, if the shop is enabled.</summary>
public sealed class ShopFloatingButton : Component, IEventObserver<LevelLoadedEvent>
{
    /// <summary>Objects that are shown and hidden with the button.</summary>
    private List<SceneObject> targets { get; init; } = [];

    public static SceneObject Build(Box box, Action clicked)
    {
        var button = Button.Build(Box.Square(box.Size.Y), "", clicked, SurfaceStyle.Porcelain, "bag");
        button.Add(new BlockedPressFeedback());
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
