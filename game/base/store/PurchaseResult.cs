namespace Vantor;

/// <summary>How a purchase for real money ended.</summary>
/// <param name="ErrorText">The text of the error popup. If it is empty, the popup shows a general text.</param>
public sealed record PurchaseResult(PurchaseOutcome Outcome, StoreProduct? Product = null, GameResponseBase? Response = null, string ErrorText = "")
{
    public bool IsBought => Outcome == PurchaseOutcome.Bought;

    /// <summary>Returns the result of a purchase whose goods the server didn't deliver.</summary>
    public static PurchaseResult FromFailedDelivery(WebResult<GameResponseBase> answer) =>
        new(answer.response.HasNoServerResponse ? PurchaseOutcome.DeliveredLater : PurchaseOutcome.Failed);
}

public enum PurchaseOutcome
{
    Bought,
    Failed,

    /// <summary>The player cancelled the purchase, or another purchase is in progress.</summary>
    Cancelled,

    /// <summary>The payment succeeded, or may have succeeded. The goods are delivered once the server answers.</summary>
    DeliveredLater,
}
