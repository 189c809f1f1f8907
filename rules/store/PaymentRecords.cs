namespace Vantor;

/// <summary>The prices and texts of the payment service, and the paid orders that the player hasn't received yet.</summary>
public sealed class PaymentsResponse : GameResponseBase
{
    public List<PaymentPrice> prices = [];
    public List<PaidOrder> orders = [];

    /// <summary>The icon next to each price.</summary>
    public string icon = "";

    /// <summary>The text next to the prices, which tells how much money the player has.</summary>
    public PaymentText account = new();

    /// <summary>A note in the payment window.</summary>
    public PaymentText notice = new();
}

/// <summary>The price of one product.</summary>
public sealed class PaymentPrice
{
    public string storeProductId = "";
    public decimal value;

    /// <summary>The price as it is shown to the player.</summary>
    public string text = "";

    /// <summary>True if the player doesn't have enough money for this product.</summary>
    public bool isTooDear;

    /// <summary>A text about the money that will be left, or about when the player will have enough.</summary>
    public PaymentText left = new();

    /// <summary>When the product is no longer sold in its current form, for example because a season ends. Null if it has no such end.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public DateTime? until;
}

/// <summary>The key of a store text, and the numbers that are inserted into it.</summary>
public sealed class PaymentText
{
    public string key = "";
    public int[] values = [];
}

/// <summary>Pays for a product.</summary>
public sealed class PayRequest
{
    public string storeProductId = "";

    /// <summary>The value of <see cref="PaymentPrice.until" /> that the player has seen. After this time, the server
    /// refuses the payment, because the product is then another one.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public DateTime? until;

    /// <summary>The building to which the product belongs, or null if it belongs to none.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public BuildingPurchaseParameters? buildingInfo;
}

/// <summary>The result of a payment: either an order, or the problem that has prevented it.</summary>
public sealed class PayResponse : GameResponseBase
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

/// <summary>An order for a product that has been paid.</summary>
public class PaidOrder
{
    /// <summary>A unique text with which the player can receive the product once.</summary>
    public string receipt = "";
    public string storeProductId = "";
    public string gameProductId = "";
}
