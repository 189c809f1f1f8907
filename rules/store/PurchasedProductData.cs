namespace Vantor.RuntimeData;

/// <summary>How often a product was bought, and when it was last bought.</summary>
public class PurchasedProductData
{
    public string id = "";
    public int amountBought;
    public DateTime lastPurchasedDate;
}
