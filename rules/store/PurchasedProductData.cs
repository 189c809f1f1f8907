namespace Vantor.RuntimeData;

/// <summary>How often a product was bought.</summary>
public class PurchasedProductData
{
    public string id = "";
    public int amountBought;
    public DateTime lastPurchasedDate;
}
