namespace Vantor.Server;

/// <summary>What a product does beyond its rewards. A feature adds its own; every class of this kind is found by itself.
/// A product that has neither rewards nor an effect isn't sold.</summary>
public abstract class ProductEffect
{
    static readonly ProductEffect[] all = Kinds.Make<ProductEffect>();

    public static ProductEffect? Of(ProductData product, Settings settings) => Array.Find(all, effect => effect.BelongsTo(product, settings));

    public abstract bool BelongsTo(ProductData product, Settings settings);

    /// <summary>Whether the player can have it now. It is asked before any money is taken; who has paid isn't asked again.</summary>
    public virtual bool CanHappen(Player player, ProductData product, Settings settings, DateTime now) => true;

    /// <summary>When the shop takes it out of its window; none while nobody knows.</summary>
    public virtual DateTime? SoldUntil(Settings settings, DateTime now) => null;

    /// <summary>Money was taken. What may have changed until the player fetches his goods is kept with the order.</summary>
    /// <returns>The product as he has paid it.</returns>
    public virtual ProductData KeepAsPaid(Player player, ProductData product, DateTime now) => product;

    /// <returns>Rewards that the product brings besides its own.</returns>
    public abstract IEnumerable<RewardValueDataWithString> Happen(Player player, SendPurchaseRequest request, Settings settings, DateTime now);
}
