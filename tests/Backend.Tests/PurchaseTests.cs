/*
 * Exercises the store client: loading products, the disabled purchase methods, purchase events and
 * offers with bundles. Each test prepares answers or failures on Platform, or calls one of its
 * observers as the platform would, and then checks the Sdk result together with the log in Lines
 * or the recorded calls. An answer has to be set before the Sdk call that uses it. Load failures
 * surface as empty lists and log lines, while disabled methods throw.
 */
using System.Text;
using Skyloom.Joybay.IAP;
using Skyloom.Protocol.Functional.Economy.V1;
using Offer = Skyloom.Protocol.Functional.Economy.V1.ValueProposition;

namespace Lexora.Backend.Tests;

public sealed class PurchaseTests : BackendTest
{
    /// <summary>
    /// The rows differ in how loading ends. A JSON object instead of an array yields no products,
    /// and the last log line is still the Info one. A product without a price makes the whole list
    /// fail with an Error line.
    /// </summary>
    [Theory]
    [InlineData(
        """[{"id":"a","title":"Coins","description":"Many","price":"1 €"}]""",
        "IapProduct(ID=a, Title=Coins, Description=Many, Price=1 €)",
        "Info [IAP] Products JSON: "
    )]
    [InlineData("""{"id":"a"}""", "", "Info [IAP] Products JSON: ")]
    [InlineData("""[{"id":"a","title":"Coins","description":"Many"}]""", "", "Error [IAP] Failed to parse products: ")]
    [InlineData(null, "", "Warn [IAP] LoadProducts callback: null result")]
    public async Task Loading_the_store_products_returns_an_empty_list_if_an_error_occurs(
        string? json,
        string products,
        string line
    )
    {
        if (json is null)
        {
            // A null row has no bytes to answer with, so it stands for a failed platform call,
            // which the client logs as a null result.
            Platform.Fail("loadProductsForEconomyAsync", 2, 2, 0, 1);
        }
        else
        {
            Platform.SetResponse("loadProductsForEconomyAsync", Encoding.UTF8.GetBytes(json));
        }

        // Joining an empty list gives "", so the rows with an empty products text expect no
        // products at all.
        Assert.Equal(products, string.Join(", ", await Sdk.Joybay.Iap.LoadProductsForEconomy()));
        Assert.StartsWith(line, Lines[^1], StringComparison.Ordinal);
    }

    [Fact]
    public async Task Store_methods_that_are_disabled_in_this_release_throw_an_exception()
    {
        var iap = Sdk.Joybay.Iap;
        // The calls are wrapped in delegates so that each one starts inside ThrowsAsync, which
        // then catches the exception whether it is thrown at once or through the task.
        Func<Task>[] operations =
        [
            () => iap.LoadProducts(["a"]),
            () => iap.Purchase("a", GoogleIapStrategy.Consume),
            () => iap.PurchaseWithInvoice(default, default),
            iap.ClearOwnedPurchases,
            iap.RestorePurchases,
        ];

        foreach (var operation in operations)
        {
            Assert.Equal(
                "Skyloom IAP module is disabled in this release.",
                (await Assert.ThrowsAsync<NotImplementedException>(operation)).Message
            );
        }

        // The methods must throw before reaching the platform, so no call may have been recorded.
        Assert.Empty(Platform.Calls);
    }

    [Fact]
    public void Purchase_events_of_the_platform_are_raised_as_client_events()
    {
        // The three handlers write to one list, so a single comparison checks the texts and the
        // order of the events.
        var received = new List<string>();
        Sdk.Joybay.Iap.PurchaseCompleted += purchase => received.Add(purchase.ToString());
        Sdk.Joybay.Iap.PurchaseFailed += (product, code) => received.Add($"{product} {code}");
        Sdk.Joybay.Iap.ValidationLimitExceeded += received.Add;
        var platform = Platform.Observers["IapCallbacksDelegate"];

        platform.Call("iapPurchaseCompleted", "a", "token");
        // The error object answers only getMessage. Its text goes to the log, while the event
        // handler gets the product and the code -1.
        platform.Call(
            "iapPurchaseFailed",
            "b",
            new PlatformObject("error") { { "getMessage", "()Ljava/lang/String;", _ => "no money" } }
        );
        // A missing error object still raises the event with -1, and the log then says "Unknown
        // error".
        platform.Call("iapPurchaseFailed", "b", null);
        platform.Call("iapPurchaseValidationLimitExceeded", "c", "token");
        // The cast passes the array as one argument; a string array could otherwise be spread over
        // a params list. This call adds nothing to the received events, hence four entries for
        // five calls.
        platform.Call("iapProductsLoaded", (object)new[] { "a" });

        Assert.Equal(
            ["IapPurchase(ProductId=a, OrderId=, PurchaseTime=0, IsAcknowledged=True)", "b -1", "b -1", "c"],
            received
        );
        Assert.Equal(
            ["Error [IAP] Purchase failed: b — no money", "Error [IAP] Purchase failed: b — Unknown error"],
            Lines.Where(line => line.StartsWith("Error", StringComparison.Ordinal))
        );
        // The purchase token was passed to two of the callbacks above and must not appear in the
        // log.
        Assert.DoesNotContain(Lines, line => line.Contains("token"));
    }

    [Fact]
    public async Task Store_offers_loaded_from_the_backend_include_their_bundles()
    {
        Platform.SetResponse(
            "loadValuePropositionsAsync",
            new ListValuePropositionsResponse
            {
                ValuePropositions =
                {
                    new Offer
                    {
                        PlaceName = "shop",
                        Bundles =
                        {
                            new InAppStoreBundle
                            {
                                // ShowLimit is set to 0 explicitly and comes back as 0, whereas
                                // Group is left out and comes back as null.
                                BundleKey = "small",
                                ShowLimit = 0,
                                Items =
                                {
                                    new InAppStoreBundleItem { Name = "coin", Amount = 5 },
                                },
                            },
                        },
                    },
                },
            }
        );

        var proposition = Assert.Single(await Sdk.Joybay.Economy.LoadValuePropositions(" "));

        // A blank variation name counts as not given: the optional field stays unset instead of
        // carrying a space.
        Assert.False(Platform.Sent<ListValuePropositionsRequest>().HasVariationName);
        var bundle = Assert.Single(proposition.Bundles);
        Assert.Equal(
            ("shop", "small", 0, null, 0),
            (proposition.PlaceName, bundle.BundleKey, bundle.ShowLimit, bundle.Group, bundle.InternalPrice)
        );
        Assert.Equal([new IapBundleItem("coin", 5)], bundle.Items);

        // The failure takes the place of the response set earlier for the same method, and the
        // caller gets an empty list instead of an exception.
        Platform.Fail("loadValuePropositionsAsync", 2, 2, 0, 1);
        Assert.Empty(await Sdk.Joybay.Economy.LoadValuePropositions("b"));
    }
}
