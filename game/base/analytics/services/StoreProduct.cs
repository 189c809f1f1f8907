namespace Vantor;

/// <summary>A product as the platform's purchase service knows it.</summary>
/// <param name="receipt">As the platform delivered it; none before a purchase.</param>
public record StoreProduct(
    string id, string localizedPriceString, decimal localizedPrice, string? transactionID = null, string? receipt = null, string isoCurrencyCode = "");
