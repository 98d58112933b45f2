namespace Lexora.Purchases;

/// <summary>Remembers where the purchase under way began.</summary>
public static class PurchaseContextService
{
    public static PurchaseContext CurrentContext { get; private set; }

    public static void SetContext(PurchaseContext context) => CurrentContext = context;

    public static PurchaseContext ConsumeContext()
    {
        var context = CurrentContext;
        CurrentContext = PurchaseContext.Unknown;
        return context;
    }
}
