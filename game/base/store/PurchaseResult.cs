namespace Vantor;

/// <summary>How a purchase for real money ended.</summary> <param name="Reason">The text of the error popup. Empty for the general one.</param>
public sealed record PurchaseResult(PurchaseEnd End, StoreProduct? Product = null, GameResponseBase? Answer = null, string Reason = "")
{
    public bool IsBought => End == PurchaseEnd.Bought;

    /// <summary>Returns the result of a purchase whose goods the server didn't deliver.</summary>
    public static PurchaseResult Without(WebResult<GameResponseBase> answer) => new(answer.response.IsUnanswered ? PurchaseEnd.Follows : PurchaseEnd.Failed);
}

public enum PurchaseEnd
{
    Bought,
    Failed,

    /// <summary>The player cancelled the purchase, or another purchase is in progress.</summary>
    Left,

    /// <summary>The payment succeeded, or may have succeeded. The goods are delivered once the server answers.</summary>
    Follows,
}
