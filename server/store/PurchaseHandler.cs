namespace Vantor.Server;

/// <summary>Base class for handlers of products that do more than give their rewards. Derived classes are found by reflection. A product without rewards can
/// only be sold if it has a handler.</summary>
public abstract class PurchaseHandler
{
    static readonly PurchaseHandler[] allHandlers = ImplementationFinder.CreateAll<PurchaseHandler>();

    /// <summary>Returns the handler for this product; null if the product only gives its rewards.</summary>
    public static PurchaseHandler? FindHandler(ProductData product, Settings settings) =>
        Array.Find(allHandlers, handler => handler.CanHandle(product, settings));

    public abstract bool CanHandle(ProductData product, Settings settings);

    /// <summary>Returns whether the player can buy the product now. Called before the payment, but not again when the product is delivered.</summary>
    public virtual bool CanBuy(Player player, ProductData product, Settings settings, DateTime now) => true;

    /// <summary>Returns the time at which the sale of the product ends; null if it isn't known.</summary>
    public virtual DateTime? GetAvailabilityEndTime(Settings settings, DateTime now) => null;

    /// <summary>Returns the product that will be delivered. Called directly after the payment, because the product may change before the delivery.</summary>
    /// <returns>The product as it was when the player paid.</returns>
    public virtual ProductData FinalizePaidProduct(Player player, ProductData product, DateTime now) => product;

    /// <summary>Does what the player has paid for, such as hiring a manager. The store itself gives the rewards that are listed in the product.</summary>
    /// <returns>Additional rewards for the player, which aren't listed in the product.</returns>
    public abstract IEnumerable<RewardValueDataWithString> DeliverPurchase(Player player, SendPurchaseRequest request, Settings settings, DateTime now);
}
