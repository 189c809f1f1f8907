namespace Vantor;

/// <summary>The platform's service that takes payments.</summary>
public interface IPaymentService
{
    /// <summary>Asks for the prices; from then on it delivers what was paid. False while it is out of reach.</summary>
    Task<bool> Start(IReadOnlyCollection<(string Id, ProductType Type)> products);

    /// <summary>Something is paid for which nobody waits: from an earlier start, or after a long time.</summary>
    event Action<StoreProduct>? Delivered;

    /// <summary>The product with its price; none that it doesn't sell.</summary>
    StoreProduct? Find(string storeProductId);

    /// <summary>What stands beside its prices; empty without an account.</summary>
    string Account { get; }

    /// <summary>Whether the account holds enough, as far as the service says.</summary>
    bool CanPay(string storeProductId);

    /// <summary>Lets the player pay, or decide against it.</summary>
    /// <param name="ware">What he sees before he pays.</param>
    /// <param name="building">Kept with the order of what belongs to one building.</param>
    Task<Payment> Pay(string storeProductId, ProductData ware, BuildingPurchaseParameters? building = null);
}

/// <summary>How a payment ended.</summary>
/// <param name="Product">With its receipt, when it is paid.</param>
/// <param name="Reason">What the player is told when it isn't.</param>
public sealed record Payment(PaymentEnd End, StoreProduct? Product = null, string Reason = "");

public enum PaymentEnd
{
    Paid,
    Declined,

    /// <summary>The player has changed his mind.</summary>
    Cancelled,

    /// <summary>Nobody knows yet whether it is paid; if so, it is delivered later.</summary>
    Open,
}
