namespace Vantor;

/// <summary>A product as the platform's payment service describes it.</summary>
/// <param name="receipt">The receipt from the platform, or null before a purchase.</param>
public record StoreProduct(
    string id, string localizedPriceString, decimal localizedPrice, string? transactionID = null, string? receipt = null, string isoCurrencyCode = "");
