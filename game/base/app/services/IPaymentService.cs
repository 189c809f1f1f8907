namespace Vantor;

/// <summary>The platform's service for payments with real money.</summary>
public interface IPaymentService
{
    /// <summary>
    /// Loads the prices. Afterwards the service reports payments through <see cref="PaymentReceived"/>. Returns false if the service can't be reached.
    /// </summary>
    Task<bool> LoadProducts(IReadOnlyCollection<(string Id, ProductType Type)> products);

    /// <summary>Raised when a product is paid although no purchase is in progress, for example after the game was closed during a payment.</summary>
    event Action<StoreProduct>? PaymentReceived;

    /// <summary>Returns a product with its price, or null if the service doesn't sell it.</summary>
    StoreProduct? FindProduct(string storeProductId);

    /// <summary>The text about the player's account that is shown beside the prices. Empty without an account.</summary>
    string AccountBalanceText { get; }

    /// <summary>Returns whether the account has enough money for a product, as far as the service knows.</summary>
    bool CanAfford(string storeProductId);

    /// <summary>Asks the player to pay for a product.</summary>
    /// <param name="product">The product that is shown before the payment.</param>
    /// <param name="building">
    /// The building for which the product is bought. It is saved with the order. Null for products that don't belong to a building.
    /// </param>
    Task<PaymentResult> Pay(string storeProductId, ProductData product, BuildingPurchaseParameters? building = null);
}

/// <summary>The result of a payment.</summary>
/// <param name="Product">The product with its receipt, or null if it isn't paid.</param>
/// <param name="FailureMessage">The message for the player if it isn't paid.</param>
public sealed record PaymentResult(PaymentOutcome Outcome, StoreProduct? Product = null, string FailureMessage = "");

public enum PaymentOutcome
{
    Paid,
    Declined,

    /// <summary>The player cancelled the payment.</summary>
    Cancelled,

    /// <summary>It isn't known yet whether the payment succeeded. If it did, the service reports it later.</summary>
    Unknown,
}
