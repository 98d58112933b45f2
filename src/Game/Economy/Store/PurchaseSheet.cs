namespace Lexora.Purchases;

/// <summary>The store's own question whether the player really wants to buy.</summary>
public sealed class PurchaseSheet : PopUp
{
    private readonly SceneObject goods = PurchasedGoods.Row();
    private readonly SceneObject buyButton;
    private Action<Choice>? answer;

    private PurchaseSheet() => buyButton = Button.Price(Box.Sized(820, 148), " ", () => Answer(Choice.Buy));

    public enum Choice
    {
        Cancel,
        Buy,
        PayLater,
    }

    public static SceneObject Build()
    {
        var sheet = new PurchaseSheet();
        return sheet.With(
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
                        Card.Half(116),
                        LexoraKeys.PAY_LATER,
                        () => sheet.Answer(Choice.PayLater),
                        Coat.Porcelain
                    ),
                    Button.Build(Card.Half(116), LocallyKeys.CANCEL, () => sheet.Answer(Choice.Cancel), Coat.Porcelain)
                )
            )
        );
    }

    /// <param name="id">The game's name of the product.</param>
    /// <param name="answer">Called once, whatever becomes of the sheet.</param>
    public void Initialize(string id, StoreProduct product, Action<Choice> answer)
    {
        this.answer = answer;
        if (PurchasableItemResolver.AsSold(id, product.StoreSpecificId) is { } item)
        {
            PurchasedGoods.Show(goods, item);
        }

        buyButton.Get<Button>()!.Text = Locally.GetLocal(LexoraKeys.BUY_FOR).Replace("{X}", product.PriceText);
    }

    /// <summary>The Escape key leaves without buying.</summary>
    public override void Close() => Answer(Choice.Cancel);

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Tell(Choice.Cancel);
    }

    private void Answer(Choice choice)
    {
        if (InputEnabled)
        {
            Tell(choice);
            Disappear();
        }
    }

    private void Tell(Choice choice)
    {
        var call = answer;
        answer = null;
        call?.Invoke(choice);
    }
}
