namespace Lexora.Shop;

/// <summary>Tells that what was ordered comes as soon as it is paid.</summary>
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
