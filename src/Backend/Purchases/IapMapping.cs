/*
 * Converts the store offers of the economy protocol into the client's records, place by place and
 * bundle by bundle, copying the lists as it goes.
 */
using Messages = Skyloom.Protocol.Functional.Economy.V1;

namespace Skyloom.Joybay.IAP;

internal static class IapMapping
{
    public static IReadOnlyList<ValueProposition> ToDomain(IEnumerable<Messages.ValueProposition> propositions) =>
        [.. propositions.Select(place => new ValueProposition(place.PlaceName, [.. place.Bundles.Select(ToDomain)]))];

    /// <summary>
    /// The Has checks keep an unset field apart from zero: a purchase limit that wasn't sent
    /// becomes null, one sent as 0 stays 0. InternalPrice has no such distinction, as missing
    /// custom properties also give 0.
    /// </summary>
    private static IapBundle ToDomain(Messages.InAppStoreBundle bundle) =>
        new(
            bundle.BundleUid,
            bundle.BundleKey,
            bundle.BundleName,
            bundle.HasGroup ? bundle.Group : null,
            bundle.Priority,
            bundle.HasPurchaseLimit ? bundle.PurchaseLimit : null,
            bundle.HasShowLimit ? bundle.ShowLimit : null,
            bundle.HasExpirationSeconds ? bundle.ExpirationSeconds : null,
            bundle.HasCooldownSeconds ? bundle.CooldownSeconds : null,
            bundle.StorePlatformProductId,
            [.. bundle.Items.Select(item => new IapBundleItem(item.Name, item.Amount))],
            bundle.CustomProperties?.InternalPrice ?? 0
        );
}
