namespace Vantor;

/// <summary>What the payment service sells and says, and what was paid that nobody has fetched.</summary>
public sealed class PaymentsResponse : GameResponseBase
{
    public List<PaymentPrice> prices = [];
    public List<PaidOrder> orders = [];

    /// <summary>The icon beside its prices.</summary>
    public string icon = "";

    /// <summary>What hangs beside the prices.</summary>
    public PaymentLine account = new();

    /// <summary>What is written on its window.</summary>
    public PaymentLine notice = new();
}

/// <summary>What one product costs.</summary>
public sealed class PaymentPrice
{
    public string storeProductId = "";
    public decimal value;

    /// <summary>As it is shown to the player.</summary>
    public string text = "";

    /// <summary>There isn't enough money for it now.</summary>
    public bool isTooDear;

    /// <summary>What there is and what will be left, or when there will be more.</summary>
    public PaymentLine left = new();

    /// <summary>When the shop takes it out of its window; none while nobody knows.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public DateTime? until;
}

/// <summary>A text of the store's table, with the numbers that belong into it.</summary>
public sealed class PaymentLine
{
    public string key = "";
    public int[] values = [];
}

/// <summary>Pays for a product.</summary>
public sealed class PayRequest
{
    public string storeProductId = "";

    /// <summary>That of the price that the player has seen: what takes its place then isn't sold for it.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public DateTime? until;

    /// <summary>For what belongs to one building.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public BuildingPurchaseParameters? buildingInfo;
}

/// <summary>How a payment went: it is an order, or something was in the way.</summary>
public sealed class PayResponse : GameResponseBase
{
    public PaidOrder? order;
    public PaymentProblem problem;
}

public enum PaymentProblem
{
    NONE = 0,

    /// <summary>Not sold, or not to this player now.</summary>
    NOT_FOR_SALE = 1,
    TOO_LITTLE_MONEY = 2,
}

/// <summary>A product that is paid.</summary>
public class PaidOrder
{
    /// <summary>Its number, which fetches the product once.</summary>
    public string receipt = "";
    public string storeProductId = "";
    public string gameProductId = "";
}
