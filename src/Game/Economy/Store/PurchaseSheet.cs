/*
 * Lets the player buy, pay later or cancel, and passes the answer to a callback. Build creates the
 * card first; Initialize then supplies the callback, goods and price. The buttons and Close go
 * through Choose, while OnDisabled covers a dialog that goes away unanswered. Both end in
 * ReportChoice, which uses up the shared callback.
 */
namespace Lexora.Purchases;

/// <summary>The store's payment dialog, in which the player confirms or cancels a purchase.</summary>
public sealed class PurchaseSheet : PopUp
{
    private readonly SceneObject goods = PurchasedGoods.BuildRow();
    private readonly SceneObject buyButton;
    private Action<Choice>? onChosen;

    /// <summary>
    /// Created here because a field initializer can't capture the instance that the click handler
    /// needs. The blank label stays until Initialize sets the price.
    /// </summary>
    private PurchaseSheet() => buyButton = Button.Price(Box.Sized(820, 148), " ", () => Choose(Choice.Buy));

    public enum Choice
    {
        Cancel,
        Buy,
        PayLater,
    }

    public static SceneObject Build()
    {
        var sheet = new PurchaseSheet();
        return sheet.BuildTree(
            Card.Rows(
                156,
                28,
                Emblem.Build("bag", Palette.Ice),
                Caption.Build(Box.Sized(820, 100), LexoraKeys.TEST_STORE, TextStyles.Title),
                Paragraph.Build(780, LexoraKeys.TEST_STORE_DESC),
                sheet.goods,
                sheet.buyButton,
                Card.Pair(
                    116,
                    Button.Price(
                        Card.HalfWidthBox(116),
                        LexoraKeys.PAY_LATER,
                        () => sheet.Choose(Choice.PayLater),
                        SurfaceStyle.Porcelain
                    ),
                    Button.Build(
                        Card.HalfWidthBox(116),
                        LocallyKeys.CANCEL,
                        () => sheet.Choose(Choice.Cancel),
                        SurfaceStyle.Porcelain
                    )
                )
            )
        );
    }

    /// <param name="id">The game's name for the product.</param>
    /// <param name="answer">
    /// Called exactly once with the player's choice. Closing the dialog without a choice counts as
    /// <see cref="Choice.Cancel"/>.
    /// </param>
    public void Initialize(string id, StoreProduct product, Action<Choice> answer)
    {
        onChosen = answer;
        // An item that can't be resolved leaves the row empty, but the price and buttons still
        // work.
        if (PurchasableItemResolver.ResolveWithCurrentOffer(id, product.StoreSpecificId) is { } item)
        {
            PurchasedGoods.Show(goods, item);
        }

        buyButton.Get<Button>()!.Text = Locally.GetLocal(LexoraKeys.BUY_FOR).Replace("{X}", product.PriceText);
    }

    /// <summary>Cancels the purchase. Also called by the Escape key.</summary>
    public override void Close() => Choose(Choice.Cancel);

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Does nothing after an earlier choice: Buy clears the callback, so this Cancel reaches
        // nobody.
        ReportChoice(Choice.Cancel);
    }

    private void Choose(Choice choice)
    {
        // While input is disabled, a click or Close is dropped without an answer.
        if (InputEnabled)
        {
            // Reported before disappearing, so that OnDisabled can't answer Cancel first.
            ReportChoice(choice);
            Disappear();
        }
    }

    private void ReportChoice(Choice choice)
    {
        var call = onChosen;
        // Cleared before the call, so that a callback that closes the dialog doesn't get a second
        // answer.
        onChosen = null;
        call?.Invoke(choice);
    }
}
