namespace Lexora.Purchases;

/// <summary>Remembers in which part of the game the current purchase was started.</summary>
public static class PurchaseContextService
{
    public static PurchaseContext CurrentContext { get; private set; }

    public static void SetContext(PurchaseContext context) => CurrentContext = context;

    /// <summary>Returns the purchase context and resets it.</summary>
    public static PurchaseContext ConsumeContext()
    {
        var context = CurrentContext;
        CurrentContext = PurchaseContext.Unknown;
        return context;
    }
}
