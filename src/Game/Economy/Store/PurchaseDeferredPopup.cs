namespace Lexora.Shop;

/// <summary>Tells the player that an order will be delivered as soon as it is paid.</summary>
public sealed class PurchaseDeferredPopup : PopUp
{
    public static SceneObject Build()
    {
        var popUp = new PurchaseDeferredPopup();
        return popUp.BuildTree(
            Card.Message(
                Emblem.Build("clock", Palette.Ice),
                LexoraKeys.PURCHASE_LATER_TITLE,
                LexoraKeys.PURCHASE_LATER_DESC,
                LocallyKeys.OK,
                popUp.CloseClicked
            )
        );
    }
}
