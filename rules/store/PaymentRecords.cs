namespace Vantor;

/// <summary>The response of the payment service.
/// It contains the prices of all store products, and the products that the player has paid for but not received yet.</summary>
public sealed class PaymentPricesResponse : GameResponseBase
{
    public List<PaymentPrice> prices = [];
    public List<PaidOrder> orders = [];

    /// <summary>The icon that is shown next to each price.</summary>
    public string icon = "";

    /// <summary>A text that is shown next to the prices. It says how much money the player has.</summary>
    public LocalizedPaymentText account = new();

    /// <summary>A note that the payment window shows.</summary>
    public LocalizedPaymentText notice = new();
}

/// <summary>The price of one product in real money.</summary>
public sealed class PaymentPrice
{
    public string storeProductId = "";
    public decimal value;

    /// <summary>The price as it is shown to the player.</summary>
    public string text = "";

    /// <summary>True if the player doesn't have enough money for this product.</summary>
    public bool isTooDear;

    /// <summary>A text that says how much money the player will have left after buying this product, or when the player will be able to afford it.</summary>
    public LocalizedPaymentText left = new();

    /// <summary>When the product is replaced with another one, for example because a season ends. It is null if there is no such date.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public DateTime? until;
}

/// <summary>A text of the store by its key, and the numbers that are inserted into it.</summary>
public sealed class LocalizedPaymentText
{
    public string key = "";
    public int[] values = [];
}

/// <summary>Asks the payment service to charge the player for a product.</summary>
public sealed class ChargePlayerRequest
{
    public string storeProductId = "";

    /// <summary>The value of <see cref="PaymentPrice.until" /> that the player has seen. The server refuses the payment from this time on.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public DateTime? until;

    /// <summary>The building to which the product belongs, or null if it belongs to none.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public BuildingPurchaseParameters? buildingInfo;
}

/// <summary>The result of a payment: either the paid order, or the problem that has prevented it.</summary>
public sealed class PaymentResponse : GameResponseBase
{
    public PaidOrder? order;
    public PaymentProblem problem;
}

public enum PaymentProblem
{
    NONE = 0,

    /// <summary>The product isn't sold, or this player can't buy it at the moment.</summary>
    NOT_FOR_SALE = 1,
    TOO_LITTLE_MONEY = 2,
}

/// <summary>A paid order for a product, which the player can receive once.</summary>
public class PaidOrder
{
    /// <summary>A unique text that proves the payment. The player receives the product for it once.</summary>
    public string receipt = "";
    public string storeProductId = "";
    public string gameProductId = "";
}
