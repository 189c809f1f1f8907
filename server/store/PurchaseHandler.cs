namespace Vantor.Server;

/// <summary>Base class for products that do more than give their rewards. Derived classes are found by reflection. A product without rewards can only be sold
/// if it has such a class.</summary>
public abstract class PurchaseHandler
{
    static readonly PurchaseHandler[] all = Kinds.CreateAll<PurchaseHandler>();

    public static PurchaseHandler? Find(ProductData product, Settings settings) => Array.Find(all, effect => effect.CanHandle(product, settings));

    public abstract bool CanHandle(ProductData product, Settings settings);

    /// <summary>Returns whether the player can buy the product now. Called before the payment, but not again at the delivery.</summary>
    public virtual bool CanBuy(Player player, ProductData product, Settings settings, DateTime now) => true;

    /// <summary>Returns until when the product is sold; null if that is unknown.</summary>
    public virtual DateTime? GetSaleEnd(Settings settings, DateTime now) => null;

    /// <summary>Called after the payment. Returns what the order will deliver, in case the product can change before the delivery.</summary>
    /// <returns>The product as the player has paid for it.</returns>
    public virtual ProductData GetPaidProduct(Player player, ProductData product, DateTime now) => product;

    /// <returns>The rewards to give in addition to the product's own.</returns>
    public abstract IEnumerable<RewardValueDataWithString> Deliver(Player player, SendPurchaseRequest request, Settings settings, DateTime now);
}
